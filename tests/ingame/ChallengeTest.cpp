/*
 * Plays the challenge modes and the maze in a simulated game, and checks the rules of two mine
 * minigames without one. The fixture tests enter a mode through the game manager and step the
 * world until the wanted map manager is in place. They then write the manager's fields directly,
 * so that gauges, scores and clocks start from known numbers, and either call its methods or let
 * the world run on. Entering has to come first, since the map pointer is taken from
 * game->mapManager after that wait.
 */
#include "BattleWorld.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "data/records/progress/ChallengeData.h"
#include "data/spec/SpecDataManager.h"
#include "modes/challenge/ChallengeBossMapManager.h"
#include "modes/challenge/ChallengeTowerMapManager.h"
#include "modes/challenge/ChallengeTreasureMapManager.h"
#include "modes/maze/HeroesMapManager.h"
#include "modes/minigames/MineJackpotResultPop.h"
#include "modes/minigames/MiniGameMinePop.h"

namespace {

struct ChallengeTest : testing::Test {
  BattleWorld world;
  InGameManager* game = world.game;

  void MakeStrong() {
    auto& hero = *game->hero->heroData;
    hero.atk = hero.maxHp = hero.curHp = BigInteger("1000000000000000000000000");
  }
  // These are EXPECTs because gtest's fatal assertions can't be used in a function that returns a
  // value. A timeout therefore doesn't stop the test here, and the cast may give null.
  template <class Map>
  Map* Enter(ChallengeType type) {
    EXPECT_TRUE(world.Until([&] { return world.Ready(); }));
    game->PlayChallenge(type);
    EXPECT_TRUE(
        world.Until([&] { return dynamic_cast<Map*>(game->mapManager.get()) && world.Ready(); }));
    return dynamic_cast<Map*>(game->mapManager.get());
  }
};

TEST_F(ChallengeTest, AGaugeFillsOnceItIsExceeded) {
  auto* map = Enter<ChallengeBossMapManager>(ChallengeType::BOSS);
  ASSERT_TRUE(map && map->bossMonster);
  map->isMapSettingComplete = false;  // the hero looks on
  map->checkDamage = 0;
  map->rewardCount = 1;
  map->damageAmount = 0;
  const BigInteger first = map->TargetRewardScore();
  ASSERT_GT(first, 0);
  // Damage equal to the target leaves the gauge exactly full, at rate 1, and wins nothing yet.
  map->AddDamage(first, nullptr);
  EXPECT_EQ(map->rewardCount, 1);
  EXPECT_EQ(map->GetDamageProgressRate(), 1);
  map->AddDamage(1, nullptr);
  EXPECT_EQ(map->rewardCount, 2);
  // Of the first + 1 dealt, the gauge used up first, and the 1 left over counts towards the next.
  EXPECT_EQ(map->checkDamage, 1);
  EXPECT_EQ(map->damageAmount, first + 1);
}

TEST_F(ChallengeTest, OneHitWinsAtMostElevenChests) {
  auto* map = Enter<ChallengeBossMapManager>(ChallengeType::BOSS);
  map->isMapSettingComplete = false;
  map->checkDamage = map->damageAmount = 0;
  BigInteger counted = 0;
  // The target depends on rewardCount, so the loop counts with the field itself, which must go
  // back to 1 afterwards. The ten targets of counts 2 to 11 are added; that of count 1 isn't in
  // the sum.
  for (map->rewardCount = 2; map->rewardCount <= 11; ++map->rewardCount)
    counted += map->TargetRewardScore();
  map->rewardCount = 1;
  map->AddDamage(BigInteger("1000000000000000000000000000000"), nullptr);
  // From 1 to 12 makes eleven chests. The rest of the huge hit is dropped and not carried over,
  // hence the 0 in checkDamage.
  EXPECT_EQ(map->rewardCount, 12);
  EXPECT_EQ(map->checkDamage, 0);
  EXPECT_EQ(map->damageAmount, counted);
}

TEST_F(ChallengeTest, TheTowerBeginsWhereItWasLeftAndClimbs) {
  // Set before entering, because the tower must already stand at this stage on arrival.
  world.stores->data->GetChallengeDataByType(ChallengeType::TOWER)->bestT = 12;
  auto* map = Enter<ChallengeTowerMapManager>(ChallengeType::TOWER);
  ASSERT_TRUE(map);
  EXPECT_EQ(map->stage, 12);
  map->kill = 7;
  // 12 * 1000000 for the stage and 7 * 10000 for the kills.
  EXPECT_EQ(map->GetScore(), 12070000);
  // A boss rate of 0 adds 9999, one less than a further kill would bring.
  map->bossRate = 0;
  EXPECT_EQ(map->GetScore(), 12079999);
  map->kill = 0;

  MakeStrong();
  EXPECT_TRUE(world.Until(
      [&] {
        // Looked up anew at each poll, since the climb may put another manager in the place of
        // map.
        const auto* next = dynamic_cast<ChallengeTowerMapManager*>(game->mapManager.get());
        return next && next->stage == 13 && world.Ready();
      },
      300));
}

TEST_F(ChallengeTest, KillsWinChestsAndAClockThatIsNeverFull) {
  auto* map = Enter<ChallengeTreasureMapManager>(ChallengeType::TREASURE);
  ASSERT_TRUE(map);
  ASSERT_TRUE(world.Until([&] { return !map->monsters.empty(); }, 5));
  map->killCount = map->reward = 0;
  const Ref<Monster> monster = map->monsters.front();
  // The same monster is paid for three times; three kills make one chest.
  for (int kills = 1; kills <= 3; ++kills) map->RewardMonsterKillCoin(monster.get());
  EXPECT_EQ(map->reward, 1);
  map->lefttime = 9.95f;
  // 9.95 + 0.16 would be 10.11, yet the progress must stay below 1.
  map->AddTime(0.16f);
  EXPECT_LT(map->GetStageProgressRate(), 1);
}

TEST_F(ChallengeTest, TheMazeSendsItsBossLast) {
  ASSERT_TRUE(world.Until([&] { return world.Ready(); }));
  const auto* row = SpecDataManager::Instance()->GetHeroesMazeMetaData(25);
  game->PlayMaze(row);
  ASSERT_TRUE(world.Until([&] { return game->mode.name == "Maze" && world.Ready(); }));
  auto* map = dynamic_cast<HeroesMapManager*>(game->mapManager.get());
  ASSERT_TRUE(map);
  // The clock may have run a little by the time the world is ready, so a range is checked instead
  // of one value.
  EXPECT_GT(map->lefttime, 80);
  EXPECT_LE(map->lefttime, 85);
  MakeStrong();
  ASSERT_TRUE(world.Until([&] { return bool(map->bossMonster); }, 80));
  // Read as soon as the boss is there: by then exactly the row's count must have been killed.
  EXPECT_EQ(map->run.kills, row->count);
}

TEST(MineJackpotTest, ADrawHasAsManyRightSignsAsItsRankTells) {
  // A fixed seed makes the 200 rounds draw the same signs in each run.
  Random::Seed(7);
  const auto winning = MineJackpot::Split(7);
  EXPECT_EQ(winning, (MineJackpot::Signs{0, 0, 0, 0, 7}));
  for (int round = 0; round < 200; ++round)
    for (const auto& [rank, least, most] :
         {std::tuple{1, 5, 5}, {2, 4, 4}, {3, 3, 3}, {10, 0, 2}}) {
      const auto mine = MineJackpot::Shape(winning, rank, 10);
      int right = 0;
      for (size_t i = 0; i < mine.size(); ++i) right += mine[i] == winning[i];
      EXPECT_GE(right, least);
      EXPECT_LE(right, most);
    }
}

// The last argument acts as the row width. With 6, cell 14 lies in row 2, column 2: cell 8 is
// right above it and 15 beside it, while 7 is only diagonal. Cell 5 ends row 0 and 6 begins row 1,
// so they don't touch although their numbers follow each other. A cell isn't its own neighbour.
TEST(MineTest, HintsDontReachAroundTheEdge) {
  EXPECT_TRUE(MiniGameMinePop::AreNeighbours(14, 8, 6));
  EXPECT_TRUE(MiniGameMinePop::AreNeighbours(14, 15, 6));
  EXPECT_FALSE(MiniGameMinePop::AreNeighbours(5, 6, 6));
  EXPECT_FALSE(MiniGameMinePop::AreNeighbours(14, 7, 6));
  EXPECT_FALSE(MiniGameMinePop::AreNeighbours(14, 14, 6));
}

}  // namespace
