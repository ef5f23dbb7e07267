/*
 * Offers the top options that fit one kind of equipment, and hands the chosen ids to a callback.
 * ShowPop fills all dropdowns with the same texts and keeps candidateOptions in the same order, so
 * a dropdown's value is also an index into the ids. OnSelectOption keeps two dropdowns from
 * holding the same option, and either way of closing reports once.
 */
#include "dialogs/growth/RefineSelectPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/text/StatText.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "notices/ToastPop.h"

namespace {

constexpr int kTopGrade = 6;

bool Fits(const EquipAdditionalMetaData& row, EquipmentType type) {
  // The columns must stand in the order of the EquipmentType values from WEAPON on, as the type
  // less WEAPON is the index. A type outside those seven would read past the array.
  const int columns[] = {row.w, row.sw, row.h, row.b, row.g, row.s, row.a};
  return columns[ToInt(type) - ToInt(EquipmentType::WEAPON)] == 1;
}

}  // namespace

RefineSelectPop* RefineSelectPop::ShowPop(EquipmentType equipmentType, OnClosed callback) {
  auto* pop = GetInstantiateComponent<RefineSelectPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->closecallback = std::move(callback);
  std::vector<const EquipAdditionalMetaData*> rows;
  for (const auto& row : SpecDataManager::Instance()->EquipAdditionals())
    if (row.grade >= kTopGrade && Fits(row, equipmentType)) rows.push_back(&row);
  // Higher grades come first, and rows of one grade keep the order of the table.
  std::stable_sort(rows.begin(), rows.end(),
                   [](const auto* a, const auto* b) { return a->grade > b->grade; });
  std::vector<std::string> texts{LanguageManager::GetText(LanguageID::COMMON_NO_SELECT)};
  // Entry 0 stands for no choice in both lists. With it in place, value 2 of a dropdown means the
  // second row, in the texts and in the ids.
  pop->candidateOptions = {-1};
  for (const auto* row : rows) {
    texts.push_back(StringUtil::EquipmentAdditionOptionToText(*row));
    pop->candidateOptions.push_back(row->id);
  }
  for (size_t i = 0; i < pop->dropDownOptions.size(); ++i) {
    pop->dropDownOptions[i]->options = texts;
    pop->dropDownOptions[i]->object->SetActive(i < 2 || equipmentType == EquipmentType::ACC);
  }
  return pop;
}

void RefineSelectPop::OnSelectOption(int slot, int selected) {
  // No choice may stand in several dropdowns at once, so it isn't compared.
  if (selected == 0) return;
  for (size_t i = 0; i < dropDownOptions.size(); ++i) {
    if (static_cast<int>(i) == slot || dropDownOptions[i]->value != selected) continue;
    dropDownOptions[static_cast<size_t>(slot)]->value = 0;
    return ToastPop::ShowPop(LanguageID::MSG_DESC_ARLEADY_ADDOP);
  }
}

void RefineSelectPop::OnClickStart() {
  PlayClick();
  std::vector<int> goals;
  for (const auto& dropdown : dropDownOptions)
    if (dropdown->value > 0)
      goals.push_back(candidateOptions[static_cast<size_t>(dropdown->value)]);
  Hide();
  // The callback is taken out before it is called, so it can't run a second time. The goals may be
  // empty here although the first argument is true.
  if (auto closed = std::exchange(closecallback, {})) closed(true, goals);
}

void RefineSelectPop::OnClickClose() {
  UEPopup::OnClickClose();
  if (auto closed = std::exchange(closecallback, {})) closed(false, {});
}

UI_CLASS(RefineSelectPop, UEPopup) {
  BIND_FIELDS(dropDownOptions)
  BIND_HANDLERS(OnSelectOption, OnClickStart)
}
