/*
 * Casts skills of the hero and of companions in a small arena and measures what they do by the
 * health that is missing afterwards. A test places the fighters, fills a skill record by hand,
 * creates the effect by its path and starts it with Init, which gets the caster, the target and
 * the numbers to reckon with. After that only Arena::Run moves time, so the seconds passed to it
 * are the limit for hitting, ending and undoing. A Ref that has become empty shows that the effect
 * is gone.
 */
#include <gtest/gtest.h>

#include "../battle/Arena.h"
#include "../data/TestStores.h"
#include "battle/companions/HeroPartner.h"
#include "battle/monsters/MonsterRaid.h"
#include "data/records/HeroesData.h"
#include "data/records/SkillData.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeroes.h"

TEST(StrikeTest, HitsAllInItsAreaAsOftenAsToldAndEnds) {
  // One skill whose hits cover an area around the point where it is cast.
  struct Case {
    const char* effect;
    float reach;    // hits stop here
    double damage;  // of the whole cast, as a share of the skill's
    float time;     // by when it's gone
  };
  for (const Case& c : {Case{"10001", 6, 1, 3}, Case{"10003", 10, 2, 3}, Case{"10203", 20, 1, 7},
                        Case{"10304", 12, 1, 4}, Case{"10201", 4.5f, 2, 2.6f}}) {
    SCOPED_TRACE(c.effect);
    Arena arena;
    auto* hero = arena.PutHero(1000);
    TestStores stores;
    // Whoever walks would change the distances that this test measures. For the same reason the
    // monsters below get no speed and can't be pushed or stunned.
    hero->isForceMove = true;  // everybody stands still
    std::vector<Monster*> inside, outside;
    for (const float side : {-1.0f, 1.0f}) {
      // One monster on each side, clearly within the reach, and one clearly beyond it. For a reach
      // of 6 they stand 4.5 and 15 away.
      inside.push_back(arena.PutMonster({0, 0, side * (c.reach - 1.5f)}, 0, 1000000));
      outside.push_back(arena.PutMonster({0, 0, side * (c.reach + 9)}, 0, 1000000));
    }
    for (auto& monster : arena.map->monsters) {
      monster->isShowing = false;
      monster->data->immuneKnockback = monster->data->immuneSturn = true;
      monster->data->speed = 0;
    }
    arena.Run(1);  // until all have appeared
    SkillMetaData row;
    row.id = std::atoi(c.effect);
    // With an attack of 1000 this makes 2000 for one full share. Skill 10003 is expected to take
    // twice that, 4000, from each monster inside.
    row.base_rate = 2;
    auto skill = std::make_shared<SkillData>(&row);
    auto* effect = CreateEffect<InGameSkillEffect>(
        std::string("InGame/SkillEffect/Skill_") + c.effect, arena.map->object, {0, 0, 0});
    ASSERT_TRUE(effect);
    // The plain pointer would dangle once the effect destroys itself; the Ref turns empty and can
    // still be asked.
    const Ref<InGameSkillEffect> running = effect;
    int ended = 0;
    effect->Init(false, hero, nullptr, hero->heroData, skill);
    // Counts the calls, because an effect must report its end exactly once.
    effect->FinishDelegate = [&ended](InGameSkillEffect*) { ++ended; };
    arena.Run(c.time);
    for (auto* monster : inside)
      EXPECT_NEAR(double(1000000 - monster->data->curHp), 2000 * c.damage, 20);
    for (auto* monster : outside) EXPECT_EQ(monster->data->curHp, 1000000);
    EXPECT_FALSE(running);
    EXPECT_EQ(ended, 1);
  }
}

