#pragma once

#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class DropItemUI;
class SelectRegionBtn;

// One of the ten stages of a page.
class SelectStageBtn : public Component {
 public:
  void SetStage(int newStage, bool isSelected);
  void OnClickSelect() { onSelect(stage); }

  Event<int> onSelect;
  Ref<Text> stageName;
  Ref<GameObject> activeObj, selectedObj, currentObj;  // reached, looked at, played now

 private:
  int stage = 0;
};

// All stages of the road, a hundred in each region, ten on a page: what drops there, and the way
// back to one that was reached.
class SelectStagePop : public UEPopup {
 public:
  static SelectStagePop* ShowPop();
  void OnSelectedRegion(int regionId);  // from 1
  void OnSelectStage(int stage);
  void OnClickLeft() { TurnPage(-1); }
  void OnClickRight() { TurnPage(1); }
  void OnClickMoveStage();

  void Awake() override;

  Ref<Text> regionTitle;
  Prefab regionBtnPrefab;
  Ref<ScrollRect> regionScroll;
  std::vector<Ref<SelectStageBtn>> stageBtnList;
  std::vector<Ref<GameObject>> pageDotList;
  std::vector<Ref<DropItemUI>> dropItemList;
  Ref<GameObject> moveBtn, moveDimBtn, leftPageBtn, rightPageBtn;

 private:
  void Init();
  void TurnPage(int by);
  void Refresh();
  void RefreshDrops();

  int currentTab = 0, pageIndex = 0;  // region and page, from 0
  int selectedStage = -1;
  std::vector<Ref<SelectRegionBtn>> regionBtnList;
};
