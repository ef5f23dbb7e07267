#pragma once

#include "modes/challenge/ChallengeMapManager.h"

// Floor after floor, each a map of its own, until the hero falls or leaves.
class ChallengeTowerMapManager : public ChallengeMapManager {
 public:
  explicit ChallengeTowerMapManager(int floor);
  void Begin() override;
  Gauges GetGauges() const override;
  void RewardMonsterKillCoin(Monster* monster) override;
  void AddDamage(const BigInteger&, const MonsterData*) override { score = GetScore(); }
  void FinishGamePrograss(bool) override { EndGame(); }
  void ClearMonsterAction() override;

  // The floor, its kills and the damage on its boss in one number.
  int64_t GetScore();
  void EndGame();

  int stage = 0;
  int64_t score = 0;
  int kill = 0;
  float bossRate = 1;  // what is left of the boss

 private:
  int Chests() const override { return stage; }
  Routine SpawnLoop();
  Routine MoveLastAction();  // up the stairs
};