TEST(StrikeTest, EverySkillHurtsOrHelpsAndEnds) {
  for (const char* name :
       {"10002",   "10004",   "10101",   "10102",   "10103",   "10104",   "10201",
        "10204",   "10301",   "10302",   "10303",   "10002_c", "10003_c", "10004_c",
        "10101_c", "10102_c", "10103_c", "10104_c", "10201_c", "10203_c", "10204_c",
        "10301_c", "10302_c", "10303_c", "10304_c"}) {
    SCOPED_TRACE(name);
    Arena arena;
    auto* hero = arena.PutHero(1000);
    TestStores stores;
    hero->isForceMove = true;
    auto* monster = arena.PutMonster({5, 0, 0}, 0, 1000000);
    monster->data->immuneKnockback = true;
    arena.Run(1);
    SkillMetaData row;
    // atoi stops at the underscore, so "10002_c" gives 10002. The suffix only decides the flag
    // below and the path of the effect.
    row.id = std::atoi(name);
    // Both rates are set, so that a second form has a number of its own to work with.
    row.base_rate = row.col_base_rate = 3;
    auto skill = std::make_shared<SkillData>(&row);
    skill->isCollectionSkill = std::string(name).ends_with("_c");
    // A copy, not a pointer: the cast changes the hero's numbers, and the end is compared with
    // what they were before.
    const CharacterData before = *hero->heroData;
    const Ref<InGameSkillEffect> effect = CreateEffect<InGameSkillEffect>(
        std::string("InGame/SkillEffect/Skill_") + name, arena.map->object, {0, 0, 0});
    ASSERT_TRUE(effect);
    // These two help the hero, who is then the target; the monster has to stay unhurt.
    const bool isBuff = row.id == 10004 || row.id == 10302;
    effect->Init(true, hero, isBuff ? hero : static_cast<Character*>(monster), hero->heroData,
                 skill);
    // One second is early enough to see a buff at work. The 14 seconds that follow are for it to
    // wear off.
    arena.Run(1);
    if (isBuff) {
      EXPECT_TRUE(hero->IsInvincible() || hero->heroData->speedBuff == before.speedBuff + 2);
    }
    // The name decides what is expected: 1 for "10004_c", which raises this number while it runs,
    // and 0 for the rest.
    EXPECT_EQ(hero->heroData->additionalHyperCritBuff, std::string(name) == "10004_c");
    arena.Run(14);
    EXPECT_FALSE(effect);
    EXPECT_EQ(monster->data->curHp < 1000000, !isBuff);
    // What was raised has to be taken back in full, or the hero would grow stronger with each
    // cast.
    EXPECT_EQ(hero->heroData->speedBuff, before.speedBuff);
    EXPECT_EQ(hero->heroData->atkBuff, before.atkBuff);
    EXPECT_EQ(hero->heroData->additionalHyperCritBuff, 0);
    EXPECT_EQ(hero->heroData->additionalAtkBuff, before.additionalAtkBuff);
  }
}

TEST(StrikeTest, SecondFormsAddWhatTheyPromise) {
  struct Case {
    int skill;
    double damage;  // of the whole cast, in parts of the hero's attack
  };
  // Different rates, so that the total tells which of them took part. An attack of 1000 and
  // 10001's expected 3 parts mean 3000, the sum of 2000 and 1000; 10203 is expected to do 1000.
  constexpr float kFirst = 2, kSecond = 1;
  for (const Case& c : {Case{10001, 3}, Case{10101, 6}, Case{10104, 3}, Case{10203, 1},
                        Case{10204, 3}, Case{10304, 3}}) {
    SCOPED_TRACE(c.skill);
    Arena arena;
    auto* hero = arena.PutHero(1000);
    TestStores stores;
    hero->isForceMove = true;
    auto* monster = arena.PutMonster({5, 0, 0}, 0, 1000000);
    monster->data->immuneKnockback = monster->data->immuneSturn = true;
    monster->data->speed = 0;
    arena.Run(1);
    SkillMetaData row;
    row.id = c.skill;
    row.base_rate = kFirst;
    row.col_base_rate = kSecond;
    auto skill = std::make_shared<SkillData>(&row);
    skill->isCollectionSkill = true;
    CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_" + skill->GetObjectID(),
                                    arena.map->object, {0, 0, 0})
        ->Init(true, hero, monster, hero->heroData, skill);
    arena.Run(8);
    // A tolerance of 20 lets small rounding pass, but not a missing or an extra hit, which would
    // make 1000 or more.
    EXPECT_NEAR(double(1000000 - monster->data->curHp), 1000 * c.damage, 20);
  }
}

