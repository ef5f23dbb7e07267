#pragma once

#include <vector>

#include "foundation/ui/UEPopup.h"

class PlaceUI;

// How the first companion joins, told when the party is first looked at. The fight waits meanwhile.
class PartyCutScenePop : public UEPopup {
 public:
  static PartyCutScenePop* ShowPop();

  void OnCompleteShow() override;
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteHide() override;
  void OnClickNext();

  std::vector<Ref<GameObject>> scenes;
  Ref<PlaceUI> place;

 private:
  void ShowScene();

  Ref<GameObject> friendly;
  size_t curIndex = 0;
};
