#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// On to the next floor? Whoever says nothing goes on.
class NextFloorChallengePop : public UEPopup {
 public:
  static NextFloorChallengePop* ShowPop(int lv, std::function<void(bool)> onFinish);
  void ChallengeNextStage() { Answer(true); }  // after the gauge's time too
  void GiveUpNextStage() { Answer(false); }
  void OnClickClose() override { Answer(false); }

  Ref<Text> currentCountText, nextCountText;

 private:
  void Answer(bool goesOn);

  std::function<void(bool)> onFinish;
};
