/*
 * Holds the state of a timed run: the clock that ends it, and the tallies of kills, chests and
 * seconds that its result is made of.
 */
#pragma once

#include "data/spec/NumberConst.h"
#include "modes/challenge/ChallengeMapManager.h"

// Ten seconds, and a little more for every kill.
class ChallengeTreasureMapManager : public ChallengeMapManager {
 public:
  ChallengeTreasureMapManager();
  void Begin() override;
  Gauges GetGauges() const override;
  float GetStageProgressRate() const override;  // of the time
  void RewardMonsterKillCoin(Monster* monster) override;
  // Only empties the clock; the next Tick sees it run out and records the result.
  void FinishGamePrograss(bool) override { lefttime = 0; }
  void AddTime(float time) override;
  void Tick() override;

  std::string LeftTimeSpan() const;
  void ResultRecord();

  int wave = 1;
  float lefttime = NumberConst::CHALLENGE_TREASURE_TIME;
  int killCount = 0;
  int reward = 0;  // chests
  // Seconds played, which added time can take past the full clock.
  float accTime = 0;

 private:
  int Chests() const override { return reward; }
  Routine SpawnLoop();
};
