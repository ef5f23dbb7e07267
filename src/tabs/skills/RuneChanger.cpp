/*
 * Trades rune pieces for a randomly drawn unique rune. Show lists the runes of that grade, and
 * OnClickChange draws, pays, adds and saves before PickRune plays the pictures, so the result is
 * settled when they start. isRunPick blocks a second draw meanwhile, and viewIdx is shared with
 * OnClickSkip, which jumps to the end.
 */
#include "tabs/skills/RuneChanger.h"

#include "data/ImageManager.h"
#include "data/records/RewardData.h"
#include "data/records/RuneData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/TooltipPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/skills/RuneItem.h"

using Quarnel::Utils::RandomPick;

namespace {

constexpr int kUnique = 2;  // the grade

}  // namespace

void RuneChanger::Show() {
  uniqueRuneList.clear();
  for (const auto& rune : Data().runes)
    if (rune->metaData->grade == kUnique) uniqueRuneList.push_back(rune);
  // Cells are kept between openings and only made where too few exist: four runes with three cells
  // add one.
  while (uniqueRuneItemList.size() < uniqueRuneList.size()) {
    auto* cell = itemPrefab.Instantiate<RuneItem>(cellsObj.get());
    cell->SetOnSelect([cell](const auto& rune) {
      TooltipPop::ShowPopup(rune->metaData->GetName(), rune->GetRuneDesc(),
                            cell->object->Position());
    });
    uniqueRuneItemList.push_back(cell);
  }
  requiredText->text = std::to_string(kPrice);
  pickImage->sprite = "";
  ShowHide(true);
  UpdateData();
}

void RuneChanger::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

// The rune is the player's already, seen or not.
void RuneChanger::OnDisable() { isRunPick = false; }

void RuneChanger::UpdateData() {
  ownText->text = StringUtil::Grouped(Data().RunePiece());
  for (size_t i = 0; i < uniqueRuneList.size(); ++i) {
    uniqueRuneItemList[i]->SetData(uniqueRuneList[i]);
    // SetData writes exp as a fraction, so this text must be set after it.
    if (uniqueRuneList[i]->lv >= NumberConst::MAX_RUNE_LV)
      uniqueRuneItemList[i]->expText->text = LanguageManager::GetText(LanguageID::COMMON_MAX);
  }
  UpdateButtons();
}

void RuneChanger::UpdateButtons() {
  // Exactly one of the three buttons is on. With 150 pieces the change button shows; after paying
  // 100, the 50 left bring up the dimmed one.
  const bool canPay = Data().RunePiece() >= kPrice;
  changeBtn->SetActive(canPay && !isRunPick);
  changeDimmedBtn->SetActive(!canPay && !isRunPick);
  skipBtn->SetActive(isRunPick);
}

void RuneChanger::OnClickChange() {
  // An empty list has nothing to draw from, so no pieces are spent.
  if (isRunPick || uniqueRuneList.empty()) return;
  PlayClick();
  if (Data().RunePiece() < kPrice) return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_RUNE_PIECE);
  const int drawn = RandomPick(uniqueRuneList)->id;
  Data().UseRunePiece(kPrice, CurrencyLocation::RUNE_EXCHANGE);
  Data().AddRune(drawn, 1);
  Data().SaveData(DataType::User | DataType::Rune);
  StartRoutine(PickRune(drawn));
}

// Pictures turn ever slower, up to the one that was drawn.
Routine RuneChanger::PickRune(int pickID) {
  isRunPick = true;
  UpdateButtons();  // the cells would give it away
  float delay = 0.06f;
  // Runs 14 times, 13 random pictures and then pickID, with waits from 0.06 to 0.32 seconds. A
  // skip during a wait sets viewIdx to 13, so that wait ends with pickID and the loop is over.
  for (viewIdx = 0; viewIdx <= kPictures; ++viewIdx) {
    co_await WaitSeconds{delay};
    delay += 0.02f;
    const int shown = viewIdx < kPictures ? RandomPick(uniqueRuneList)->id : pickID;
    if (const auto* images = ImageManager::Instance())
      pickImage->sprite = images->GetRuneIcon(shown);
    PlaySound(SoundFX::sfx_tap);
  }
  // Cleared before UpdateData, which would otherwise keep the skip button on.
  isRunPick = false;
  RewardsPop::ShowPop({std::make_shared<RewardData>(RewardType::RUNE, pickID, 1)}, nullptr);
  UpdateData();
  GameManager::RefreshUI();
}

UI_CLASS(RuneChanger, TabContent) {
  BIND_FIELDS(cellsObj, changeBtn, changeDimmedBtn, skipBtn, ownText, requiredText, pickImage,
              itemPrefab)
  BIND_HANDLERS(OnClickChange, OnClickSkip)
}
