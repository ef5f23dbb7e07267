/*
 * Lets the player choose companions for the six places of the current preset. Refresh fetches and
 * sorts the list, settles which companion is selected and ends in UpdateData, which redraws
 * places, list and details. Equipping takes two steps: OnClickEquip turns isChange on, and the
 * next press on an open place goes through OnSelectPlace to Place. Changes to places or preset end
 * in Apply, which saves them, passes them to a running fight and redraws the UI.
 */
#include "tabs/party/PartyTabHeroes.h"

#include <algorithm>
#include <utility>

#include "data/records/HeroInfoData.h"
#include "data/records/HeroesData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/draw/GetHeroPop.h"
#include "dialogs/growth/HeroesSlotOpenPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/party/HeroesItem.h"
#include "tabs/party/PartyDetailHeroes.h"
#include "tabs/party/PartyTabContent.h"

namespace {

constexpr int kColumns = 6;

}  // namespace

// Turns the id held by a place into a companion. An id that is unknown, lacks metaData or isn't to
// be shown gives null, so callers treat such a place as empty.
std::shared_ptr<HeroesData> PartyTabHeroes::Find(int id) {
  for (const auto& companion : Data().heroes)
    if (companion->id == id && companion->metaData && companion->metaData->show) return companion;
  return nullptr;
}

void PartyTabHeroes::Init() {
  for (int place = 0; place < kPlaces; ++place)
    slotSelectItemList[static_cast<size_t>(place)]->SetOnSelect(
        [this, place](const auto&) { OnSelectPlace(place); });
}

void PartyTabHeroes::OnDisable() {
  isChange = false;
  // With heroes empty, the next Refresh fetches and sorts again; until then the order holds, even
  // when a companion is gained. selectedData is kept.
  heroes.clear();
}

void PartyTabHeroes::Refresh() {
  if (!object->Active()) return;
  if (heroes.empty()) {
    heroes = Data().Heroes();
    // Those who are there come first, then those who can be.
    std::ranges::stable_sort(heroes, {}, [](const auto& one) {
      // Rank 0 is owned, rank 1 has enough exp to be claimed, rank 2 is the rest: with 30 needed,
      // exp 30 ranks 1 and exp 29 ranks 2. Equal ranks keep the order that Data() gave.
      return one->enhance > 0 ? 0 : one->exp >= one->GetNeedExp() ? 1 : 2;
    });
    listContainer->InitListData(
        itemPrefab, static_cast<int>(heroes.size()), kColumns, 24, listScrollRect.get(),
        [this](int index, UEListComponent* cell) {
          auto* shown = static_cast<HeroesItem*>(cell);
          const auto& companion = heroes[static_cast<size_t>(index)];
          shown->SetData(companion);
          shown->SetSelected(companion == selectedData);
          shown->SetOnSelect([this](const auto& chosen) { SetSelectedItem(chosen); });
        });
  }
  // The wish is taken once and reset to 0, or each later Refresh would jump back to that
  // companion.
  const int wanted = std::exchange(PartyTabContent::defaultSelectedHeroId, 0);
  const auto found = std::ranges::find(heroes, wanted, [](const auto& one) { return one->id; });
  if (found != heroes.end()) {
    // CenterItem gets a row, not an index: index 14 in six columns is row 2.
    listContainer->CenterItem(static_cast<int>(found - heroes.begin()) / kColumns);
    SetSelectedItem(*found);
  } else if (!selectedData && !heroes.empty()) {
    SetSelectedItem(heroes.front());
  } else {
    // A plain redraw goes straight to UpdateData, since SetSelectedItem would break off a pending
    // equip.
    UpdateData();
  }
}

// The skills cool down in the fight behind.
void PartyTabHeroes::Tick() {
  const auto* game = InGameManager::Instance();
  for (auto& cell : slotSelectItemList) {
    const auto& companion = cell->Data();
    const float cooldown = companion ? companion->metaData->skill_cd : 0;
    // Without a fight the value is 1. In one it is Cool as a share of the cooldown: 2 of 8 gives
    // 0.25. An empty place or a skill without cooldown gives 0, which also avoids dividing by
    // zero.
    cell->SetCool(!game || !game->hero ? 1 : cooldown > 0 ? companion->Cool / cooldown : 0);
  }
}

void PartyTabHeroes::SetSelectedItem(const std::shared_ptr<HeroesData>& companion) {
  isChange = false;
  selectedData = companion;
  UpdateData();
}

