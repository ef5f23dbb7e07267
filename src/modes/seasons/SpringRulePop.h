#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// How the spring garden works: before the first visit, where it leads on, and whenever asked for.
class SpringRulePop : public UEPopup {
 public:
  static SpringRulePop* ShowPop(std::function<void()> onJoin = {});
  void OnClickJoin();
  void OnClickGuide() { ShowPop(); }
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

 private:
  std::function<void()> onJoin;
  static inline Ref<SpringRulePop> instance;
};
