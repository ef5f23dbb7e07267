/*
 * Runs the rune tab: a list of the runes of one type, five places to put them in, and the details
 * of the selected rune. InitList collects and sorts the runes, and UpdateData redraws the tab from
 * the saved data together with selectedData, curType and isChoosingPlace. Equipping, unequipping
 * and changing the preset end in Apply, which saves, updates the running game and refreshes the
 * UI. While isChoosingPlace is set, a press on an unlocked place equips the selected rune there.
 */
#include "tabs/RuneTabContent.h"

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
#include "tabs/RuneChanger.h"
#include "tabs/RuneItem.h"

namespace {

constexpr int kPlaces = 5;

// Returns the saved flag itself, not a copy, so assigning false through it opens the place. place
// must be 0 to 4.
bool& LockOf(int place) {
  UserData& user = *Data().user;
  bool* const locks[] = {&user.runeLock1, &user.runeLock2, &user.runeLock3, &user.runeLock4,
                         &user.runeLock5};
  return *locks[place];
}
// place counts from 0: place 2 costs 3 * 500 - 1000 = 500, place 3 costs 1000 and place 4 costs
// 1500.
int PriceOf(int place) { return (place + 1) * 500 - 1000; }

// Id 0 marks an empty place and finds nothing.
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
}

void RuneTabContent::ShowHide(bool isOn) {
  // Without a real change the list, the selection and a running choice stay as they are.
  if (isOn == object->ActiveSelf()) return TabContent::ShowHide(isOn);
  isChoosingPlace = false;
  runeChanger->ShowHide(false);
  TabContent::ShowHide(isOn);
  if (isOn) InitList();
}

void RuneTabContent::InitList() {
  runes.clear();
  for (const auto& rune : Data().runes)
    if (rune->metaData->type == curType) runes.push_back(rune);
  // Negated levels put the highest first, and equal levels go by the lower unlock level: level 5
  // comes before 3, and of two runes at 0 the one unlocked at 10 comes before the one at 20.
  std::stable_sort(runes.begin(), runes.end(), [](const auto& a, const auto& b) {
    return std::pair(-a->lv, a->metaData->unlock_lv) < std::pair(-b->lv, b->metaData->unlock_lv);
  });
  selectedData = runes.empty() ? nullptr : runes.front();
  listContainer->InitListData(
      itemPrefab, static_cast<int>(runes.size()), 6, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        // Cells read runes by index when they are filled, so a change of runes needs a new
        // InitListData.
        auto* shown = static_cast<RuneItem*>(cell);
        const auto& rune = runes[static_cast<size_t>(index)];
        shown->SetData(rune);
        shown->SetPrice(0);
        shown->SetSelected(rune == selectedData);
        shown->SetOnSelect([this](const auto& chosen) { SetSelectedItem(chosen); });
      });
  UpdateData();
}

// This does not sort again: a rune that gained a level keeps its position until InitList runs.
void RuneTabContent::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void RuneTabContent::SetSelectedItem(const std::shared_ptr<RuneData>& rune) {
  selectedData = rune;
  isChoosingPlace = false;
  UpdateData();
}

