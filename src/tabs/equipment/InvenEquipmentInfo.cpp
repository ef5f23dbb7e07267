/*
 * Lists the items that fit one slot and shows the selected one with what can be done to it. Show
 * sets slot and selection; UpdateData then filters and sorts the store into equipments and sets
 * texts and buttons from the selection, which may be null. Actions change the shared record or the
 * worn slot and then refresh the screen. The panels for levelling, enhancing and rerolling get
 * their item from here, the first two with materials picked out of equipments, so UpdateData must
 * have run before.
 */
#include "tabs/equipment/InvenEquipmentInfo.h"

#include <algorithm>

#include "battle/hero/Hero.h"
#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/InfoPop.h"
#include "dialogs/collection/CollectionEntryPop.h"
#include "dialogs/growth/ExtractPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentEnhance.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/EquipmentTampering.h"
#include "tabs/equipment/EquipmentText.h"
#include "tabs/equipment/EquipmentUpgrade.h"
#include "tabs/equipment/InvenTabContent.h"

namespace {

constexpr int kLock = 9426, kLocked = 9427;  // texts

// Level 10 and grade 2 are the least that will do; no item at all gives false.
bool CanExtract(const EquipmentData* item) {
  return item && item->lv > 9 && item->metaData->grade > 1;
}

}  // namespace

void InvenEquipmentInfo::Show(InvenSlotType slot, const std::shared_ptr<EquipmentData>& item) {
  attr = StatCalculator::GetAttr();
  slotType = slot;
  selectedData = item;
  needSave = false;
  ShowHide(true);
  equipments.clear();
  // Comes before the list is set up, as the list takes its length from equipments.
  UpdateData();
  listContainer->InitListData(
      itemPrefab, static_cast<int>(equipments.size()), 6, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        auto* shown = static_cast<EquipmentItem*>(cell);
        const auto& data = equipments[static_cast<size_t>(index)];
        shown->SetData(data);
        shown->ShowWhetherNew();
        // Pointers are compared, so of several copies with the same id just the selected one is
        // marked.
        shown->SetSelected(data == selectedData);
        shown->SetOnSelect([this](const auto& chosen) { SetSelectedItem(chosen); });
      });
}

void InvenEquipmentInfo::OnHide() {
  // The flag is cleared in the same step, so one change isn't saved again at the next hiding.
  if (std::exchange(needSave, false)) Data().SaveData(DataType::Equipment);
  GameManager::RefreshUI();
}

void InvenEquipmentInfo::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

InvenEquipmentInfo::Items InvenEquipmentInfo::LevelMaterials() const {
  // Grade 4 and above, worn items and the selected one itself are kept from being fed. Locked
  // items stay in the list; EquipmentUpgrade refuses them when they are chosen.
  Items items;
  std::copy_if(
      equipments.begin(), equipments.end(), std::back_inserter(items), [this](const auto& item) {
        return item != selectedData && item->metaData->grade < 4 && !Data().IsEquipped(item->eId);
      });
  return items;
}

bool InvenEquipmentInfo::HasTwin() const {
  // Another item with the same id is enough here, whatever its enhancement; EnhanceMaterials is
  // stricter.
  return selectedData && std::ranges::any_of(equipments, [this](const auto& item) {
           return item != selectedData && item->id == selectedData->id;
         });
}

InvenEquipmentInfo::Items InvenEquipmentInfo::EnhanceMaterials() const {
  Items items;
  if (!selectedData) return items;
  // Copies enhanced further than the selected item aren't offered: if it stands at 3, copies from
  // 0 to 3 are taken and one at 4 is left out.
  std::copy_if(
      equipments.begin(), equipments.end(), std::back_inserter(items), [this](const auto& item) {
        return item != selectedData && item->id == selectedData->id && item->e <= selectedData->e;
      });
  return items;
}

