/*
 * Checks how waves are drawn and scaled from spec data, without a game world. TestStores takes the
 * spec as JSON text, which Rows writes for the stage tests, and the wave objects built afterwards
 * find their rows there. So the stores must be created first.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "battle/monsters/ModeWaves.h"
#include "battle/monsters/WaveData.h"

namespace {

// Writes one monster for each rate, with ids from 1 on, and commas only between rows because JSON
// allows none at the end.
std::string Rows(const std::vector<int>& spawnRates) {
  std::string rows;
  for (size_t i = 0; i < spawnRates.size(); ++i)
    rows += (i ? "," : "") + std::string(R"({"monster_id":)") + std::to_string(i + 1) +
            R"(,"cType":"NORMAL","stage_min":5,"atk":1000,"maxHp":10,"atk_inc":0.1,"spawn_rate":)" +
            std::to_string(spawnRates[i]) + "}";
  return R"({"Stage":[{"stage_min":0,"stage_max":100,"target_spawn_cnt":10,"spawn_increase_cnt":2}],
    "StageDrop":[{"cType":"NORMAL","stage_min":0,"stage_max":100,"exp":10,"exp_inc":0.25}],
    "WaveNew":[)" +
         rows + "]}";
}

TEST(WavesTest, DrawsAFullWaveByTheSpawnRates) {
  const struct {
    std::vector<int> rates;
    size_t monsters;
  } cases[] = {{{1, 2, 7}, 30},
               {{1}, 30},
               {{}, 0},
               {{0, 0}, 0},
               {{1, 0, 0, 0, 0, 0, 0}, 30},  // a pool of 4 goes round
               {std::vector<int>(31, 1), 0}};
  // No rows, rates that are all 0 and a list of 31 rows each give an empty wave; the others are
  // filled to 30.
  for (const auto& c : cases) {
    TestStores stores(Rows(c.rates));
    EXPECT_EQ(WaveData(5, false).monsterDatas.size(), c.monsters) << c.rates.size();
  }
}

TEST(WavesTest, MonstersGrowWithTheDistanceToTheirFirstStage) {
  TestStores stores(Rows({1}));
  const WaveData first(5, false), later(10, false);
  EXPECT_EQ(first.monsterDatas[0].atk, 1000);
  // Five stages past stage_min at 0.1 each: 1000 * 1.5.
  EXPECT_EQ(later.monsterDatas[0].atk, 1500);
  EXPECT_EQ(later.monsterDatas[0].exp, 10 + 12);  // 12.5 goes to the even neighbour
  // 10 plus one increase of 2 at stage 5, and plus two at stage 10.
  EXPECT_EQ(first.targetWaveCount, 12);
  EXPECT_EQ(later.targetWaveCount, 14);
  // Stage 4 lies below the row's stage_min of 5.
  EXPECT_EQ(WaveData(4, false).monsterDatas.size(), 0u);
}

TEST(WavesTest, AnEndlessModeStaysAtItsLastRow) {
  TestStores stores(
      R"({"Forest":[{"id":1,"maxHp":5,"count":2,"asset_id":60101},
                    {"id":2,"maxHp":7,"count":3,"asset_id":60102}]})");
  // There is no row 9, so row 2 serves: its count of 3 and a boss make four monsters. The total is
  // 4 * 7 = 28, so the boss counts 7 as well.
  const ForestData past(9);
  ASSERT_EQ(past.monsterDatas.size(), 4u);
  EXPECT_EQ(past.monsterDatas[0].maxHp, 7);
  EXPECT_EQ(past.monsterDatas[3].seq, 4);  // the boss leaves one out
  EXPECT_EQ(past.totalAllHp, 28);
}

}  // namespace
