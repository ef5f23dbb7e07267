#pragma once

#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Slider;
}

// Starts the road again, at a difficulty that is already behind the hero.
class RebirthPop : public UEPopup {
 public:
  static RebirthPop* ShowPop();
  void OnClickRebirth();
  void OnClickRebirthInfo();
  void OnClickShop();

  Ref<Text> rebirthStoneText, curStageText, bestText, gageText;
  Ref<Slider> gageSlider;  // stages walked in this life
};

// One world of a difficulty: what it multiplies, and whether the hero got there.
class RebirthItem : public Component {
 public:
  void SetData(int stage);

  Ref<Text> stageText, multipleText;
  Ref<GameObject> checkboxImage, dimmedImage;
};

class RebirthInfoPop : public UEPopup {
 public:
  static RebirthInfoPop* ShowPop();
  void Tick() override;

  std::vector<Ref<RebirthItem>> rebirthItemList;

 private:
  int shownStage = -1;
};