void InvenEquipmentInfo::UpdateData() {
  const auto type = DataManager::GetEquipmentType(ToInt(slotType));
  // An item worn in one accessory slot is left out of the other's list, so that it can't be picked
  // for both. 0 stands for nothing worn, as in Wear, and filters nothing out.
  const int elsewhere = slotType == InvenSlotType::Acc1   ? WornAt(InvenSlotType::Acc2)
                        : slotType == InvenSlotType::Acc2 ? WornAt(InvenSlotType::Acc1)
                                                          : 0;
  equipments.clear();
  for (const auto& item : Data().equipments)
    if (item->metaData->type == type && (elsewhere == 0 || item->eId != elsewhere))
      equipments.push_back(item);
  // Highest grade first, then highest level: grade 4 at level 1 comes before grade 3 at level 20.
  // Equal ones keep the order of the store, so they don't change places on a refresh. Auto-fill in
  // EquipmentUpgrade counts on the weakest being last.
  std::stable_sort(equipments.begin(), equipments.end(), [](const auto& a, const auto& b) {
    return std::pair(a->metaData->grade, a->lv) > std::pair(b->metaData->grade, b->lv);
  });
  // It may have been eaten, sold or collected.
  if (selectedData &&
      std::find(equipments.begin(), equipments.end(), selectedData) == equipments.end())
    selectedData = nullptr;

  const EquipmentData* item = selectedData.get();
  selectedItem->SetData(selectedData);
  LanguageManager::SetText(nameText.get(), item ? item->metaData->GetName() : std::string());
  LanguageManager::SetText(descText.get(), item ? item->metaData->GetDesc() : std::string());
  LanguageManager::SetText(abilityText.get(), item ? EquipmentAbilities(*item) : std::string());
  LanguageManager::SetText(optionText.get(), item ? EquipmentOptions(*item) : std::string());

  const bool isWorn = item && Data().IsEquipped(item->eId);
  equipBtn->SetActive(item && !isWorn);
  unEquipBtn->SetActive(isWorn);
  lockBtn->SetActive(item != nullptr);
  lockedObj->SetActive(item && item->l);
  unLockedObj->SetActive(item && !item->l);
  LanguageManager::SetText(lockText.get(),
                           LanguageManager::GetText(item && item->l ? kLocked : kLock));
  // Levelling needs an item below the limit and something to feed it: an essence of its type or at
  // least one fitting item. OnClickUpgradeItem goes by the button that is set from this.
  const bool canLevel =
      item && item->lv < NumberConst::MAX_EQUIP_LV &&
      (Data().HasExtraction(type) || Data().HasExtractionSmall(type) || !LevelMaterials().empty());
  levelBtn->SetActive(canLevel);
  levelDimmedBtn->SetActive(!canLevel);
  const bool canEnhance = HasTwin();
  enhanceBtn->SetActive(canEnhance);
  enhanceDimmedBtn->SetActive(!canEnhance);

  const auto* missions = MissionManager::Instance();
  const auto hint = missions ? missions->CurGuideMission : GuideMissionType::NONE;
  levelUpGuideObj->SetActive(AsksToLevelEquipment());
  const bool canReroll = MissionManager::CanUseContents(GuideMissionType::TAMPERING_EQUIP);
  tamperingBtnObj->SetActive(canReroll);
  tamperingGuideObj->SetActive(hint == GuideMissionType::TAMPERING_EQUIP);
  presetObj->SetActive(item);
  // Goes by the text set further up, so it has to come after it.
  requireTextObj->SetActive(item && optionText->text.empty());
  extractionBtnObj->SetActive(CanExtract(item));
  extractionDimmedBtnObj->SetActive(!CanExtract(item));
  collectionBtnObj->SetActive(item && item->metaData->grade > 3 &&
                              MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION));
  for (auto& button : presetBtns) button->SetSelected(item && button->Index() == item->presetId);
}

void InvenEquipmentInfo::Refresh() {
  if (!IsShowing()) return;
  // Goes first, since the list needs the new number of items. The upgrade and reroll panels skip
  // their own update while they are hidden.
  UpdateData();
  listContainer->Update(static_cast<int>(equipments.size()));
  equipmentUpgrade->Refresh();
  equipmentEnhance->Refresh();
  equipmentTampering->Refresh();
}

void InvenEquipmentInfo::SetSelectedItem(const std::shared_ptr<EquipmentData>& item) {
  // Null is allowed and clears the selection, as happens after the collection popup.
  selectedData = item;
  if (item) item->isNew = false;
  GameManager::RefreshUI();
}

void InvenEquipmentInfo::Wear(int eId) {
  PlayClick();
  if (!selectedData) return;
  // WornAt gives a reference, so this assignment is what puts the item on, and 0 empties the slot.
  // Stats and hero are refreshed after it in order to take in the change.
  WornAt(slotType) = eId;
  Data().SaveData(DataType::Hero);
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    if (game->hero) game->hero->RefreshParts();
  }
  GameManager::CheckAttr(attr);
  GameManager::RefreshUI();
}
// Without a selection Wear returns before it uses the 0, so this can't empty the slot.
void InvenEquipmentInfo::OnClickEquip() { Wear(selectedData ? selectedData->eId : 0); }
void InvenEquipmentInfo::OnClickUnEquip() { Wear(0); }

