#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// Offers more time for a video or for jewels.
class AdditionalTimePop : public UEPopup {
 public:
  // Answered once: whether the time was bought.
  static AdditionalTimePop* ShowPop(std::function<void(bool)> onAddTime, float time);
  void OnClickUnlock3rd();  // for a video
  void OnClickUnlockJewel();
  void OnDestroy() override;

  Ref<Text> descText;

 private:
  void Add();

  std::function<void(bool)> onFinish;
};