TEST(StrikeTest, WhoDiesInAMidnightMoodFightsOnForAsLongAsTold) {
  Arena arena;
  auto* hero = arena.PutHero(1000);
  TestStores stores;
  GameObject::Create("Pools")->Add<ObjectPoolManager>()->AddCustomPool(
      PoolInfo{PoolObjectType::game_attached_curse, [] {
                 auto* object = GameObject::Create("Curse", nullptr, false);
                 object->Add<InGameAttachedCurse>();
                 return object;
               }});
  hero->isForceMove = true;
  // A single point of health, so that the cast kills it.
  auto* monster = arena.PutMonster({3, 0, 0}, 0, 1);
  arena.Run(1);
  SkillMetaData row;
  row.id = 10201;
  row.base_rate = 2;
  // For this skill the second rate is a time in seconds: the partner is still there after 3.8 and
  // gone after 4.2.
  row.col_base_rate = 4;
  auto skill = std::make_shared<SkillData>(&row);
  skill->isCollectionSkill = true;
  CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10201_c", arena.map->object, {0, 0, 0})
      ->Init(true, hero, monster, hero->heroData, skill);
  arena.Run(3.8f);
  EXPECT_EQ(World::FindAll<HeroPartner>().size(), 1u);
  arena.Run(0.4f);
  EXPECT_TRUE(World::FindAll<HeroPartner>().empty());
}

TEST(StrikeTest, SkillsOfCompanionsHitOrRaiseAndEnd) {
  // A skill of a companion, with what it is expected to take from the one monster.
  struct Case {
    HeroesSkillID skill;
    double damage;  // in hits of the leader skill's rate; 0: it raises something
  };
  using enum HeroesSkillID;
  for (const Case& c :
       {Case{skill_strike, 1}, Case{skill_poison, 1}, Case{skill_fear, 1}, Case{skill_swing, 1},
        Case{skill_ultrabomb, 5}, Case{skill_zhangfei, 1}, Case{skill_katanaDance, 6},
        Case{skill_defenseAtk, 1}, Case{skill_swift, 0}, Case{skill_superCrit, 0},
        Case{skill_crit, 0}, Case{skill_swift_2, 0}, Case{skill_hell, 0}, Case{skill_yubi, 0},
        Case{skill_heal, 0}, Case{skill_transform, 0}}) {
    SCOPED_TRACE(EnumName(c.skill));
    Arena arena;
    auto* hero = arena.PutHero(1000);
    auto* monster = arena.PutMonster({5, 0, 0}, 0, 1000000);
    monster->data->immuneKnockback = true;
    // The record for id 7 is written anew for each case, with only the skill changing. The same id
    // is in the path of the effect below.
    TestStores stores(
        R"({"Heroes":[{"id":7,"skill_id":)" + std::to_string(ToInt(c.skill)) +
        R"(,"isMelee":true,"base_rate":1,"skill_base_rate":3,"skill_base_rate_2":2}]})");
    hero->isForceMove = true;
    auto record = std::make_shared<HeroesData>(stores.spec->GetHeroesMetaData(7));
    auto* companion = arena.Put<Heroes>({2, 0, 0});
    companion->InitHeroData(hero, record, std::make_shared<HeroesMasteryStatus>());
    companion->isForceMove = true;
    arena.Run(1);
    // The cast gets these numbers instead of the companion's own, so the sum is known: attack 100
    // times the skill's rate 3 is 300 a hit. The 5 of skill_ultrabomb then means 1500.
    auto numbers = std::make_shared<HeroData>();
    numbers->atk = 100;
    numbers->criPower = 1;
    const Ref<InGameSkillEffectHeroes> effect = CreateEffect<InGameSkillEffectHeroes>(
        "Heroes/HERO_SkillEffects/Skill_HERO_7", arena.map->object, companion->Position());
    ASSERT_TRUE(effect);
    // Kept before Init, since the skills that raise something change these very numbers.
    const float atkBuff = numbers->atkBuff, criRateBuff = numbers->criRateBuff;
    effect->Init(true, companion, monster, numbers, record, hero, nullptr);
    arena.Run(12);
    EXPECT_FALSE(effect);
    // For a skill that only raises something the expected loss is 0, so it must not hurt the
    // monster either.
    EXPECT_NEAR(double(1000000 - monster->data->curHp), 300 * c.damage, 5);
    EXPECT_EQ(numbers->atkBuff, atkBuff);
    EXPECT_EQ(numbers->criRateBuff, criRateBuff);
  }
}