void RuneTabContent::UpdateData() {
  for (int place = 0; place < kPlaces; ++place) {
    auto& cell = slotSelectItems[static_cast<size_t>(place)];
    cell->SetData(Find(Data().GetCurrentRune(place)));
    cell->SetSelected(isChoosingPlace && !LockOf(place));
    cell->SetPrice(LockOf(place) ? PriceOf(place) : 0);
  }
  for (auto& button : slotBtns) button->SetSelected(button->Index() == Data().hero->rSlot);
  for (auto& button : typeBtns) button->SetSelected(button->Index() == ToInt(curType));
  chooseObj->SetActive(isChoosingPlace);
  const bool canChange = Data().user->level >= NumberConst::OPEN_UNIQUE_RUNE_LV;
  runeChangerBtn->SetActive(canChange);
  dimmedUniqueRuneBtn->SetActive(!canChange);
  listContainer->RefreshAll();

  selectedItem->SetData(selectedData);
  const RuneData* rune = selectedData.get();
  // The two flags turn on exactly one of the three buttons: equip for an open rune that is not in
  // use, unequip for one in use, dimmed for a locked rune or none.
  const bool isOpen = rune && rune->lv > 0, isUsed = isOpen && Data().IsUsingRune(rune->id);
  equipBtn->SetActive(isOpen && !isUsed);
  unEquipBtn->SetActive(isUsed);
  dimmedBtn->SetActive(!isOpen);
  LanguageManager::SetText(nameText.get(), rune ? rune->metaData->GetName() : std::string());
  LanguageManager::SetText(descText.get(), rune ? rune->GetRuneDesc() : std::string());
  expText->text = !isOpen ? ""
                  : rune->lv >= NumberConst::MAX_RUNE_LV
                      ? "MAX"
                      : std::to_string(rune->exp) + " / " + std::to_string(rune->NeedExp());
  const auto* missions = MissionManager::Instance();
  equipGuideObj->SetActive(isOpen && !isUsed && missions &&
                           missions->CurGuideMission == GuideMissionType::EQUIP_RUNE);
}

// Needs a selected rune. The flag is cleared before Apply, so that the refresh finds the choice
// ended.
void RuneTabContent::Equip(int place) {
  PlaySound(SoundFX::sfx_skill_equip);
  isChoosingPlace = false;
  Data().SetRune(place, selectedData->id);
  MissionManager::ReportMission(GuideMissionType::EQUIP_RUNE, 1);
  Apply();
}

// The first free unlocked place is taken at once. Only when there is none does the press start a
// choice of place, and a second press ends it.
void RuneTabContent::OnClickEquip() {
  for (int place = 0; place < kPlaces; ++place)
    if (!LockOf(place) && Data().GetCurrentRune(place) == 0) return Equip(place);
  PlayClick();
  isChoosingPlace = !isChoosingPlace;
  UpdateData();
}

// The lock is tested first, so that a running choice cannot put a rune into a locked place.
void RuneTabContent::OnSelectPlace(int place) {
  if (LockOf(place)) return AskToOpen(place);
  if (isChoosingPlace) return Equip(place);
  if (auto rune = Find(Data().GetCurrentRune(place))) SetSelectedItem(rune);
}

void RuneTabContent::AskToOpen(int place) {
  const int price = PriceOf(place);
  MessagePop::Ask(
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_ASK_UNLOCK_JEWEL), price),
      [place, price] {
        // The jewels are counted when the answer comes, not when the question is asked. Payment
        // and opening go into the same save.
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

void RuneTabContent::OnClickUnEquip() {
  PlayClick();
  // With nothing selected no place is cleared.
  for (int place = 0; place < kPlaces; ++place)
    if (selectedData && Data().GetCurrentRune(place) == selectedData->id) Data().SetRune(place, 0);
  Apply();
}

void RuneTabContent::OnClickTab(int type) {
  PlayClick();
  if (ToInt(curType) == type) return;
  curType = static_cast<RuneType>(type);
  isChoosingPlace = false;
  InitList();
}

void RuneTabContent::OnClickSlot(int preset) {
  PlayClick();
  if (Data().hero->rSlot == preset) return;
  Data().hero->rSlot = preset;
  isChoosingPlace = false;
  Apply();
}

void RuneTabContent::OnClickRuneChanger() {
  PlayClick();
  if (Data().user->level >= NumberConst::OPEN_UNIQUE_RUNE_LV) return runeChanger->Show();
  ToastPop::ShowPop(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_LEVEL_TO_USE),
                                       NumberConst::OPEN_UNIQUE_RUNE_LV));
}

UI_CLASS(RuneTabContent, TabContent) {
  BIND_FIELDS(selectedItem, nameText, descText, expText, equipBtn, unEquipBtn, dimmedBtn, chooseObj,
              equipGuideObj, slotBtns, typeBtns, slotSelectItems, listScrollRect, listContainer,
              itemPrefab, runeChanger, runeChangerBtn, dimmedUniqueRuneBtn)
  BIND_HANDLERS(OnClickEquip, OnClickUnEquip, OnClickTab, OnClickSlot, OnClickRuneChanger)
}
