#pragma once

#include <memory>
#include <vector>

#include "data/records/DataType.h"
#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Image;
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class UETabButton;
struct MasteryData;

// A mastery of the tree.
class MasteryItem : public Component {
 public:
  using Row = std::vector<Ref<MasteryItem>>;

  void SetData(const std::shared_ptr<MasteryData>& mastery, const Row& required);
  void Refresh();
  void SetSelected(bool isSelected);
  void OnClickMasteryItem() { onSelect(); }
  bool CanMastery() const;                     // those before it have come far enough
  std::string GetRequiredMasteryText() const;  // those that haven't
  const std::shared_ptr<MasteryData>& Data() const { return data; }

  Event<> onSelect;
  Ref<Image> iconImage;
  Ref<Text> levelText;
  Ref<Slider> nextSlider;  // until it opens those after it
  Ref<GameObject> lockedObj, maxObj, selectedObj;
  Ref<EffectView> levelUpFx;

 private:
  std::shared_ptr<MasteryData> data;
  Row required;
};

// Five trees of masteries. Levels gained give the points, five presets hold them.
class MasteryPop : public UEPopup {
 public:
  static MasteryPop* Instance() { return instance.get(); }
  static MasteryPop* ShowPop();

  void OnClickTab(int tab);
  void OnClickTabPreset(int preset);  // from 0
  void OnClickMasteryUpgrade();
  void OnClickMasteryPointAll();
  void OnClickResetMastery();

  std::vector<Ref<UETabButton>> tabBtns, presetButtons;
  std::vector<Ref<Text>> investPoints;  // by tab
  Ref<ScrollRect> treeScroll;
  Prefab rowPrefab, itemPrefab;
  Ref<Image> selectedIcon, treeGround;
  Ref<Text> titleNameText, descText, nextText, pointText, resetPriceText, allPriceText, resetText;
  Ref<GameObject> upgradeBtn, upgradeDimmedBtn, allBtn, guideObj, resetJewelObj;

 private:
  void BuildTree();
  void UpdateMastery();
  void Select(MasteryItem* item);
  std::vector<std::shared_ptr<MasteryData>> Tree(int tab) const;
  int MissingPoints() const;  // until every step is reached
  void Reset(bool isFree);
  void RaiseAll();
  void UsePreset(int preset);
  void Apply(DataType changed);

  int curTab = 0;
  std::vector<Ref<MasteryItem>> items;
  Ref<MasteryItem> selectedItem;
  BigInteger attr;
  static inline Ref<MasteryPop> instance;
};
