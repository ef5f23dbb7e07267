#pragma once

#include <functional>
#include <memory>

#include "dialogs/growth/RewardsPop.h"

struct RebirthReward;

// What a rebirth paid, and a wheel that stops at what this life is good at. It pays nothing itself.
class RebirthRewardPop : public RewardListPop {
 public:
  static RebirthRewardPop* ShowPop(std::shared_ptr<RebirthReward> reward,
                                   std::function<void(bool)> onFinish);
  void Init();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  std::vector<Ref<GameObject>> BuffOnList;
  Ref<Text> skillSelectText, stageText;
  Ref<GameObject> autoClose;  // runs once the wheel has stopped
  int selectedBuffIndex = 0;  // from 1

 private:
  Routine Roulette();

  std::function<void(bool)> onFinish;
};
