#pragma once

#include "dialogs/growth/GoalListPop.h"

// Counters that pay each time they pass their target and then go on.
class AchievementPop : public GoalListPop {
 public:
  static AchievementPop* Instance() { return instance.get(); }
  static AchievementPop* ShowPop();
  void Refresh() override;
  void OnClickGetProgress();

  // What the tab's own claims add up to, with a reward of its own.
  Ref<Slider> progressSlider;
  Ref<Text> progressText;
  Ref<RewardUI> progressRewardUI;
  Ref<GameObject> progressOn, progressOff;

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override;
  static inline Ref<AchievementPop> instance;
};
