/*
 * Plays short battles in an Arena and checks what they leave in the health, state and place of the
 * fighters. A test puts a hero, monsters, a companion or an effect into the arena, lets simulated
 * time pass with arena.Run and then reads the records. Blows come either from the fighters
 * themselves during Run or straight from a call of Hit with a record made by Arena::Blow. Where
 * only an effect or a companion is to be watched, isForceMove keeps the hero out of the fight.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include "Arena.h"
#include "data/records/HeroesData.h"
#include "data/records/SkillData.h"
#include "rules/StatCalculator.h"

TEST(FightersTest, TheHeroWalksUpAndKillsByItsClips) {
  Arena arena;
  auto* hero = arena.PutHero(100);
  // Held as a Ref because the monster's object is destroyed during the run: the Ref then turns
  // false, where a plain pointer would dangle.
  Ref<Monster> monster = arena.PutMonster({10, 0, 0}, 10, 1000);
  arena.Run(0.7f);  // both have appeared
  EXPECT_FALSE(hero->isShowing);
  EXPECT_EQ(monster->data->curHp, 1000);
  arena.Run(10);
  EXPECT_FALSE(monster);  // ten blows, its death, gone
  EXPECT_TRUE(arena.map->monsters.empty());
  // PutHero was given no health, so he begins with 10000; less than that shows that the monster
  // struck back.
  EXPECT_LT(hero->heroData->curHp, 10000);
  EXPECT_EQ(hero->state, CharacterState::IDLE);
  EXPECT_LE(glm::length(hero->Position()), 20);
}

// Before the hero a boss would hide him; where the map ends beyond him, it fights all the same.
TEST(FightersTest, ABossFightsFromBeyondTheHero) {
  // With 20 there is ground beyond the hero, and the boss, which starts at z -8, has to end up
  // past him. With 0 its place is left open and only its blows count.
  for (const float edge : {20.0f, 0.0f}) {
    Arena arena;
    arena.map->maxZ = edge;
    auto* hero = arena.PutHero(1, 100000);
    auto* boss = arena.PutMonster({0, 0, -8}, 10, 100000, CharacterType::BOSS);
    boss->data->immuneKnockback = true;
    arena.Run(8);
    if (edge > 0) {
      EXPECT_GT(boss->Position().z, hero->Position().z);
    }
    EXPECT_LT(hero->heroData->curHp, 100000);
  }
}

TEST(FightersTest, AHitCostsWhatTheDefencesLeave) {
  Arena arena;
  arena.PutHero();
  struct Case {
    int damage, def;
    double reduced;
    bool cursed, isTrue, boss, percent;
    int real;
  };
  // Defence is subtracted, 100 - 30 = 70, but a blow costs at least 1. A curse voids the defence
  // and leaves the reduction, 100 * 0.5 = 50. A piercing blow ignores both. A boss takes the extra
  // rate, 100 * 1.5 = 150, unless the blow is a share.
  for (const Case& c : {Case{100, 30, 0, false, false, false, false, 70},
                        Case{100, 100, 0, false, false, false, false, 1},
                        Case{100, 30, 0.5, true, false, false, false, 50},
                        Case{100, 30, 0.5, false, true, false, false, 100},
                        Case{0, 30, 0, false, true, false, false, 1},
                        Case{100, 0, 0, false, false, true, false, 150},
                        Case{100, 0, 0, false, false, true, true, 100}}) {
    auto* target =
        arena.PutMonster({5, 0, 0}, 1, 500, c.boss ? CharacterType::BOSS : CharacterType::NORMAL);
    target->data->def = c.def;
    target->data->damageRed = c.reduced;
    target->isAttachedCurse = c.cursed;
    const auto hit = Arena::Blow(c.damage);
    // Set in every case, though only the boss may feel it: the normal monster of the first case
    // still loses 70 and not 105.
    hit->bossDamageRate = 0.5f;
    // The second blow of one record must not be stronger than the first.
    for (int blow = 1; blow <= 2; ++blow) {
      // Hit tells whether this blow killed. The dearest case costs 2 * 150 of the 500 health, so
      // neither blow may report a death.
      EXPECT_FALSE(target->Hit({.damage = hit, .isShare = c.percent, .isPiercing = c.isTrue}));
      EXPECT_EQ(hit->realDamage, c.real);
      EXPECT_EQ(target->data->curHp, 500 - blow * c.real);
    }
    target->SetInvincible(1);
    target->Hit({Arena::Blow(1000)});
    EXPECT_FALSE(target->state == CharacterState::DEAD);
    // No time passes between these calls, so the protection can't run out by itself; the 0 has to
    // end it at once.
    target->SetInvincible(0);
    EXPECT_TRUE(target->Hit({.damage = Arena::Blow(1000), .isPiercing = true}));
    EXPECT_FALSE(target->Hit({Arena::Blow(1000)}));  // dead already
    // The last blow takes far more than was left, and the health stops at zero instead of going
    // below.
    EXPECT_EQ(target->data->curHp, 0);
  }
}

TEST(FightersTest, PushesAndStunsPassAndLeaveNoLock) {
  Arena arena;
  arena.PutHero(0);
  auto* monster = arena.PutMonster({15, 0, 0}, 1, 100000);
  arena.Run(1);
  // Read only now, because the monster has had a second to walk and is no longer sure to stand at
  // 15.
  const float before = monster->Position().x;
  monster->Hit({Arena::Blow(1), glm::vec3(3, 0, 0), 1, /*isThrow=*/true});
  EXPECT_EQ(monster->state, CharacterState::KNOCKBACK);
  EXPECT_TRUE(monster->stunFx->ActiveSelf());
  arena.Run(0.5f);
  // The push carries it 3 along x, but not past 20, where the ground ends. The tolerance covers
  // small steps besides the push.
  EXPECT_NEAR(monster->Position().x, std::min(before + 3, 20.0f), 0.4f);
  EXPECT_EQ(monster->state, CharacterState::KNOCKBACK);
  // Long enough for push and stun to pass. A monster left in KNOCKBACK would never act again.
  arena.Run(2);
  EXPECT_FALSE(monster->stunFx->ActiveSelf());
  EXPECT_NE(monster->state, CharacterState::KNOCKBACK);

  // Immune to the stun it is still pushed, and has to come back from that as well.
  monster->data->immuneSturn = true;
  monster->Hit({Arena::Blow(1), glm::vec3(3, 0, 0), 1, /*isThrow=*/true});
  arena.Run(2);
  EXPECT_FALSE(monster->stunFx->ActiveSelf());
  EXPECT_NE(monster->state, CharacterState::KNOCKBACK);
}

