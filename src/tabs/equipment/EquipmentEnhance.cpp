/*
 * Spends stones and a second item on a try to raise an item by one step. Show takes the item and
 * the possible materials, a click on a cell goes through SetEnhanceTargetItem, and OnClickEnhance
 * rolls, charges and saves before StartEnhance plays the result. UpdateData redraws the panel from
 * data, material and list. It also sets the price that OnClickEnhance charges, so it has to run
 * after a change of the item or its step.
 */
#include "tabs/equipment/EquipmentEnhance.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/EnhanceResultPop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/Shake.h"
#include "foundation/ui/UEListContainer.h"
#include "ingame/InGameManager.h"
#include "integrations/PhotonChatManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "rules/store/ItemOffers.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/EquipmentText.h"

namespace {

// UpdateData writes the same bonus as 3 percent per failure with a number of its own, so the two
// must change together.
constexpr float kChancePerFailure = 0.03f;

// The row of the next step, or null at the last.
const EquipExpMetaData* NextStep(const EquipmentData& item) {
  for (const auto& row : SpecDataManager::Instance()->EquipExps())
    if (row.id == item.e + 1) return &row;
  return nullptr;
}

}  // namespace

// With odds of 0.5 and 4 failures the chance is 0.5 + 4 * 0.03 = 0.62. The sum stops at 1.
float EquipmentEnhance::ChanceOf(const EquipmentData& item) {
  const auto* row = NextStep(item);
  return row ? std::min(1.0f, row->odds + static_cast<float>(item.ef) * kChancePerFailure) : 0;
}

void EquipmentEnhance::Show(const std::shared_ptr<EquipmentData>& item, Items materials) {
  attr = StatCalculator::GetAttr();
  data = item;
  material = nullptr;
  list = std::move(materials);
  currentEnhanceItem->object->SetLocalScale(glm::vec3(1));  // it may have been left shaking
  ShowHide(true);
  // The callback reads list and material through this at each call and not from copies, as both
  // change while the panel is open.
  listContainer->InitListData(
      itemPrefab, static_cast<int>(list.size()), 6, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        auto* shown = static_cast<EquipmentItem*>(cell);
        const auto& other = list[static_cast<size_t>(index)];
        shown->SetData(other);
        shown->SetSelected(other == material);
        shown->SetOnSelect([this](const auto& chosen) { SetEnhanceTargetItem(chosen); });
      });
  UpdateData();
}

// The list behind may still show what was used up.
void EquipmentEnhance::OnHide() { GameManager::RefreshUI(); }

// Before the first Show there is no item for UpdateData to read, so a hidden panel is left alone.
void EquipmentEnhance::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void EquipmentEnhance::UpdateData() {
  const auto* step = NextStep(*data);
  const int grade = data->metaData->grade;
  // A cost of 10 gives 30 at grade 3 but 80 at grade 4, where the price also doubles. The cast
  // comes first so that the product is worked out in 64 bits. At the last step the price is 0.
  price = step ? int64_t{step->cost} * grade * (grade > 3 ? 2 : 1) : 0;
  currentEnhanceItem->SetData(data);
  EnhanceTargetItem->SetData(material);
  enhanceBtn->SetActive(step && material);
  enhanceDimmedBtn->SetActive(!step || !material);
  emptyTextObj->SetActive(list.empty());
  curEnhanceLv->text = "+" + std::to_string(data->e);
  nextEnhanceLv->text = step ? "+" + std::to_string(data->e + 1) : "";
  LanguageManager::SetText(abilityText.get(), EquipmentAbilities(*data));
  LanguageManager::SetText(nextAbilityText.get(),
                           step ? EquipmentAbilities(*data, 0, 1)
                                : LanguageManager::GetText(LanguageID::COMMON_MAX_LEVEL));
  priceText->text = StringUtil::Grouped(price);
  // These are the odds of the step alone, 0.5 as 50 percent; the bonus for failures goes into
  // addPercentText.
  oddText->text = step ? StringUtil::Percent(std::min(100.0f, 100 * step->odds), "0.#") : "-";
  addPercentText->text = data->ef ? "+" + StringUtil::Percent(data->ef * 3) : "";
  listContainer->Update(static_cast<int>(list.size()));
}

// A refused item leaves the earlier choice in place.
void EquipmentEnhance::SetEnhanceTargetItem(const std::shared_ptr<EquipmentData>& item) {
  if (item->l) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_LOCKED);
  if (Data().IsEquipped(item->eId)) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_EQUIP);
  material = item;
  UpdateData();
}

void EquipmentEnhance::OnClickEnhance() {
  PlayClick();
  // The try before has already changed the item while its animation still runs, so a further click
  // does nothing until that routine is done or stopped.
  if (running && !running->done && !running->stopped) return;
  if (!NextStep(*data)) return ToastPop::ShowPop(LanguageID::MSG_MAX_LEVEL);
  if (!material)
    return ToastPop::ShowPop(Data().Stone() < price ? LanguageID::MSG_HAVE_NO_REBIRTH_STONE
                                                    : LanguageID::MSG_SELECT_EQUIP_MATERIALS);
  if (Data().Stone() < price) return ToastPop::ShowPop(LanguageID::MSG_NO_STONE);
  const bool isSuccess = Quarnel::Utils::CheckProbability(ChanceOf(*data));
  // The material leaves the choice and the list before it is removed from the data. If the removal
  // fails, no stones are charged and the item keeps its step and its failures.
  const auto used = std::exchange(material, nullptr);
  std::erase(list, used);
  if (!Data().RemoveEquipment(used)) return UpdateData();
  // Success clears the failures, so the bonus starts from nothing at the next step. The roll above
  // still used the old count.
  data->ef = isSuccess ? 0 : data->ef + 1;
  if (isSuccess) ++data->e;
  Data().UseStone(price, CurrencyLocation::EQUIP_ENHANCE);
  QuestManager::ReportQuest(QuestID::ENHANCE_EQUIPMENT, 1, false, true);
  // Saved before the animation starts, so the result stands even if the routine is stopped
  // halfway.
  Data().SaveData(DataType::User | DataType::Equipment | DataType::Quest);
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance(); game && isSuccess) game->UpdateHeroData();
  running = StartRoutine(StartEnhance(isSuccess));
}

// A breath of suspense before the result.
Routine EquipmentEnhance::StartEnhance(bool isSuccess) {
  PlaySound(SoundFX::sfx_item_upgrade_advanced);
  co_await Shake(currentEnhanceItem->object, 0.9f, 0.12f);
  (isSuccess ? successFx : failFx)->Play();
  EnhanceResultPop::ShowPop(data, isSuccess);
  if (isSuccess) {
    GameManager::CheckAttr(attr);
    auto* chat = PhotonChatManager::Instance();
    if (chat && data->metaData->grade > 3) chat->SendSystemMessage(data);
    if (data->metaData->grade > 3 && OfferItemPackage(*data, ItemOffer::Enhanced))
      Data().SaveData(DataType::Time);
  }
  GameManager::RefreshUI();
  UpdateData();
}

// The base version only calls closeDelegate, which panels don't have, so this one hides itself.
void EquipmentEnhance::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

UI_CLASS(EquipmentEnhance, TabContent) {
  BIND_FIELDS(currentEnhanceItem, EnhanceTargetItem, abilityText, nextAbilityText, curEnhanceLv,
              nextEnhanceLv, priceText, oddText, addPercentText, listScrollRect, listContainer,
              itemPrefab, enhanceBtn, enhanceDimmedBtn, emptyTextObj, successFx, failFx)
  BIND_HANDLERS(OnClickEnhance)
}
