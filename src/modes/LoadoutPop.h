#pragma once

#include <vector>

#include "foundation/ui/UEPopup.h"

class HeroesItem;
class RuneItem;
class SkillItem;
class UETabButton;

// Base of the dialogs that choose a preset of skills, one of runes and one of companions.
class LoadoutPop : public UEPopup {
 public:
  void OnClickSkillSlot(int slot) { Choose(skillSlot, slot); }  // from 1
  void OnClickRuneSlot(int slot) { Choose(runeSlot, slot); }
  void OnClickHeroesSlot(int slot) { Choose(heroesSlot, slot); }

  int largeHeight = 0, smallHeight = 0;  // with companions and without
  std::vector<Ref<UETabButton>> skillSlotBtns, runeSlotBtns, heroesSlotBtns;
  std::vector<Ref<SkillItem>> skillSlotSelectItems;
  std::vector<Ref<RuneItem>> runeSlotSelectItems;
  std::vector<Ref<HeroesItem>> heroesSlotSelectItems;  // the last: from a mastery
  Ref<GameObject> heroesObj;

 protected:
  void Open(int skills, int runes, int heroes, bool hasParty);
  virtual void OnChosen() {}

  int skillSlot = 1, runeSlot = 1, heroesSlot = 1;

 private:
  void Choose(int& chosen, int slot);
  void UpdateSlots();
};
