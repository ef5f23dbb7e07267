/*
 * Holds the place whose equipment is listed and the piece chosen from it, with a handler for each
 * action on that piece. InvenTabContent opens the panel through Show and then reads IsShowing,
 * SlotType and SelectedData to decide whether its rows of numbers compare two items. So the
 * selection kept here also steers what the tab around it displays.
 */
#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class EquipmentEnhance;
class EquipmentItem;
class EquipmentTampering;
class EquipmentUpgrade;
class UEListContainer;
class UETabButton;
struct EquipmentData;

// All items that fit one of the hero's places, and what can be done with the chosen one.
class InvenEquipmentInfo : public TabContent {
 public:
  // The item may be null: the tab passes what is worn at the slot, and an empty place has nothing
  // to pass.
  void Show(InvenSlotType slot, const std::shared_ptr<EquipmentData>& item);
  void Refresh() override;
  void OnHide() override;
  void SetSelectedItem(const std::shared_ptr<EquipmentData>& item);
  bool IsShowing() const { return object->ActiveSelf(); }
  InvenSlotType SlotType() const { return slotType; }
  // A reference to the member itself, so it follows the next selection; copy the pointer to hold
  // on to one item. Test it for null before use.
  const std::shared_ptr<EquipmentData>& SelectedData() const { return selectedData; }

  void OnClickClose() override;
  void OnClickEquip();
  void OnClickUnEquip();
  void OnClickEnhance();
  void OnClickUpgradeItem();
  void OnClickTampering();
  void OnClickInfo();
  void OnClickLock();
  void OnClickExtraction();
  void OnClickCollection();
  void OnClickSelectPreset(int id);

  Ref<EquipmentEnhance> equipmentEnhance;
  Ref<EquipmentUpgrade> equipmentUpgrade;
  Ref<EquipmentTampering> equipmentTampering;
  Ref<EquipmentItem> selectedItem;
  Ref<Text> lockText, nameText, descText, abilityText, optionText;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<GameObject> lockedObj, unLockedObj, lockBtn, equipBtn, unEquipBtn, levelBtn, levelDimmedBtn,
      enhanceBtn, enhanceDimmedBtn, tamperingBtnObj, levelUpGuideObj, tamperingGuideObj, presetObj,
      requireTextObj, collectionBtnObj, extractionBtnObj, extractionDimmedBtnObj;
  std::vector<Ref<UETabButton>> presetBtns;

 private:
  using Items = std::vector<std::shared_ptr<EquipmentData>>;
  void UpdateData();
  void Wear(int eId);
  void OpenCollectionEntryPop();
  Items LevelMaterials() const;
  Items EnhanceMaterials() const;
  bool HasTwin() const;

  // Weapon is just a start value. The tab reads the slot only while the panel is showing.
  InvenSlotType slotType = InvenSlotType::Weapon;
  std::shared_ptr<EquipmentData> selectedData;
  Items equipments;
  BigInteger attr;
  bool needSave = false;  // another preset of options was chosen
};