TEST(StrikeTest, APoisonGoesOnWithAllThatItsFirstHitDidToABoss) {
  Arena arena;
  // The poison that stays on its victim is taken from a pool of this type, so the test sets one
  // up.
  GameObject::Create("Pools")->Add<ObjectPoolManager>()->AddCustomPool(
      PoolInfo{PoolObjectType::game_attached_poison, [] {
                 auto* object = GameObject::Create("Poison", nullptr, false);
                 object->Add<InGameAttachedPoison>();
                 return object;
               }});
  auto* hero = arena.PutHero(1000);
  hero->isForceMove = true;
  auto* boss = arena.PutMonster({5, 0, 0}, 0, 1000000, CharacterType::BOSS);
  TestStores stores(R"({"Heroes":[{"id":7,"skill_id":)" +
                    std::to_string(ToInt(HeroesSkillID::skill_poison)) +
                    R"(,"isMelee":true,"base_rate":1,"skill_base_rate":3}]})");
  auto record = std::make_shared<HeroesData>(stores.spec->GetHeroesMetaData(7));
  auto* companion = arena.Put<Heroes>({2, 0, 0});
  companion->InitHeroData(hero, record, std::make_shared<HeroesMasteryStatus>());
  companion->isForceMove = true;
  auto numbers = std::make_shared<HeroData>();
  numbers->atk = 100;
  CreateEffect<InGameSkillEffectHeroes>("Heroes/HERO_SkillEffects/Skill_HERO_7", arena.map->object,
                                        companion->Position())
      ->Init(true, companion, boss, numbers, record, hero, nullptr);
  // Short enough that only the first hit has fallen. It makes 100 times 3, doubled against a boss:
  // 600.
  arena.Run(0.5f);
  const BigInteger first = boss->GetMaxHP() - boss->GetCurHP();
  EXPECT_EQ(first, 600);  // twice the skill's rate: it is a boss
  arena.Run(6);
  // In the end 3000 are gone, the first hit and four times as much again. Had the later ones lost
  // the doubling, it would be 600 and four times 300, only 1800.
  EXPECT_EQ(boss->GetMaxHP() - boss->GetCurHP(), first * 5);
}

