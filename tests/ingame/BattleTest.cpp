/*
 * Plays real battles frame by frame and checks their rules: stages, bosses, defeats, rewards,
 * companions, dungeons and rebirth. SetUp fixes the random seed and waits for the first map and
 * hero. Tests then set figures or call the game's entry points, let frames pass until something
 * happens, and read the player's records. Map and hero are replaced at each entry, so they are
 * fetched again through game, and waits must allow for moments when neither exists.
 */
#include "BattleWorld.h"
#include "battle/companions/Heroes.h"
#include "battle/monsters/Monster.h"
#include "data/records/MasteryData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "ingame/InGameDrops.h"
#include "rules/Loadout.h"
#include "rules/PromotionManager.h"
#include "rules/StatCalculator.h"
#include "skills/Projectile.h"
#include "skills/SkillBuffs.h"

namespace {

// game and player are taken out of world and so have to be declared after it. They last for the
// whole test, unlike the hero and the map they lead to.
struct BattleTest : testing::Test {
  BattleWorld world;
  InGameManager* game = world.game;
  DataManager& player = *world.stores->data;

  void SetUp() override {
    Random::Seed(1);
    ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
  }
  // The hero that is there now wins or loses with his next hit.
  void MakeStrong() {
    game->hero->heroData->atk = BigInteger("1000000000000000000000000");
    game->hero->heroData->maxHp = game->hero->heroData->curHp =
        BigInteger("1000000000000000000000");
  }
  // Waits up to 300 seconds, as a dungeon can outlast the usual 120. The figures are renewed
  // before each check, and skipped while a change of map leaves no hero.
  bool FightUntil(const std::function<bool()>& isDone) {
    return world.Until(
        [&] {
          if (game->hero) MakeStrong();  // a new level takes his numbers back
          return isDone();
        },
        300);
  }
  // The slot is changed and the dungeon entered while the borrowed presets are held. The tests
  // expect the player's own slot back when the dungeon is over.
  void EnterDungeonWithPreset(int skills) {
    const auto presets = BorrowedPresets::Begin();
    player.hero->sSlot = skills;
    game->PlayDungeon(DungeonType::COIN, 1);
  }
  size_t Heroes() const {
    size_t count = 0;
    // Compares the exact type, so objects of classes derived from Hero aren't counted.
    for (const auto* hero : World::FindAll<Hero>(true)) count += typeid(*hero) == typeid(Hero);
    return count;
  }
};

TEST_F(BattleTest, ABeatenBossOpensTheNextStage) {
  MakeStrong();
  ASSERT_TRUE(world.Until([&] { return player.user->currentStage == 1; }));
  EXPECT_EQ(player.user->bestStage, 1);
  EXPECT_EQ(player.user->curAccStage, 1);
  EXPECT_GT(player.user->exp, 0);
  EXPECT_GT(player.Coin(), 0);
  ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
  // The new map starts its own count; the kills of the stage before mustn't carry over.
  EXPECT_EQ(game->mapManager->run.kills, 0);
  // Each stage has its monsters before its boss.
  for (int stage = 1; stage < 3; ++stage) {
    MakeStrong();
    int most = 0;
    ASSERT_TRUE(world.Until([&] {
      // The count is gone with its map once the stage is won, so the highest value is noted during
      // the fight. Between two maps there is none to ask.
      if (game->mapManager) most = std::max(most, game->mapManager->run.kills);
      return player.user->currentStage > stage;
    }));
    EXPECT_GT(most, 3) << "stage " << stage;
  }
}

TEST_F(BattleTest, TheHeroHealsWithTime) {
  HeroData& hero = *game->hero->heroData;
  hero.curHp = 1;
  // Hits would hide the healing, and with 1 health left the first of them would end the fight.
  game->hero->SetInvincible(1000);
  world.Run(2.5f);
  EXPECT_GE(hero.curHp, 1 + hero.heal);
}

TEST_F(BattleTest, TheHeroCastsByHimselfWithoutAScreen) {
  ASSERT_TRUE(BattleWorld::Until([&] { return world.Ready(); }));
  const int id = DataManager::Instance()->GetCurrentSkill(0);
  const auto cool = [id] {
    for (const auto& skill : DataManager::Instance()->skills)
      if (skill->id == id) return skill->Cool;
    // Not 0, so that a missing skill fails the comparisons below and doesn't pass for one that is
    // ready.
    return -1.0f;
  };
  world.game->autoSkills[0] = true;
  ASSERT_TRUE(BattleWorld::Until([&] { return world.game->hero->CanAttack(); }));
  // Even when he can attack, the automatic cast has to hold back for a moment.
  BattleWorld::Run(0.8);
  EXPECT_EQ(cool(), 0) << "at once";
  world.game->autoSkills[0] = false;
  BattleWorld::Run(5);
  EXPECT_EQ(cool(), 0) << "nobody asked for it";
  world.game->autoSkills[0] = true;
  // Above 1, so that the second that follows can't run the cooldown out.
  ASSERT_TRUE(BattleWorld::Until([&] { return cool() > 1; }));
  const float started = cool();
  BattleWorld::Run(1);
  EXPECT_LT(cool(), started);
}

TEST_F(BattleTest, ADefeatStartsTheStageAgain) {
  ASSERT_TRUE(world.Until([&] { return game->mapManager->monsters.size() > 3; }));
  // Turns empty when the old map is destroyed. Without it the wait could end at once, as the lost
  // map is still ready just after the death.
  const Ref<MapManager> lost = game->mapManager;
  game->hero->Die();
  ASSERT_TRUE(world.Until([&] { return !lost && world.Ready(); }));
  EXPECT_EQ(player.user->currentStage, 0);
  // The attempt is remembered although the stage wasn't won.
  EXPECT_EQ(player.user->tryBestStage, 1);
  EXPECT_EQ(game->hero->HpRate(), 1);
}

TEST_F(BattleTest, QuickEntriesLeaveOneMapAndOneHero) {
  // Each entry comes before the one ahead of it is finished, and the last two without a frame
  // between them. The last call has to win, with nothing of the others left over.
  game->MoveToStage(3);
  world.Run(0.5);  // amid its loading
  game->PlayDungeon(DungeonType::COIN, 1);
  world.Run(0.1);
  game->MoveToStage(7);
  game->MoveToStage(8);
  world.Run(5);
  EXPECT_EQ(game->mapParent->Children().size(), 1u);
  EXPECT_EQ(Heroes(), 1u);
  EXPECT_EQ(game->mode.name, "Stage");
  EXPECT_EQ(player.user->currentStage, 8);
}

TEST_F(BattleTest, AClearThatWaitsEndsWithItsMap) {
  MakeStrong();
  ASSERT_TRUE(world.Until([&] { return bool(game->mapManager->bossMonster); }));
  // The death starts a clear that takes effect only later. Leaving the map meanwhile has to cancel
  // it, or the player would rise a stage from a map that is gone.
  game->mapManager->bossMonster->ForceDie();
  game->MoveToLastStage();
  world.Run(3);
  EXPECT_EQ(player.user->currentStage, 0);
}

TEST_F(BattleTest, MonstersHaveRecordsOfTheirOwn) {
  ASSERT_TRUE(world.Until([&] { return game->mapManager->monsters.size() > 3; }));
  const auto& monsters = game->mapManager->monsters;
  for (size_t i = 1; i < monsters.size(); ++i)
    if (monsters[0] && monsters[i]) {
      // With a shared record, a hit on one monster would wound the others as well. Those already
      // gone are passed over.
      EXPECT_NE(monsters[0]->data, monsters[i]->data);
    }
}

TEST_F(BattleTest, TheBossRagesSoonerAndHarderEachTime) {
  player.user->currentStage = 0;
  game->StartBossStage();
  MapManager& map = *game->mapManager;
  ASSERT_TRUE(world.Until([&] { return bool(map.bossMonster); }));
  MonsterData& boss = *map.bossMonster->data;
  boss.rageTime = 30;
  // Health enough to survive the whole test, however the hero strikes.
  boss.maxHp = boss.curHp = BigInteger("1000000000000000000000000");
  const BigInteger atk = boss.atk;
  map.run.untilRage = 30;
  const auto rages = [&](float after) {
    game->hero->SetInvincible(1000);
    // One frame lasts 1/30 second, so 0.01 is used up in the next one. The smaller value is kept
    // in case less is left already.
    map.run.untilRage = std::min(map.run.untilRage, 0.01f);
    world.Frame();
    world.Frame();
    // The tolerance covers the two frames, about 0.07 seconds, that may already have run off the
    // new wait.
    EXPECT_NEAR(map.run.untilRage, after, 0.1f);
  };
  // The wait is the 30 seconds divided by one more each time: 30 / 2 = 15, 30 / 3 = 10, 30 / 4 =
  // 7.5. The loop below goes on from 30 / 5 to 30 / 44.
  rages(15);
  rages(10);
  rages(7.5f);
  EXPECT_EQ(boss.atk, atk * 512);
  EXPECT_EQ(boss.atkSpeed, 16);
  for (int i = 0; i < 40; ++i) rages(30.0f / float(i + 5));  // far past 32 bits
  EXPECT_TRUE(boss.immuneSlow);
}

TEST_F(BattleTest, BoostsCountForTheStones) {
  ASSERT_TRUE(world.Until([&] { return !game->mapManager->monsters.empty(); }));
  Monster* monster = game->mapManager->monsters.front().get();
  monster->data->stone = 0;
  monster->data->stoneDropRate = 1;
  // No frame passes between the two readings, so the fight can't add stones of its own.
  const auto paid = [&] {
    const int64_t before = player.Stone();
    game->mapManager->RewardMonsterKillStone(monster);
    return player.Stone() - before;
  };
  EXPECT_EQ(paid(), 3) << "one at least for each bonus";
  monster->data->stone = 999;
  // Set only after the first payment, so the 3 above is without this promotion.
  world.stores->object->Add<PromotionManager>()->stonePromotion = 0.5f;
  EXPECT_EQ(paid(), 1501);
}

TEST_F(BattleTest, ABeatenMonsterPaysCoinsAndThings) {
  ASSERT_TRUE(world.Until([&] { return !game->mapManager->monsters.empty(); }));
  Monster* monster = game->mapManager->monsters.front().get();
  monster->data->coin = 1000;
  // A rate of 1 makes the drop certain, which the last check relies on.
  monster->data->dropRate = 1;
  const auto gain = [&] {
    const BigInteger before = player.Coin();
    game->mapManager->RewardMonsterKillCoin(monster);
    return BigInteger(player.Coin() - before);
  };
  const BigInteger once = gain();
  // While this time lies ahead, the same monster pays double.
  player.time->nRGT = int64_t(ServerTime::NowSeconds()) + 1000;
  EXPECT_EQ(gain(), once * 2);
  game->mapManager->DropReward(monster);
  EXPECT_FALSE(World::FindAll<InGameDropEquipment>().empty());
}

TEST_F(BattleTest, NobodyAppearsWhereTheHeroCantCome) {
  const auto& map = *game->mapManager;
  // The farthest any monster has stood outside either edge. It starts at 0 and so stays there if
  // all keep inside.
  float beyond = 0;
  // The wait serves to look at the monsters in every frame until 15 are there; its result doesn't
  // matter.
  world.Until([&] {
    for (const auto& monster : map.monsters)
      beyond =
          std::max({beyond, monster->Position().x - map.maxX, map.minX - monster->Position().x});
    return map.monsters.size() >= 15;
  });
  EXPECT_EQ(beyond, 0);
}

TEST_F(BattleTest, ArchersShoot) {
  ASSERT_TRUE(world.Until([&] { return game->mapManager->monsters.size() > 3; }));
  // Only the monsters present now are changed, and one of them has to shoot within 20 seconds.
  for (const auto& monster : game->mapManager->monsters) monster->isMelee = false;
  EXPECT_TRUE(world.Until([] { return !World::FindAll<Projectile>().empty(); }, 20));
}

TEST_F(BattleTest, ACompanionCastsByItself) {
  const auto companion = player.Heroes().front();
  companion->enhance = 1;
  player.SetHeroes(0, companion->id);
  int casts = 0;
  Battle::CompanionCast.Add(game, [&](int) { ++casts; });
  // The companion was chosen after the first map was built, so the stage is entered anew to bring
  // him along.
  game->MoveToStage(0);
  EXPECT_TRUE(world.Until([&] { return casts > 0; }));
}

TEST_F(BattleTest, ACompanionsCriticalHitIsMoreThanAnOrdinaryOne) {
  const auto record = player.Heroes().front();
  record->enhance = 1;
  player.SetHeroes(0, record->id);
  game->MoveToStage(0);
  ASSERT_TRUE(world.Until([&] { return world.Ready() && !game->hero->heroesList.empty(); }));
  auto* companion = game->hero->heroesList.front().get();
  // A copy, so that the trial figures don't reach the companion who is fighting.
  HeroData numbers = *companion->heroData;
  numbers.atk = 1000;
  const auto roll = [&](float chance) {
    numbers.criRate = chance;
    return StatCalculator::GetNormalDamageData(companion, numbers, AttackType::NONE)->damage;
  };
  // A chance of -1 rules a critical hit out and leaves exactly the attack of 1000; a chance of 1
  // makes it certain.
  EXPECT_EQ(roll(-1), 1000);
  EXPECT_GT(roll(1), 1000);
}

TEST_F(BattleTest, ALeaderLevelLengthensTheCompanionsRage) {
  const auto all = player.Heroes();
  // The tables must hold a companion with this skill, as the result is used without a check. The
  // list is kept in a variable because both ends of the search have to belong to the same one.
  const auto record = *std::find_if(all.begin(), all.end(), [](const auto& companion) {
    return companion->metaData->skill_id == HeroesSkillID::skill_berserk;
  });
  record->enhance = 1;
  // Set before the stage is entered, so that the companion is made with it.
  record->leaderLevel = 20;
  player.SetHeroes(0, record->id);
  game->MoveToStage(0);
  ASSERT_TRUE(world.Until([&] { return world.Ready() && !game->hero->heroesList.empty(); }));
  game->hero->SetInvincible(1000);  // or he dies before the companion's first cast
  ASSERT_TRUE(world.Until([] { return !World::FindAll<InGameSkillEffectBerserk>().empty(); }));
  EXPECT_NEAR(World::FindAll<InGameSkillEffectBerserk>().front()->runningTime,
              record->leaderSkillRate(), 0.1f);
}

TEST_F(BattleTest, ADungeonPaysWhenItIsCleared) {
  player.hero->sSlot = 1;
  EnterDungeonWithPreset(2);
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Dungeon" && game->hero; }));
  // Read inside the dungeon, so that coins from the stage before it don't count.
  const BigInteger before = player.Coin();
  ASSERT_TRUE(FightUntil([&] { return game->mode.name == "Stage"; }));
  EXPECT_GT(player.Coin(), before);
  EXPECT_EQ(player.user->dCoin, 1);
  EXPECT_EQ(player.time->nextCoinDGT, 0);  // a new best level: no wait
  // The dungeon was played with slot 2, and the player's own 1 is back.
  EXPECT_EQ(player.hero->sSlot, 1);
}

TEST_F(BattleTest, TheDungeonOfEssencesPaysSome) {
  const auto essences = [this] {
    const UserData& user = *player.user;
    // The sum of the seven kinds, so the test doesn't depend on which of them the dungeon gives.
    return user.eW + user.eSW + user.eH + user.eB + user.eG + user.eS + user.eA;
  };
  const auto before = essences();
  game->PlayDungeon(DungeonType::EQUIP, 1);
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Dungeon" && game->hero; }));
  ASSERT_TRUE(FightUntil([&] { return game->mode.name == "Stage"; }));
  EXPECT_GT(essences(), before);
}

TEST_F(BattleTest, AMasteryOpensAClearedDungeonSooner) {
  // Level 5 is already beaten, so clearing level 1 is no new best and starts the wait.
  player.user->dCoin = 5;
  for (const auto& row : SpecDataManager::Instance()->Masteries())
    if (row.id == 40104) player.masteries = {std::make_shared<MasteryData>(&row)};
  // at throws if the row wasn't found above, so the test can't go on without its mastery.
  player.masteries.at(0)->level = {5, 5, 5, 5, 5};
  game->PlayDungeon(DungeonType::COIN, 1);
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Dungeon" && game->hero; }));
  ASSERT_TRUE(FightUntil([&] { return player.time->nextCoinDGT != 0; }));
  const double wait = double(player.time->nextCoinDGT) - ServerTime::NowSeconds();
  EXPECT_GT(wait, 500);
  EXPECT_LT(wait, 590);  // of 600
}

TEST_F(BattleTest, ADungeonLeftByDefeatPaysNothingAndGivesThePresetsBack) {
  EnterDungeonWithPreset(2);
  // Waits for the finished map too, not just for the hero as the tests above do, since he is to
  // die in a fight that has begun.
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Dungeon" && world.Ready(); }));
  game->hero->Die();
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Stage" && world.Ready(); }));
  EXPECT_EQ(player.user->dCoin, 0);
  EXPECT_EQ(player.hero->sSlot, 1);
}

TEST_F(BattleTest, ARebirthIsPaidOnceHoweverItIsLeft) {
  // Far enough for a rebirth, which a new player isn't.
  player.user->currentStage = player.user->bestStage = 40;
  player.user->curAccStage = 40;
  // The first pass lets the rebirth run to its end, the second leaves for a stage in the middle of
  // it. Either way the two calls count as one.
  for (const bool isLeft : {false, true}) {
    const int rebirths = player.user->rebirth;
    ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
    game->ActionRebirth(1, true);
    game->ActionRebirth(1, true);
    world.Run(3);
    // After 3 seconds it is still under way and nothing has been counted.
    EXPECT_EQ(player.user->rebirth, rebirths);
    if (isLeft) game->MoveToLastStage();
    world.Run(20);
    EXPECT_EQ(player.user->rebirth, rebirths + 1);
    EXPECT_TRUE(world.Ready());
  }
}

}  // namespace
