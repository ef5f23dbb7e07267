/*
 * Lets the player wear runes in the five places of the current preset. OnShow and OnClickTab go
 * through InitList, which builds the sorted list of one type; later redraws go through UpdateData
 * alone. A picked rune waits in selectedData until a press on an open place hands it to Equip.
 * With nothing picked, a press on a worn rune opens or closes runeItemInfo, from which it can be
 * picked and moved. Changes to what is worn end in Apply, while opening a place saves on its own.
 */
#include "tabs/skills/RuneTabContent.h"

#include <algorithm>

#include "data/records/HeroInfoData.h"
#include "data/records/RuneData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"
#include "tabs/skills/RuneChanger.h"
#include "tabs/skills/RuneItem.h"

namespace {

constexpr int kPlaces = 5;

// Gives a reference, so that AskToOpen can open the place by writing through it. place must be 0
// to 4.
bool& LockOf(int place) {
  UserData& user = *Data().user;
  bool* const locks[] = {&user.runeLock1, &user.runeLock2, &user.runeLock3, &user.runeLock4,
                         &user.runeLock5};
  return *locks[place];
}
// Rises by 500 for each place: place 2 costs 500, place 3 costs 1000, place 4 costs 1500.
int PriceOf(int place) { return (place + 1) * 500 - 1000; }

// Id 0 stands for an empty place and finds nothing. The result is the shared pointer from
// Data().runes itself, so runes can be compared by pointer.
std::shared_ptr<RuneData> Find(int id) {
  for (const auto& rune : Data().runes)
    if (id != 0 && rune->id == id) return rune;
  return nullptr;
}

void Apply() {
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

}  // namespace

void RuneTabContent::Init() {
  for (int place = 0; place < kPlaces; ++place)
    slotSelectItems[static_cast<size_t>(place)]->SetOnSelect(
        [this, place](const auto&) { OnSelectPlace(place); });
  runeItemInfo->SetOnSelect([this](const auto& rune) { SetSelectedItem(rune); });
}

void RuneTabContent::OnShow() {
  curType = RuneType::ALL;
  runeItemInfo->object->SetActive(false);
  InitList();
}

void RuneTabContent::InitList() {
  selectedData = nullptr;
  runes.clear();
  // The type must match exactly, ALL included: it is a type here, not a wildcard.
  for (const auto& rune : Data().runes)
    if (rune->metaData->type == curType) runes.push_back(rune);
  std::stable_sort(runes.begin(), runes.end(), [](const auto& a, const auto& b) {
    // The negated level puts high levels first, then low unlock levels: level 3 comes before level
    // 0, and of two at level 0 the one unlocked at 5 comes before the one at 8.
    return std::pair(-a->lv, a->metaData->unlock_lv) < std::pair(-b->lv, b->metaData->unlock_lv);
  });
  listContainer->InitListData(
      itemPrefab, static_cast<int>(runes.size()), 1, 20, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        auto* shown = static_cast<RuneItem*>(cell);
        const auto& rune = runes[static_cast<size_t>(index)];
        const auto* missions = MissionManager::Instance();
        shown->SetData(rune);
        // Points at owned, unworn runes while the guide asks for one to be equipped and none is
        // picked; after a pick, UpdateData points at the open places instead.
        shown->ShowArrow(!selectedData && rune->lv > 0 && !Data().IsUsingRune(rune->id) &&
                         missions && missions->CurGuideMission == GuideMissionType::EQUIP_RUNE);
        shown->SetOnSelect([this](const auto& picked) { SetSelectedItem(picked); });
      });
  UpdateData();
}

void RuneTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void RuneTabContent::SetSelectedItem(const std::shared_ptr<RuneData>& rune) {
  selectedData = rune;
  UpdateData();
}

