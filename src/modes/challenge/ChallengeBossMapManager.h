#pragma once

#include "data/spec/NumberConst.h"
#include "modes/challenge/ChallengeMapManager.h"

// A boss that can't fall, for a short while: every full gauge of damage is a chest.
class ChallengeBossMapManager : public ChallengeMapManager {
 public:
  ChallengeBossMapManager();
  void Begin() override;
  Gauges GetGauges() const override;
  float GetStageProgressRate() const override;  // of the time
  void AddDamage(const BigInteger& damage, const MonsterData* data) override;
  void FinishGamePrograss(bool) override { lefttime = 0; }
  void Tick() override;

  BigInteger TargetRewardScore() const;  // fills the gauge
  float GetDamageProgressRate() const;   // of the gauge
  std::string LeftTimeSpan() const;
  void ResultRecord();
  const BigInteger& DamageAmount() const { return damageAmount; }

  BigInteger damageAmount = 0;
  float lefttime = NumberConst::CHALLENGE_BOSS_TIME;
  BigInteger checkDamage = 0;     // in the gauge
  int checkDamageResetCount = 1;  // gives the gauge its colour
  int rewardCount = 1;

 private:
  int Chests() const override { return rewardCount; }
};
