/*
 * Fights duels against a rival's recorded hero and raids against a dragon, in a simulated game
 * whose server doesn't answer. SetUp seeds the random numbers, adds the network manager and waits
 * for the world, so that tests begin on a ready map. Duels start from a RemoteHeroData given to
 * PlayPvp, raids from the record that EnterRaid makes. From then on the tests steer and read the
 * map manager through its damage sums, clock and flags.
 */
#include "BattleWorld.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "battle/monsters/MonsterRaid.h"
#include "data/records/HeroesData.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/SkillData.h"
#include "modes/arena/PvpMapManager.h"
#include "modes/arena/PvpResultPop.h"
#include "modes/raid/RaidMapManager.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "rules/RaidRules.h"
#include "rules/StatCalculator.h"

namespace {

struct RivalsTest : testing::Test {
  BattleWorld world;
  InGameManager* game = world.game;

  void SetUp() override {
    Random::Seed(1);
    NetworkManager::host = "http://127.0.0.1:9";  // nobody answers
    world.stores->object->Add<NetworkManager>();
    // A fatal failure in SetUp keeps gtest from running the test body, so the tests can rely on a
    // ready world.
    ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
  }

  // hpLeft is a percentage: 40 lets the boss begin with 40 hundredths of its full hit points. The
  // rules' row for type and level supplies the raid index. The result is null if another kind of
  // map is loaded, so callers check it.
  RaidMapManager* EnterRaid(RaidType type, int lv, float hpLeft) {
    auto raid = std::make_shared<RaidInfoData>();
    raid->raid_index = RaidRules::Row(type, lv)->id;
    raid->boss_hp = hpLeft;
    game->PlayRaid(raid, type);
    EXPECT_TRUE(world.Until([&] { return game->mode.name == "Raid" && world.Ready(); }));
    return dynamic_cast<RaidMapManager*>(game->mapManager.get());
  }
};

TEST_F(RivalsTest, ADuelCountsDamageAndTakesNoHitPoints) {
  auto rival = std::make_shared<RemoteHeroData>();
  rival->SetDump();
  rival->attr = StatCalculator::GetAttr() * 3;
  game->PlayPvp(rival);
  ASSERT_TRUE(world.Until([&] { return dynamic_cast<PvpMapManager*>(game->mapManager.get()); }));
  // A Ref reads as empty once its object is destroyed, and the wait for the end of the duel below
  // relies on that. A plain pointer would dangle.
  const Ref<PvpMapManager> duel = dynamic_cast<PvpMapManager*>(game->mapManager.get());
  ASSERT_TRUE(world.Until([&] { return duel->remoteHero && game->hero; }, 5));
  auto* opponent = dynamic_cast<MonsterHero*>(duel->remoteHero.get());
  ASSERT_TRUE(opponent);
  // The rival was given three times the player's attributes, so his attack must be three times the
  // player's too.
  EXPECT_EQ(opponent->heroData->atk, DataManager::Instance()->GetHeroAtk(false) * 3);

  EXPECT_EQ(duel->lefttime, 15);  // it runs once the countdown is over
  ASSERT_TRUE(world.Until([&] { return duel->isMapSettingComplete; }, 10));
  ASSERT_TRUE(world.Until([&] { return duel->ownDamage > 0 && duel->otherDamage > 0; }, 10));
  // Both sides have dealt damage by now, so full hit points show that blows are only counted.
  EXPECT_EQ(game->hero->GetCurHP(), game->hero->GetMaxHP());
  EXPECT_EQ(opponent->GetCurHP(), opponent->GetMaxHP());
  // Nothing here ends the duel; it must run out and lead back to the stage by itself.
  ASSERT_TRUE(world.Until([&] { return !duel && world.Ready(); }, 30));
  EXPECT_EQ(game->mode.name, "Stage");
}

TEST_F(RivalsTest, WhoDealsLessLosesTheDuel) {
  for (const bool isStronger : {false, true}) {
    auto rival = std::make_shared<RemoteHeroData>();
    rival->SetDump();
    game->PlayPvp(rival);
    ASSERT_TRUE(world.Until([&] { return game->mode.name == "PVP" && world.Ready(); }));
    auto* duel = dynamic_cast<PvpMapManager*>(game->mapManager.get());
    (isStronger ? duel->ownDamage : duel->otherDamage) = BigInteger("1000000000000000000000000");
    // With the clock at 0, the next steps of the world must judge the duel by the two sums.
    duel->lefttime = 0;
    world.Run(0.1);
    // The bool is compared as a number: a stronger player gets one winning pop-up and no losing
    // one, a weaker player the reverse.
    EXPECT_EQ(World::FindAll<PvpWinPop>().size(), isStronger);
    EXPECT_EQ(World::FindAll<PvpLosePop>().size(), !isStronger);
    // Pop-ups left from the first round would be counted in the second.
    UEPopup::HideAllForReset();
  }
}

TEST_F(RivalsTest, NothingThatARivalBringsFightsForThePlayer) {
  auto rival = std::make_shared<RemoteHeroData>();
  rival->SetDump();
  rival->attr = StatCalculator::GetAttr() * 3;
  // Plenty of mana, every skill and every companion of the spec: as much as a rival can bring into
  // one duel.
  rival->mana = 100000;
  rival->skills.clear();
  for (const auto& row : world.stores->spec->Skills()) {
    auto skill = std::make_shared<SkillData>(&row);
    skill->isCollectionSkill = true;
    skill->typeDRate = 1;
    rival->skills.push_back(skill);
  }
  rival->heroesList.clear();
  for (const auto& row : world.stores->spec->HeroesMetas())
    rival->heroesList.push_back(std::make_shared<HeroesData>(&row, 1, 1, row.id));
  game->PlayPvp(rival);
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "PVP" && world.Ready(); }));
  const Ref<PvpMapManager> duel = dynamic_cast<PvpMapManager*>(game->mapManager.get());
  // Much longer than the 42 seconds played below, so that the duel doesn't end amid the count.
  duel->lefttime = 1000;
  game->hero->isForceMove = true;  // he only watches
  // The player's own skills are kept waiting as well. Whatever still adds to ownDamage must then
  // come from something the rival brought.
  for (auto& skill : world.stores->data->skills) skill->Cool = 1000;
  world.Run(2);
  // Damage from the first two seconds is wiped, so that the count covers only the time in which
  // the player's side is quiet.
  duel->ownDamage = 0;
  // Makes the rival's companions ready at once, so that they act during the run.
  for (auto& companion : rival->heroesList) companion->Cool = 0;
  world.Run(40);
  EXPECT_EQ(duel->ownDamage, 0);
  // Shows that there was a fight at all; otherwise the 0 above would prove nothing.
  EXPECT_GT(duel->otherDamage, 0);
}

