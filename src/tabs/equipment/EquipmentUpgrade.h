#pragma once

#include <memory>
#include <vector>

#include "data/records/UpgradeItemData.h"
#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class EquipmentItem;
class UEListContainer;

// Feeds items and essences to an item, which gains levels by it. Essences and identical fresh
// items stand together as one material.
class EquipmentUpgrade : public TabContent {
 public:
  using Items = std::vector<std::shared_ptr<EquipmentData>>;
  struct Material : UpgradeItemData {
    using UpgradeItemData::UpgradeItemData;
    Items items;     // which ones, for all but essences
    int chosen = 0;  // of `count`
  };

  void Show(const std::shared_ptr<EquipmentData>& item, const Items& items);
  void Refresh() override;
  void OnClickClose() override;
  void OnClickLvUpItem();
  void OnClickAutoFill();
  void OnClickClearAll();
  void Choose(size_t index, int by);
  void Awake() override;

  static std::vector<Material> Stack(const std::shared_ptr<EquipmentData>& item,
                                     const Items& items);
  static int64_t PriceOf(int grade, int64_t exp);

  Ref<EquipmentItem> currentUpgradeItem;
  Ref<Text> abilityText, nextAbilityText, curUpgradeLv, nextUpgradeLv, priceText;
  Ref<Slider> curGage, upGage;  // within the present level, and within the one that is reached
  std::vector<Ref<EquipmentItem>> targetItems;  // what is chosen; pressed, one goes back
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<GameObject> autoFillGuideObj, lvUpGuideObj, emptyTextObj, lvUpBtn, lvUpDimmedBtn;
  Ref<EffectView> itemUpgradeFx;

 private:
  void UpdateData();
  void Feed();
  bool HasPlaceFor(const Material& material) const;

  std::shared_ptr<EquipmentData> data;
  std::vector<Material> list;
  std::vector<size_t> left, chosen;  // of the list
  BigInteger attr;
  int64_t price = 0;
  int addExp = 0, targetLv = 0;
  bool canUpgrade = false;
};