void RuneTabContent::UpdateData() {
  const bool isTold = runeItemInfo->object->ActiveSelf();
  for (int place = 0; place < kPlaces; ++place) {
    auto& cell = slotSelectItems[static_cast<size_t>(place)];
    const auto rune = Find(Data().GetCurrentRune(place));
    cell->SetData(rune);
    cell->SetSelected(isTold && rune && rune == runeItemInfo->Data());
    cell->SetPrice(LockOf(place) ? PriceOf(place) : 0);
    cell->ShowArrow(selectedData && !LockOf(place));
  }
  for (auto& button : slotBtns) button->SetSelected(button->Index() == Data().hero->rSlot);
  for (auto& button : typeBtns) button->SetSelected(button->Index() == ToInt(curType));
  const bool canChange = Data().user->level >= NumberConst::OPEN_UNIQUE_RUNE_LV;
  runeChangerBtn->SetActive(canChange);
  dimmedUniqueRuneBtn->SetActive(!canChange);
  listContainer->RefreshAll();
}

void RuneTabContent::Equip(int place) {
  PlaySound(SoundFX::sfx_skill_equip);
  // Must run before the rune is set, or it would empty the new place too. Rune 7 going from place
  // 1 to place 3 first leaves 0 in place 1.
  for (int other = 0; other < kPlaces; ++other)  // one place each
    if (Data().GetCurrentRune(other) == selectedData->id) Data().SetRune(other, 0);
  // selectedData is emptied here, so that the next press on a place doesn't equip the rune again.
  Data().SetRune(place, std::exchange(selectedData, nullptr)->id);
  runeItemInfo->object->SetActive(false);
  MissionManager::ReportMission(GuideMissionType::EQUIP_RUNE, 1);
  Apply();
}

void RuneTabContent::OnSelectPlace(int place) {
  if (LockOf(place)) return AskToOpen(place);
  if (selectedData) return Equip(place);
  const auto rune = Find(Data().GetCurrentRune(place));
  if (!rune) return;
  // Read before SetData replaces the rune in the panel; a second press on the same place closes
  // it.
  const bool isTold = runeItemInfo->object->ActiveSelf() && runeItemInfo->Data() == rune;
  runeItemInfo->object->SetActive(!isTold);
  runeItemInfo->SetData(rune);
  // SetData hides this button for a rune that is worn, so it is turned on afterwards.
  runeItemInfo->equipBtnObj->SetActive(true);  // to another place
  if (rune->lv >= NumberConst::MAX_RUNE_LV)
    runeItemInfo->expText->text = LanguageManager::GetText(LanguageID::COMMON_MAX);
  UpdateData();
}

void RuneTabContent::AskToOpen(int place) {
  const int price = PriceOf(place);
  MessagePop::Ask(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_ASK_UNLOCK_JEWEL),
                                     StringUtil::Grouped(price)),
                  [place, price] {
                    // The balance is checked on consent, as it can change while the question
                    // stands. The callback holds only place and price, so it doesn't depend on
                    // this tab.
                    if (Data().Jewel() < price) {
                      NeedMoreJewelPop::ShowPop();
                      return;
                    }
                    Data().UseJewel(price, CurrencyLocation::ABILITY_SELECT);
                    LockOf(place) = false;
                    Data().SaveData(DataType::User | DataType::Quest);
                    GameManager::RefreshUI();
                  });
}

void RuneTabContent::OnClickTab(int type) {
  PlayClick();
  if (ToInt(curType) == type) return;
  curType = static_cast<RuneType>(type);
  InitList();
}

void RuneTabContent::OnClickSlot(int preset) {
  PlayClick();
  if (Data().hero->rSlot == preset) return;
  Data().hero->rSlot = preset;
  selectedData = nullptr;
  // The panel may tell a rune that the new preset doesn't wear.
  runeItemInfo->object->SetActive(false);
  Apply();
}

void RuneTabContent::OnClickRuneChanger() {
  PlayClick();
  if (Data().user->level >= NumberConst::OPEN_UNIQUE_RUNE_LV) return runeChanger->Show();
  ToastPop::ShowPop(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE),
                                       NumberConst::OPEN_UNIQUE_RUNE_LV));
}

UI_CLASS(RuneTabContent, TabContent) {
  BIND_FIELDS(runeItemInfo, slotBtns, typeBtns, slotSelectItems, listScrollRect, listContainer,
              itemPrefab, runeChanger, runeChangerBtn, dimmedUniqueRuneBtn)
  BIND_HANDLERS(OnClickTab, OnClickSlot, OnClickRuneChanger)
}
