#pragma once

#include <memory>
#include <vector>

#include "data/records/DataType.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
class Toggle;
}  // namespace engine
class CollectionSkillUI;
class EquipmentCollectItem;
class HeroUI;
class UETabButton;
struct CollectionData;
struct RewardData;

// The book of equipment sets, a page each. Each full row of pieces makes a set's gifts grow, and is
// worth a random piece of the next set.
class CollectionPop : public UEPopup {
 public:
  static CollectionPop* ShowPop() { return ShowPop(0); }
  static CollectionPop* ShowPop(int setId);  // on that set's page

  void OnClickCollection(int page);
  void OnClickLeft() { OnClickCollection(index - 1); }
  void OnCLickRight() { OnClickCollection(index + 1); }
  void OnClickTab(int tab);
  void OnClickMerge();
  void OnClickCollectionReward();  // the pieces of all sets
  void OnToggleAutoCollect(bool isOn);
  void OnToggleItem(int piece, bool isOn);

  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteShow() override;
  void OnCompleteHide() override;

  Ref<ScrollRect> pagesScroll;
  Prefab pagePrefab;
  Ref<GameObject> leftBtn, rightBtn, dimmedImg, redDotEffect, redDotMerge, effectContentObj,
      mergeContentObj, topObj, blindObj, getBtnObj, allMergeBtnObj;
  Ref<Text> nameText, descText, statTitleText, statText, autoCollectionDesc, bonusTitleText,
      bonusBtnText;
  std::vector<Ref<EquipmentCollectItem>> items;
  std::vector<Ref<Toggle>> checks;  // by piece
  Ref<Toggle> autoCollectAllow;
  std::vector<Ref<UETabButton>> tabBtns;  // its effect, its pieces for the next set
  Ref<HeroUI> heroUI;                     // in the whole set
  Ref<CollectionSkillUI> skillUI;
  std::vector<Ref<Image>> iconImages;
  Ref<Image> frameIcon;  // behind them

 private:
  void Init();
  void UpdateBonusAlarm();
  void UpdateTab();
  void UpdateChecks();
  const std::shared_ptr<CollectionData>& Page() const;
  void Merge(bool allSets);
  Routine ShowMerge();
  void ShowGifts();

  int index = 0, curTab = 0;
  bool needSave = false;
  std::vector<std::shared_ptr<RewardData>> gifts;  // merged, and not yet told
};

// A page's button, with how many pieces wait there.
class CollectionPageButton : public Component {
 public:
  Ref<Image> iconImage;
  Ref<Text> bonusAlarmText;
  Ref<GameObject> bonusAlarmObj;
};