void PartyTabHeroes::UpdateSlots() {
  for (int place = 0; place < kPlaces; ++place) {
    auto& cell = slotSelectItemList[static_cast<size_t>(place)];
    cell->SetData(Find(Data().GetCurrentHeroes(place)));
    cell->HideMarks();
    cell->SetSelected(isChange && HeroesItem::IsOpen(place));
    cell->SetPlace(place, true);
  }
  for (auto& button : slotBtnList) button->SetSelected(button->Index() == Data().hero->hSlot);
  slotSelectObj->SetActive(isChange);
}

void PartyTabHeroes::UpdateData() {
  UpdateSlots();
  listContainer->RefreshAll();
  if (!selectedData) return;
  const HeroesData& companion = *selectedData;
  selectedItem->SetData(selectedData);
  LanguageManager::SetText(nameText.get(), companion.metaData->GetName());
  LanguageManager::SetText(atkText.get(), companion.GetAtkText());
  LanguageManager::SetText(leaderNameText.get(), companion.GetLeaderName());
  LanguageManager::SetText(leaderDescText.get(), companion.metaData->GetDesc());
  LanguageManager::SetText(leaderDescDetailText.get(), companion.GetSkillDesc());
  skillLv->text = LanguageManager::GetLevelText(companion.leaderLevel);
  skillCoolText->text = StringUtil::Number(companion.metaData->skill_cd) +
                        LanguageManager::GetText(LanguageID::COMMON_SEC);

  // Together with canGet, these flags put exactly one of the four buttons on: equip, unequip, get
  // or dimmed get.
  const bool isOwned = companion.enhance > 0, isUsed = Data().IsUsingHeroes(companion.id),
             canGet = companion.exp >= companion.GetNeedExp();
  equipBtn->SetActive(isOwned && !isUsed);
  unEquipBtn->SetActive(isOwned && isUsed);
  getBtn->SetActive(!isOwned && canGet);
  getDimmedBtn->SetActive(!isOwned && !canGet);
  detailBtn->SetActive(isOwned);
  detailHeroes->Refresh();
}

// After a change of who comes along.
void PartyTabHeroes::Apply() {
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    game->SaveMyInfo();
  }
  GameManager::RefreshUI();
}

void PartyTabHeroes::Place(int place) {
  PlaySound(SoundFX::sfx_skill_equip);
  // Turned off before Apply, so the redraw it asks for no longer marks the places.
  isChange = false;
  Data().SetHeroes(place, selectedData->id);
  Apply();
}

void PartyTabHeroes::OnClickEquip() {
  PlayClick();
  isChange = !isChange;
  UpdateSlots();
}

void PartyTabHeroes::OnSelectPlace(int place) {
  if (!HeroesItem::IsOpen(place)) {
    if (place == HeroesItem::kMasteryPlace) return;
    // The next one is for sale.
    if (place == Data().GetOpenHereosIndex()) {
      HeroesSlotOpenPop::ShowPop(place);
      return;
    }
    // A closed place further on gets only a hint: place 4 names stage 400.
    return ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
                           Data().GetStageText(place * 100, true)));
  }
  if (isChange) return Place(place);
  if (const auto there = Find(Data().GetCurrentHeroes(place))) SetSelectedItem(there);
}

void PartyTabHeroes::OnClickUnEquip() {
  PlayClick();
  // Goes through all places, so the companion leaves wherever it stands; id 0 empties a place.
  for (int place = 0; place < kPlaces; ++place)
    if (Data().GetCurrentHeroes(place) == selectedData->id) Data().SetHeroes(place, 0);
  Apply();
}

void PartyTabHeroes::OnClickSlot(int preset) {
  PlayClick();
  // Pressing the current preset changes nothing, so it is neither saved nor passed to the fight.
  if (Data().hero->hSlot == preset) return;
  Data().hero->hSlot = preset;
  isChange = false;
  Apply();
}

void PartyTabHeroes::OnClickGetHeroes() {
  PlayClick();
  // The same condition that shows getBtn, checked again before the companion is raised.
  if (selectedData->enhance > 0 || selectedData->exp < selectedData->GetNeedExp()) return;
  GetHeroPop::RaiseStar(selectedData, {}, false);
  GameManager::RefreshUI();
}

void PartyTabHeroes::OnClickDetail() {
  PlayClick();
  isChange = false;
  detailHeroes->Show(selectedData);
}

UI_CLASS(PartyTabHeroes, Component) {
  BIND_FIELDS(selectedItem, nameText, leaderDescText, leaderDescDetailText, atkText, leaderNameText,
              skillLv, skillCoolText, equipBtn, unEquipBtn, getBtn, getDimmedBtn, detailBtn,
              slotSelectObj, slotBtnList, slotSelectItemList, listScrollRect, listContainer,
              itemPrefab, detailHeroes)
  BIND_HANDLERS(OnClickSlot, OnClickEquip, OnClickUnEquip, OnClickGetHeroes, OnClickDetail)
}
