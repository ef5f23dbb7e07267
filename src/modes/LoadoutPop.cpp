/*
 * Drives a dialog with three groups of slot buttons and the cells that preview the chosen presets.
 * The three slot numbers are its whole state: Open takes them from a subclass, Choose changes one
 * of them, and UpdateSlots redraws everything from them. A subclass hears of a change through
 * OnChosen and reads the same fields there.
 */
#include "modes/LoadoutPop.h"

#include <algorithm>

#include "data/records/HeroesData.h"
#include "data/records/RuneData.h"
#include "data/records/SkillData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/ui/UESwitchButton.h"
#include "rules/store/DataManager.h"
#include "tabs/party/HeroesItem.h"
#include "tabs/skills/RuneItem.h"
#include "tabs/skills/SkillItem.h"

namespace {

// A linear search that gives null when no record has the id; the cells get that null as it is.
template <class T>
std::shared_ptr<T> Find(const std::vector<std::shared_ptr<T>>& records, int id) {
  const auto found = std::find_if(records.begin(), records.end(),
                                  [id](const auto& record) { return record->id == id; });
  return found == records.end() ? nullptr : *found;
}

void Select(const std::vector<Ref<UETabButton>>& buttons, int slot) {
  for (const auto& button : buttons) button->SetSelected(button->Index() == slot);
}

}  // namespace

void LoadoutPop::Open(int skills, int runes, int heroes, bool hasParty) {
  PlaySound(SoundFX::sfx_popup);
  skillSlot = skills;
  runeSlot = runes;
  heroesSlot = heroes;
  popBody->SetHeight(static_cast<float>(hasParty ? largeHeight : smallHeight));
  heroesObj->SetActive(hasParty);
  Show(DEFAULT_TWEEN_DURATION, false);
  UpdateSlots();
}

void LoadoutPop::UpdateSlots() {
  Select(skillSlotBtns, skillSlot);
  Select(runeSlotBtns, runeSlot);
  Select(heroesSlotBtns, heroesSlot);
  for (size_t i = 0; i < skillSlotSelectItems.size(); ++i)
    skillSlotSelectItems[i]->SetData(Find(Data().skills, Data().GetSkill(skillSlot, int(i))));
  for (size_t i = 0; i < runeSlotSelectItems.size(); ++i)
    runeSlotSelectItems[i]->SetData(Find(Data().runes, Data().GetRune(runeSlot, int(i))));
  for (int i = 0; i < static_cast<int>(heroesSlotSelectItems.size()); ++i) {
    auto& cell = heroesSlotSelectItems[size_t(i)];
    // A place that isn't open shows null even if the preset holds a companion for it.
    cell->SetData(HeroesItem::IsOpen(i) ? Find(Data().heroes, Data().GetHeroes(heroesSlot, i))
                                        : nullptr);
    cell->SetPlace(i);
  }
}

// `chosen` refers to one of the three slot fields, so one method serves all three groups.
void LoadoutPop::Choose(int& chosen, int slot) {
  PlayClick();
  if (chosen == slot) return;
  chosen = slot;
  // The field is already changed here, because an override of OnChosen reads it. Pressing the
  // current slot never gets this far.
  OnChosen();
  UpdateSlots();
}

UI_CLASS(LoadoutPop, UEPopup) {
  BIND_FIELDS(largeHeight, smallHeight, skillSlotBtns, runeSlotBtns, heroesSlotBtns,
              skillSlotSelectItems, runeSlotSelectItems, heroesSlotSelectItems, heroesObj)
  BIND_HANDLERS(OnClickSkillSlot, OnClickRuneSlot, OnClickHeroesSlot)
}