TEST(FightersTest, TheHeroDiesOnceAndMonstersStandStill) {
  Arena arena;
  auto* hero = arena.PutHero(0, 50);
  auto* monster = arena.PutMonster({4, 0, 0}, 30, 1000);
  arena.Run(5);
  EXPECT_EQ(hero->state, CharacterState::DEAD);
  // The health stays at zero, whatever the last blow took beyond it.
  EXPECT_EQ(hero->heroData->curHp, 0);
  EXPECT_EQ(hero->whoKillMe, CharacterType::NORMAL);
  EXPECT_FALSE(hero->Hit({Arena::Blow(10)}));
  EXPECT_EQ(monster->state, CharacterState::IDLE);
  // Read and not assumed to be 1000, since even a hero without attack may have cost the monster a
  // little before he died.
  const BigInteger left = monster->data->curHp;
  EXPECT_FALSE(monster->Hit({Arena::Blow(10)}));  // the run is over
  EXPECT_EQ(monster->data->curHp, left);

  // The next try begins with a new hero, whom the old monster turns to.
  Destroy(hero->object);
  auto* next = arena.PutHero(0, 5000);
  arena.Run(4);
  EXPECT_LT(next->heroData->curHp, 5000);
}

TEST(FightersTest, ALevelUpKeepsWhatEffectsAddedToTheRecord) {
  Arena arena;
  auto* hero = arena.PutHero();
  const auto record = hero->heroData;
  record->additionalDefenseBuff = 500;
  record->atkBuff = 2;
  record->additionalHyperCritBuff = 1;
  // Nearly dead, so that the refill by the level up can be seen.
  record->curHp = 10;
  hero->InitHeroData(nullptr, false);
  // It must be the same record and not a fresh one: whoever holds the pointer sees the new values,
  // and the buffs written above survive.
  EXPECT_EQ(hero->heroData, record);
  EXPECT_EQ(record->curHp, record->maxHp);
  EXPECT_EQ(record->additionalDefenseBuff, 500);
  EXPECT_EQ(record->atkBuff, 2);
  EXPECT_EQ(record->additionalHyperCritBuff, 1);
}

namespace {

// Puts an effect on an object of its own below the map. The object owns it, so the returned
// pointer is for use only while the effect lives.
template <class T>
T* Attach(const Arena& arena) {
  return GameObject::Create("Effect", arena.map->object)->Add<T>();
}

}  // namespace

