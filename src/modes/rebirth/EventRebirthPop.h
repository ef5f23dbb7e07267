#pragma once

#include "dialogs/growth/GoalListPop.h"

// Stages to reach in the first week, each for a reward.
class EventRebirthPop : public GoalListPop {
 public:
  static EventRebirthPop* ShowPop();
  static bool IsListed();
  static bool HasReward();
  void Tick() override;

  Ref<Text> remainTimeText;

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override { return false; }
  bool IsTold() const override { return true; }
  bool KeepsOrder() const override { return true; }
};