void InvenEquipmentInfo::OnClickInfo() {
  PlayClick();
  constexpr int kEquipment = 10027;  // the page about it
  InfoPop::ShowPop(kEquipment);
}

void InvenEquipmentInfo::OnClickLock() {
  PlayClick();
  if (!selectedData) return;
  selectedData->l = !selectedData->l;
  // Saved at once, unlike the choice of a preset, which waits for OnHide.
  Data().SaveData(DataType::Equipment);
  Refresh();
}

void InvenEquipmentInfo::OnClickExtraction() {
  PlayClick();
  if (!selectedData) return;
  // The lock is tested before the level, so a locked item below level 10 gets the message about
  // the lock.
  if (selectedData->l) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_LOCKED);
  if (!CanExtract(selectedData.get()))
    return ToastPop::ShowPop(LanguageID::MSG_EXTRACT_LEVEL10_LIMIT);
  ExtractPop::ShowPop(selectedData);
}

void InvenEquipmentInfo::OnClickCollection() {
  PlayClick();
  if (!selectedData) return;
  if (selectedData->l) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_LOCKED);
  if (Data().IsEquipped(selectedData->eId))
    return ToastPop::ShowPop(LanguageID::MSG_COLLECTION_NO_MOUNTING);
  // Without experience there is nothing to lose, so the question is left out.
  if (selectedData->exp == 0) return OpenCollectionEntryPop();
  // Its levels would be lost.
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_ASK_EXTRACT_COLLECTION),
                      LanguageManager::GetText(LanguageID::COMMON_CONFIRM),
                      Guard(this, [this] { OpenCollectionEntryPop(); }));
}

void InvenEquipmentInfo::OpenCollectionEntryPop() {
  // Tested again, because the selection may have gone while the question was open.
  if (!selectedData) return;
  // The item may be gone afterwards, so the selection is dropped whatever the popup reports.
  CollectionEntryPop::ShowPop(selectedData,
                              Guard(this, [this](bool) { SetSelectedItem(nullptr); }));
}

void InvenEquipmentInfo::OnClickSelectPreset(int id) {
  PlayClick();
  if (!selectedData || selectedData->presetId == id) return;
  selectedData->presetId = id;
  // The stats follow at once, as each preset has its own options, but saving waits for OnHide, so
  // trying several presets costs one save.
  needSave = true;
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

void InvenEquipmentInfo::OnClickEnhance() {
  PlayClick();
  // HasTwin is false without a selection, so selectedData is set once this is passed.
  if (!HasTwin()) return ToastPop::ShowPop(LanguageID::MSG_NO_SAME_EQUIP);
  equipmentEnhance->Show(selectedData, EnhanceMaterials());
}

void InvenEquipmentInfo::OnClickUpgradeItem() {
  PlayClick();
  // The button was set by the last UpdateData and is active just for an item that can be levelled,
  // so there is a selection here. Otherwise the message tells the level limit from a lack of
  // materials.
  if (levelBtn->ActiveSelf())
    equipmentUpgrade->Show(selectedData, LevelMaterials());
  else
    ToastPop::ShowPop(selectedData && selectedData->lv >= NumberConst::MAX_EQUIP_LV
                          ? LanguageID::MSG_MAX_LEVEL
                          : LanguageID::MSG_NO_SAME_EQUIP_TYPE);
}

void InvenEquipmentInfo::OnClickTampering() {
  PlayClick();
  // The panel gets this very record, not a copy, so newly drawn options appear here as well after
  // a refresh.
  if (selectedData) equipmentTampering->Show(selectedData);
}

UI_CLASS(InvenEquipmentInfo, TabContent) {
  BIND_FIELDS(equipmentEnhance, equipmentUpgrade, equipmentTampering, selectedItem, lockText,
              nameText, descText, abilityText, optionText, listScrollRect, listContainer,
              itemPrefab, lockedObj, unLockedObj, lockBtn, equipBtn, unEquipBtn, levelBtn,
              levelDimmedBtn, enhanceBtn, enhanceDimmedBtn, tamperingBtnObj, levelUpGuideObj,
              tamperingGuideObj, presetObj, requireTextObj, collectionBtnObj, extractionBtnObj,
              extractionDimmedBtnObj, presetBtns)
  BIND_HANDLERS(OnClickClose, OnClickEquip, OnClickUnEquip, OnClickEnhance, OnClickUpgradeItem,
                OnClickTampering, OnClickInfo, OnClickLock, OnClickExtraction, OnClickCollection,
                OnClickSelectPreset)
}