TEST_F(RivalsTest, ADragonHardensAsItWeakens) {
  auto* raid = EnterRaid(RaidType::RED, 5, 40);
  ASSERT_TRUE(raid && raid->bossMonster);
  Monster& dragon = *raid->bossMonster;
  const BigInteger full = dragon.GetMaxHP();
  EXPECT_EQ(dragon.GetCurHP(), full * 40 / 100);

  const auto tick = std::make_shared<DamageData>(game->hero.get());
  tick->damage = full;
  // A shared blow as large as the dragon's full hit points and a curse must both leave its 40
  // percent untouched.
  EXPECT_FALSE(dragon.Hit({.damage = tick, .isShare = true}));
  EXPECT_FALSE(dragon.SetAttachedCurse(true));
  EXPECT_EQ(dragon.GetCurHP(), full * 40 / 100);

  // The reduction follows the hit points at the time of the damage: at 40 percent it is 0.35.
  raid->AddDamage(1, nullptr);
  EXPECT_NEAR(dragon.GetMonsterData()->damageRed, 0.35, 1e-6);
  // Healing the dragon by hand is the only way here to see whether the reduction would sink again.
  dragon.GetMonsterData()->curHp = full;
  raid->AddDamage(1, nullptr);
  EXPECT_NEAR(dragon.GetMonsterData()->damageRed, 0.35, 1e-6);  // never softer again
  // Two calls with 1 each; the shared blow before them added nothing.
  EXPECT_EQ(raid->totalDamage, 2);
}

TEST_F(RivalsTest, ARaidLastsAsLongAsTold) {
  auto* raid = EnterRaid(RaidType::RED, 30, 100);
  ASSERT_TRUE(raid);
  // Without this the hero might fall first, and the raid would end for another reason than its
  // time.
  game->hero->SetInvincible(1000);
  // With a limit of 1, the raid must still run after 0.5 and be over after 1.5.
  raid->limitTime = 1;
  world.Run(0.5);
  EXPECT_TRUE(raid->isMapSettingComplete);
  world.Run(1);
  EXPECT_FALSE(raid->isMapSettingComplete);
}

TEST_F(RivalsTest, ARaidEndsOnce) {
  auto* raid = EnterRaid(RaidType::GOLD, 1, 100);
  ASSERT_TRUE(raid);
  raid->FinishGamePrograss(true);
  raid->ClearMonsterAction();  // the dragon dies amid the report
  // The end was reported first, so the dragon's death afterwards may not set an end type.
  EXPECT_FALSE(raid->endType);
  // Damage that arrives after the end no longer counts either.
  raid->AddDamage(100, nullptr);
  EXPECT_EQ(raid->totalDamage, 0);
}

}  // namespace