TEST(StatusEffectsTest, PoisonHurtsFourTimesAndFreesItsCarrier) {
  Arena arena;
  arena.PutHero()->isForceMove = true;  // everybody stands still
  auto* monster = arena.PutMonster({15, 0, 0}, 1, 1000);
  // Against this defence an ordinary blow would cost 1. That each dose still costs 50 shows that
  // poison passes the defence by.
  monster->data->def = 1000000;
  auto* poison = Attach<InGameAttachedPoison>(arena);
  // The mark is set by whoever attaches the effect, before Init; taking it off again is the work
  // of the effect.
  monster->SetAttachedCurse(true);
  poison->Init(true, monster, Arena::Blow(50), 4);
  arena.Run(1.1f);
  EXPECT_EQ(monster->data->curHp, 950);
  // The other three doses fall, 1000 - 4 * 50 = 800, and further time must not add a fifth.
  arena.Run(5);
  EXPECT_EQ(monster->data->curHp, 800);
  EXPECT_FALSE(monster->isAttachedCurse);
}

TEST(StatusEffectsTest, AReflectedPoisonStaysItsMakers) {
  Arena arena;
  auto* hero = arena.PutHero();
  hero->isForceMove = true;  // everybody stands still
  hero->isShowing = false;
  auto* monster = arena.PutMonster({15, 0, 0}, 1, 1000);
  // A reference into a static table that outlives the arena. It has to be put back to 0 below, or
  // later tests would reflect damage too.
  float& reflection =
      StatCalculator::worn.options[static_cast<size_t>(AdditionalOptionType::REFLECT_DAMAGE)];
  reflection = 1;
  auto* poison = Attach<InGameAttachedPoison>(arena);
  // The hero carries the poison, but its blow names the monster as the maker. With full reflection
  // all four doses go back there, 1000 - 200 = 800.
  poison->Init(true, hero, Arena::Blow(50, monster), 4);
  arena.Run(6);
  reflection = 0;
  EXPECT_EQ(hero->heroData->curHp, 10000);
  EXPECT_EQ(monster->data->curHp, 800);
}

TEST(StatusEffectsTest, WhateverEndsACurseFreesItsCarrier) {
  Arena arena;
  arena.PutHero()->isForceMove = true;  // everybody stands still
  auto* monster = arena.PutMonster({15, 0, 0}, 1, 1000);
  auto* curse = Attach<InGameAttachedCurse>(arena);
  monster->SetAttachedCurse(true);
  curse->Init(true, monster, 0.1f, nullptr, nullptr);
  arena.Run(2.1f);
  EXPECT_EQ(monster->data->curHp, 810);  // a tenth of what is left, twice
  curse->ReturnObject();                 // as the end of its particles does
  EXPECT_FALSE(monster->isAttachedCurse);
  // A second return of the same effect must change nothing, and no further tenth may be taken
  // afterwards.
  curse->ReturnObject();
  arena.Run(3);
  EXPECT_EQ(monster->data->curHp, 810);
}

TEST(StatusEffectsTest, AShieldTakesItsDefenceBackOnce) {
  // The three ends of a shield: 0 lets it run out, 1 returns it early, 2 lets its carrier die.
  for (int way = 0; way < 3; ++way) {
    Arena arena;
    auto* hero = arena.PutHero();
    hero->heroData->def = 1000;
    SkillMetaData row;
    row.col_base_rate = 0.5f;
    auto skill = std::make_shared<SkillData>();
    skill->metaData = &row;
    skill->isCollectionSkill = true;
    skill->lv = 1;
    auto* shield = Attach<InGameSkillEffectShield>(arena);
    shield->Init(true, hero, skill);
    EXPECT_GT(hero->heroData->additionalDefenseBuff, 0);
    if (way == 1) shield->ReturnObject();
    if (way == 2) hero->SetState(CharacterState::DEAD);
    // Kept on its own, because a dead hero may be gone by the time the sum is read.
    const auto record = hero->heroData;
    arena.Run(4);
    // Exactly zero: a defence taken back twice would leave the buff negative, one that was
    // forgotten would leave it positive.
    EXPECT_EQ(record->additionalDefenseBuff, 0) << way;
  }
}