TEST(StrikeTest, WhatACompanionCastsOfTheHerosSkillsIsItsOwn) {
  double damage[2];
  // The whole fight is played twice and differs only in atkSkill, 0 and then 1, which also picks
  // the place in damage.
  for (const int more : {0, 1}) {
    Arena arena;
    auto* hero = arena.PutHero(1000);
    TestStores stores;
    QuestMetaData task;
    task.qid = QuestID::HEROES_KILL_MINIONS;
    task.value = 10;
    const auto kills = std::make_shared<QuestData>(&task);
    // Replaces the list of quests, so that this one alone is counted.
    stores.data->quests = {kills};
    hero->isForceMove = true;
    auto* monster = arena.PutMonster({5, 0, 0}, 0, 1000000);
    monster->data->immuneKnockback = true;
    HeroesMetaData row;
    row.base_rate = row.skill_base_rate = 1;
    auto masteries = std::make_shared<HeroesMasteryStatus>();
    masteries->atkSkill = float(more);
    auto* companion = arena.Put<Heroes>({2, 0, 0});
    companion->InitHeroData(hero, std::make_shared<HeroesData>(&row), masteries);
    companion->isForceMove = true;
    arena.Run(1);
    const BigInteger before = monster->data->curHp;
    SkillMetaData lightning;
    lightning.id = 10104;
    // The companion is the caster, and its own heroData is passed in, not the hero's. The three
    // seconds are for the lightning to strike.
    const auto cast = [&] {
      CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10104", arena.map->object,
                                      companion->Position())
          ->Init(false, companion, monster, companion->heroData,
                 std::make_shared<SkillData>(&lightning));
      arena.Run(3);
    };
    cast();
    damage[more] = double(before - monster->data->curHp);
    // The monster outlived the first cast, so nothing may be counted yet.
    EXPECT_EQ(kills->cur, 0);
    // Now the same cast kills, and the kill has to count for the companions' quest.
    monster->data->curHp = 1;
    cast();
    EXPECT_EQ(kills->cur, 1);
  }
  // Without this, two casts that did nothing would pass the next line, since 0 is twice 0.
  EXPECT_GT(damage[0], 0);
  EXPECT_NEAR(damage[1], 2 * damage[0], 1);
}

TEST(StrikeTest, CompanionsOfAMonsterHurtOnlyThePlayer) {
  using enum HeroesSkillID;
  for (const HeroesSkillID skill :
       {skill_fear, skill_swing, skill_ultrabomb, skill_zhangfei, skill_fire, skill_katanaDance}) {
    SCOPED_TRACE(EnumName(skill));
    Arena arena;
    auto* hero = arena.PutHero(1000, 1000000);
    TestStores stores(
        R"({"Heroes":[{"id":7,"skill_id":)" + std::to_string(ToInt(skill)) +
        R"(,"isMelee":true,"base_rate":1,"skill_base_rate":3,"skill_base_rate_2":2}]})");
    hero->isForceMove = true;
    // The owner stands between the hero and the companion, so a hit that took in everybody near
    // would show on it.
    auto* owner = arena.PutMonster({1, 0, 0}, 100, 1000000, CharacterType::BOSS);
    arena.map->bossMonster = owner;
    auto record = std::make_shared<HeroesData>(stores.spec->GetHeroesMetaData(7));
    auto* companion = arena.Put<Heroes>({2, 0, 0});
    companion->InitHeroData(owner, record);
    companion->isForceMove = true;
    arena.Run(1);
    // What happened in the first second doesn't count; both start the cast with the same health.
    hero->heroData->curHp = owner->data->curHp = 1000000;
    auto* effect = CreateEffect<InGameSkillEffectHeroes>("Heroes/HERO_SkillEffects/Skill_HERO_7",
                                                         arena.map->object, {0, 0, 0});
    ASSERT_TRUE(effect);
    // Not every cast tells the owner.
    effect->Init(false, companion, hero, companion->heroData, record,
                 skill == skill_fear ? nullptr : owner, nullptr);
    arena.Run(5);
    EXPECT_LT(hero->heroData->curHp, 1000000);
    EXPECT_EQ(owner->data->curHp, 1000000);
  }
}

