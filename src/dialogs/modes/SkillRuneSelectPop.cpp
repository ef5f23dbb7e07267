/*
 * Lets the player pick the skill, rune and companion presets before a mode starts. A click on a
 * slot goes through Choose, which changes the hero's record at once, saves it and updates the
 * running game; the matching Update method then redraws the cells. Joining keeps what was picked
 * and calls onJoin, while hiding without joining puts the stage's presets back. One dialog is open
 * at a time, held in instance.
 */
#include "dialogs/modes/SkillRuneSelectPop.h"

#include <algorithm>

#include "data/records/HeroInfoData.h"
#include "data/records/HeroesData.h"
#include "data/records/RuneData.h"
#include "data/records/SkillData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/store/DataManager.h"
#include "dialogs/modes/Loadout.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "tabs/HeroesItem.h"
#include "tabs/RuneItem.h"
#include "tabs/SkillItem.h"

namespace {

DataManager& Data() { return *DataManager::Instance(); }

template <class T>
std::shared_ptr<T> Find(const std::vector<std::shared_ptr<T>>& records, int id) {
  // An id that no record has gives null, which the callers pass on to the cell.
  const auto found = std::find_if(records.begin(), records.end(),
                                  [id](const auto& record) { return record->id == id; });
  return found == records.end() ? nullptr : *found;
}

void Select(const std::vector<Ref<UETabButton>>& buttons, int slot) {
  // Exactly the buttons with this index are lit, so the index on a button must count as the saved
  // slot does, from 1.
  for (const auto& button : buttons) button->SetSelected(button->Index() == slot);
}

}  // namespace

SkillRuneSelectPop* SkillRuneSelectPop::ShowPop(const std::string& title,
                                                std::function<void(bool)> onJoin) {
  // An open dialog is returned as it is: the new title and callback are dropped.
  if (instance) return instance.get();
  instance = GetInstantiateComponent<SkillRuneSelectPop>();
  if (!instance) return nullptr;
  auto& pop = *instance;
  if (auto* sound = SoundManager::Instance()) sound->PlaySFX(SoundFX::sfx_popup);
  // Before the stage that unlocks companions, their part is hidden and the body takes the smaller
  // height.
  const bool hasParty =
      Data().user->GetCheckBestStage() >= NumberConst::PARTY_CONTENT_UNLOCK_STAGE;
  pop.popBody->SetHeight(static_cast<float>(hasParty ? pop.largeHeight : pop.smallHeight));
  pop.heroesObj->SetActive(hasParty);
  pop.Show(DEFAULT_TWEEN_DURATION, false);
  pop.onJoin = std::move(onJoin);
  pop.tipText->text =
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_SELECT_SETS), title);
  pop.UpdateSkillSlots();
  pop.UpdateRuneSlots();
  pop.UpdateHeroesSlots();
  return &pop;
}

void SkillRuneSelectPop::ShowPop(const std::string& title, const Loadout& loadout,
                                 std::function<void()> onJoin) {
  // Tested before PutOn, or a second call would swap the presets beneath the open dialog.
  if (instance) return;
  loadout.PutOn();
  // The loadout is copied into the callback, as the caller's reference may be gone by the time the
  // player joins. Remember runs first, so the choice is stored before the mode starts. onJoin must
  // not be empty, since it is called without a test.
  ShowPop(title, [loadout, onJoin = std::move(onJoin)](bool) {
    loadout.Remember();
    onJoin();
  });
}

void SkillRuneSelectPop::UpdateSkillSlots() {
  for (size_t i = 0; i < skillSlotSelectItems.size(); ++i)
    skillSlotSelectItems[i]->SetData(Find(Data().skills, Data().GetCurrentSkill(int(i))));
  Select(skillSlotBtns, Data().hero->sSlot);
}

void SkillRuneSelectPop::UpdateRuneSlots() {
  for (size_t i = 0; i < runeSlotSelectItems.size(); ++i)
    runeSlotSelectItems[i]->SetData(Find(Data().runes, Data().GetCurrentRune(int(i))));
  Select(runeSlotBtns, Data().hero->rSlot);
}

void SkillRuneSelectPop::UpdateHeroesSlots() {
  const int open = Data().GetOpenHereosIndex();
  const int last = static_cast<int>(heroesSlotSelectItems.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    auto& cell = heroesSlotSelectItems[size_t(i)];
    cell->SetData(Find(Data().heroes, Data().GetCurrentHeroes(i)));
    // The last cell opens by the mastery alone; the others open in order, as many as
    // GetOpenHereosIndex gives. With 2 open, cells 0 and 1 are free and cell 2 is closed.
    const bool isOpen = i == last ? Data().heroesMasteryStatus.extSlot > 0 : i < open;
    // An open cell has no text. A closed one names the mastery if it is the last, else it shows
    // its index times 100 plus 1: 201 for cell 2.
    cell->SetLimit(isOpen      ? ""
                   : i == last ? LanguageManager::GetText(LanguageID::COMMON_MASTERY)
                               : std::to_string(i * 100 + 1));
  }
  Select(heroesSlotBtns, Data().hero->hSlot);
}

// The first argument refers to the slot in the hero's record itself, so the assignment is the
// change. It must come before the save, the game's update and the refresh, which follow from it. A
// click on the slot in force only makes a sound.
bool SkillRuneSelectPop::Choose(int& current, int slot) {
  if (auto* sound = SoundManager::Instance()) sound->PlayButtonClick();
  if (slot == current) return false;
  current = slot;
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  if (auto* ui = GameUI::Instance()) ui->Refresh();
  return true;
}

void SkillRuneSelectPop::OnClickSkillSlot(int slot) {
  if (Choose(Data().hero->sSlot, slot)) UpdateSkillSlots();
}
void SkillRuneSelectPop::OnClickRuneSlot(int slot) {
  if (Choose(Data().hero->rSlot, slot)) UpdateRuneSlots();
}
void SkillRuneSelectPop::OnClickHeroesSlot(int slot) {
  if (Choose(Data().hero->hSlot, slot)) UpdateHeroesSlots();
}

void SkillRuneSelectPop::OnClickJoin() {
  // Refuses a second click, and one that comes while the dialog closes, so onJoin runs at most
  // once.
  if (!showing || isJoined) return;
  // Must be set before Hide, which would otherwise put the stage's presets back over the ones just
  // chosen. It is set before the callback too, in case that hides the dialog itself.
  isJoined = true;
  if (onJoin) onJoin(true);
  Hide();
}

void SkillRuneSelectPop::Hide(float tweenDuration, bool usingScaleAnim) {
  // Every way of closing ends here, so leaving by the background or the close button also restores
  // the stage's presets.
  if (auto* game = InGameManager::Instance(); game && !isJoined) game->SetStageSkillRune();
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

UI_CLASS(SkillRuneSelectPop, UEPopup) {
  BIND_FIELDS(largeHeight, smallHeight, skillSlotBtns, runeSlotBtns, heroesSlotBtns,
              skillSlotSelectItems, runeSlotSelectItems, heroesSlotSelectItems, heroesObj, tipText)
  BIND_HANDLERS(OnClickSkillSlot, OnClickRuneSlot, OnClickHeroesSlot, OnClickJoin)
}
