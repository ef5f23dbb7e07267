#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// Offers the fallen hero another try, for a video or for jewels. However it closes, it answers
// once.
class HealthPop : public UEPopup {
 public:
  static HealthPop* ShowPop(std::function<void(bool revived)> onAnswer);
  void OnClickAD();
  void OnClickJewel();
  void Tick() override;
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

 private:
  void Revive();

  std::function<void(bool)> onHealth;
  bool isAD = false;      // a way to go on was chosen
  float elapsedTime = 3;  // for which the dungeon's helper waits for it
};