TEST(StrikeTest, AFireRainsOnWhileItsCasterAttacks) {
  Arena arena;
  auto* hero = arena.PutHero(1000);
  auto* monster = arena.PutMonster({3, 0, 0}, 0, 100000000);
  monster->data->immuneKnockback = true;
  // With a cooldown of 99 seconds the skill is cast just once, so more waves can't come from a
  // second cast.
  TestStores stores(R"({"Heroes":[{"id":7,"skill_id":)" +
                    std::to_string(ToInt(HeroesSkillID::skill_fire)) +
                    R"(,"isMelee":true,"base_rate":1,"skill_base_rate":3,"skill_cd":99}]})");
  auto* companion = arena.Put<Heroes>({2, 0, 0});
  companion->InitHeroData(hero, std::make_shared<HeroesData>(stores.spec->GetHeroesMetaData(7)),
                          nullptr);
  arena.Run(1);
  companion->ActionLeaderSkill();
  int waves = 0;
  Ref<InGameSkillEffectHeroes> last;
  // Three seconds in steps of a sixtieth, fine enough to see each new effect of the companion.
  for (int i = 0; i < 180; ++i) {
    arena.Run(1 / 60.0f);
    // A wave is an effect that differs from the last one seen; an effect that lasts several frames
    // is counted once.
    if (!companion->skillFxHeroes || companion->skillFxHeroes == last) continue;
    last = companion->skillFxHeroes;
    ++waves;
  }
  // Six in three seconds, so one about every half second, although the companion is free to attack
  // meanwhile.
  EXPECT_EQ(waves, 6);
}

// Whatever hangs on a fighter has to go again, or the fight drowns in it.
TEST(StrikeTest, CursesAndIceHoldOnlyWhomTheyCanAndNoLongerThanTold) {
  Arena arena;
  auto* hero = arena.PutHero(1000);
  TestStores stores;
  hero->isForceMove = true;
  auto* pools = GameObject::Create("Pools")->Add<ObjectPoolManager>();
  std::vector<Ref<GameObject>> curses, ice;
  // Sets up a pool whose objects are also noted in a list, so the test can look at them later. The
  // last argument is a null pointer that serves only to name the type T.
  const auto pool = [pools]<class T>(PoolObjectType type, std::vector<Ref<GameObject>>& made, T*) {
    pools->AddCustomPool(PoolInfo{type, [&made] {
                                    auto* object = GameObject::Create("State", nullptr, false);
                                    object->Add<T>();
                                    made.push_back(object);
                                    return object;
                                  }});
  };
  pool(PoolObjectType::game_attached_curse, curses, (InGameAttachedCurse*)nullptr);
  pool(PoolObjectType::game_attached_frozen, ice, (InGameAttachedFrozen*)nullptr);
  // Counts what is visible now. An object may have been destroyed since or be back in its pool, so
  // both are checked.
  const auto shown = [](const std::vector<Ref<GameObject>>& made) {
    return std::count_if(made.begin(), made.end(), [](auto& o) { return o && o->Active(); });
  };

  auto* dragon = arena.Put<MonsterRaid>({0, 0, 4});
  auto record = std::make_shared<MonsterData>();
  record->maxHp = 1000000;
  dragon->InitData(record, dragon->Position(), 1);
  // Put only creates the dragon; the map has to list it for skills to find it among the monsters.
  arena.map->monsters.push_back(dragon);
  arena.Run(1);
  SkillMetaData row;
  row.id = 10204;
  row.base_rate = 2;
  // Has no target and strikes what is near. After four seconds the strike is over, while a curse
  // that took hold is still there.
  const auto curse = [&] {
    CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10204", arena.map->object, {0, 0, 0})
        ->Init(true, hero, nullptr, hero->heroData, std::make_shared<SkillData>(&row));
    arena.Run(4);
  };
  curse();
  EXPECT_LT(dragon->data->curHp, 1000000);
  // The dragon is hurt but can't be cursed.
  EXPECT_EQ(shown(curses), 0);
  arena.PutMonster({4, 0, 0}, 0, 1000000);
  arena.Run(1);
  curse();
  // With an ordinary monster beside the dragon there is one curse, not two.
  EXPECT_EQ(shown(curses), 1);

  hero->Frozen(1);
  // Frozen for one second: the ice is still there after 0.8 and gone after 1.2.
  arena.Run(0.8f);
  EXPECT_EQ(shown(ice), 1);
  arena.Run(0.4f);
  EXPECT_EQ(shown(ice), 0);
}
