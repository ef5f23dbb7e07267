/*
 * Sells spare equipment of grades 1 to 3 in one go, and registers outgrown legends from the same
 * window. UpdateData rebuilds the list of pieces and their total price from the player's equipment
 * and the toggles. It runs again after each change, and SellItem pays exactly what it worked out.
 */
#include "dialogs/growth/EquipSellPop.h"

#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// Multiplied by the grade, so a piece brings 5000, 10000 or 15000.
constexpr int64_t kCoinPerGrade = 5000;
constexpr float kHeight = 740, kLegendHeight = 110;
constexpr int kOutgrown = 9381;  // a text

}  // namespace

EquipSellPop* EquipSellPop::ShowPop() {
  if (instance) return instance.get();
  auto* pop = GetInstantiateComponent<EquipSellPop>();
  if (!pop) return nullptr;
  instance = pop;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // All grades start switched on, before UpdateData reads the toggles.
  for (auto& toggle : pop->gradeToggles) toggle->isOn = true;
  pop->UpdateData();
  return pop;
}

void EquipSellPop::OnToggleGrade(int, bool) {
  PlayClick();
  UpdateData();
}

void EquipSellPop::UpdateData() {
  equipmentDatas.clear();
  coin = 0;
  for (const auto& item : Data().equipments) {
    const int grade = item->metaData->grade;
    // The range is checked first because the grade picks the toggle: grade 1 uses toggle 0, and
    // grade 4 would run past the three.
    if (grade < 1 || grade > 3 || !gradeToggles[static_cast<size_t>(grade - 1)]->isOn) continue;
    // Pieces with experience and pieces in use are not spare.
    if (item->exp != 0 || item->l || Data().IsEquipped(item->eId)) continue;
    equipmentDatas.push_back(item);
    coin += kCoinPerGrade * grade;
  }
  coinText->text = StringUtil::BigIntToShortString(coin);
  countText->text = "x" + std::to_string(equipmentDatas.size());
  const size_t legends = Data().OutgrownLegends().size();
  legendObj->SetActive(legends > 0 &&
                       MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION));
  // Without the legend row the body shrinks from 740 to 630.
  popBody->sizeDelta.y = legendObj->ActiveSelf() ? kHeight : kHeight - kLegendHeight;
  LanguageManager::SetText(legendText.get(),
                           StringUtil::Format(LanguageManager::GetText(kOutgrown), legends));
}

void EquipSellPop::OnClickRegister() {
  PlaySound(SoundFX::sfx_collection_registered);
  Data().Register(Data().OutgrownLegends());
  GameManager::RefreshUI();
  UpdateData();
}

void EquipSellPop::SellItem() {
  PlayClick();
  if (!showing) return;
  UpdateData();  // some may have gone meanwhile
  if (!equipmentDatas.empty()) {
    // The loop runs over this pop's own list, so removing pieces from the player's equipment
    // doesn't disturb it.
    for (const auto& item : equipmentDatas) Data().RemoveEquipment(item);
    Data().AddCoin(coin, CurrencyLocation::SELL_EQUIP, true);
    Data().SaveData(DataType::User | DataType::Equipment);
    GameManager::RefreshUI();
    RewardsPop::ShowPop({std::make_shared<RewardData>(RewardType::COIN, 0, coin)}, nullptr);
  }
  Hide();
}

UI_CLASS(EquipSellPop, UEPopup) {
  BIND_FIELDS(gradeToggles, coinText, countText, legendText, legendObj)
  BIND_HANDLERS(OnToggleGrade, SellItem, OnClickRegister)
}