TEST(HeroesTest, ACompanionFightsWithItsShareOfTheOwner) {
  Arena arena;
  auto* hero = arena.PutHero(0);
  hero->heroData->atk = 1000;
  HeroesMetaData row;
  row.id = 10001;
  row.isMelee = true;
  row.base_rate = 0.3f;
  auto record = std::make_shared<HeroesData>();
  record->metaData = &row;
  record->id = 10001;
  auto* companion = arena.Put<Heroes>({2, 0, 0});
  companion->InitHeroData(hero, record, std::make_shared<HeroesMasteryStatus>());
  // Its share of the owner's attack, 1000 * 0.3 = 300; the boost below makes 300 * 1.5 = 450 of
  // it.
  EXPECT_EQ(companion->heroData->atk, 300);
  companion->UpdateYubiStat(true, 1.5f);
  EXPECT_EQ(companion->heroData->atk, 450);
  companion->UpdateYubiStat(false, 1);

  // Without attack the owner can't be the one who kills. The 2000 health has to fall to the
  // companion, about seven blows of 300.
  hero->heroData->atk = 0;
  Ref<Monster> monster = arena.PutMonster({8, 0, 0}, 1, 2000);
  arena.Run(12);
  EXPECT_FALSE(monster);
  // Hit would return true for a deadly blow; a companion can't be killed even by a million.
  EXPECT_FALSE(companion->Hit({Arena::Blow(1000000)}));
}

TEST(HeroesTest, MasteriesLetACompanionStrikeFromFurtherOff) {
  // The mastery adds to the reach but not to the monster's width: 2 * 1 + 1 = 3 without it, 2 * 2
  // + 1 = 5 with it.
  for (const float more : {0.0f, 1.0f}) {
    Arena arena;
    auto* hero = arena.PutHero(0);
    hero->isForceMove = true;
    auto* monster = arena.PutMonster({12, 0, 0}, 0, 1000000);
    // The monster must not come closer, or the distance would say nothing about where the
    // companion chose to stop.
    monster->data->speed = 0;
    HeroesMetaData row;
    row.isMelee = true;
    auto record = std::make_shared<HeroesData>();
    record->metaData = &row;
    auto masteries = std::make_shared<HeroesMasteryStatus>();
    masteries->atkRange = more;
    auto* companion = arena.Put<Heroes>({0, 0, 0});
    companion->InitHeroData(hero, record, masteries);
    companion->RefreshStat();
    arena.Run(3);
    // The figure reaches 2 far, and the monster's body is 1 wide.
    EXPECT_NEAR(companion->GetTargetDistance(), 2 * (1 + more) + 1, 0.35f);
    EXPECT_LT(monster->data->curHp, 1000000);
  }
}

TEST(HeroesTest, AFrozenCompanionStaysWhereItIs) {
  Arena arena;
  auto* hero = arena.PutHero();
  hero->isForceMove = true;
  arena.map->bossMonster = arena.PutMonster({0, 0, 9}, 0, 1000000, CharacterType::BOSS);
  HeroesMetaData row;
  row.isMelee = true;
  auto record = std::make_shared<HeroesData>();
  record->metaData = &row;
  auto* companion = arena.Put<Heroes>({0, 0, -3});
  companion->InitHeroData(hero, record, std::make_shared<HeroesMasteryStatus>());
  hero->heroesList = {companion};
  arena.Run(0.5f);
  companion->Frozen(2);
  const glm::vec3 place = companion->Position();
  // Half of the frost has passed, and the place must be exactly the same; after three seconds more
  // it must have moved on.
  arena.Run(1);
  EXPECT_EQ(companion->Position(), place);
  arena.Run(3);
  EXPECT_NE(companion->Position(), place);
}

// An hour of play has to pass in seconds, and must leave nothing behind.
TEST(FightersTest, ACrowdFightsForMinutesWithoutGrowing) {
  Arena arena;
  arena.PutHero(2000, 1000000)->heroData->heal = 100000;
  // Fills the map up to 30 monsters before each second and plays that second in steps of a
  // thirtieth, so the load stays even however fast the hero kills.
  const auto crowd = [&arena](float minutes) {
    for (float second = 0; second < minutes * 60; second += 1) {
      while (arena.map->monsters.size() < 30)
        arena.PutMonster({Random::Range(-20.0f, 20.0f), 0, Random::Range(-20.0f, 20.0f)}, 5, 6000);
      arena.Run(1, 1 / 30.0f);
    }
  };
  // The first minutes only warm up: whatever is created once and kept is there before the counts
  // are taken.
  crowd(2);
  const size_t routines = Routines::Count(), objects = arena.map->object->Children().size();
  // The bytes in use as the allocator of glibc counts them, which shows growth that no list of
  // objects would.
  const size_t memory = mallinfo2().uordblks;
  const int before = arena.sequence;
  crowd(8);
  EXPECT_GT(arena.sequence - before, 100);  // they did fight
  // The counts swing with the fighters and effects alive at that moment, so they are compared with
  // some room. A leak over eight minutes would go far beyond it.
  EXPECT_NEAR(double(Routines::Count()), double(routines), 60);
  EXPECT_NEAR(double(arena.map->object->Children().size()), double(objects), 10);
  EXPECT_LT(mallinfo2().uordblks, memory + 100000);
}
