#pragma once

#include "modes/challenge/ChallengeMapManager.h"

// Ten seconds, and a little more for every kill.
class ChallengeTreasureMapManager : public ChallengeMapManager {
 public:
  using ChallengeMapManager::Init;
  void Init(ChallengeType type, int stage) override;
  float GetStageProgressRate() const override;  // of the time
  void RewardMonsterKillCoin(Monster* monster) override;
  void DropReward(Monster*) override {}
  void FinishGamePrograss(bool) override { lefttime = 0; }
  void AddTime(float time) override;
  Routine SpawnLoop() override;
  void Tick() override;

  std::string LeftTimeSpan() const;
  void ResultRecord();

  int wave = 0;
  float lefttime = 0;
  int killCount = 0;
  int reward = 0;  // chests
  float accTime = 0;
};
