#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class ScrollRect;
class Text;
}  // namespace engine
class EquipmentItem;
class UEListContainer;
struct EquipExpMetaData;
struct EquipmentData;

// Enhances an item at the price of another one of the same kind. Each failure makes the next try
// likelier.
class EquipmentEnhance : public TabContent {
 public:
  using Items = std::vector<std::shared_ptr<EquipmentData>>;

  void Show(const std::shared_ptr<EquipmentData>& item, Items materials);
  void Refresh() override;
  void OnClickClose() override;
  void OnClickEnhance();
  static float ChanceOf(const EquipmentData& item);  // of the next step; 0: there is none

  Ref<EquipmentItem> currentEnhanceItem, EnhanceTargetItem;
  Ref<Text> abilityText, nextAbilityText, curEnhanceLv, nextEnhanceLv, priceText, oddText,
      addPercentText;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<GameObject> enhanceBtn, enhanceDimmedBtn, emptyTextObj;
  Ref<EffectView> successFx, failFx;

 protected:
  void OnHide() override;

 private:
  void SetEnhanceTargetItem(const std::shared_ptr<EquipmentData>& item);
  void UpdateData();
  Routine StartEnhance(bool isSuccess);

  std::shared_ptr<EquipmentData> data, material;
  Items list;
  BigInteger attr;
  int64_t price = 0;
  RoutineHandle running;
};
