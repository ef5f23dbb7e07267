/*
 * Reads and writes the hero's presets for skills, runes and companions. Slots count from 1 to 5,
 * places within a preset from 0, and an id of 0 marks an empty place. Preset hands out the hero's
 * own list by reference, so a change made through it stays; At and Put ignore places outside the
 * list, and Put doesn't lengthen it.
 */
#include <algorithm>

#include "rules/store/DataManager.h"

namespace {

constexpr int kExtraPlace = 5;  // of a companion preset

using List = std::vector<int>;

// The preset itself. For a slot that doesn't exist an empty list that nobody else sees.
List& Preset(int slot, std::initializer_list<List*> presets) {
  if (slot >= 1 && slot <= static_cast<int>(presets.size())) return *presets.begin()[slot - 1];
  // One list serves all wrong slots, so it is emptied on each call; whatever a caller wrote into
  // it is gone by the next one.
  static List none;
  none.clear();
  return none;
}

int At(const List& preset, int index) {
  return index >= 0 && index < static_cast<int>(preset.size()) ? preset[size_t(index)] : 0;
}

void Put(List& preset, int index, int id) {
  if (index >= 0 && index < static_cast<int>(preset.size())) preset[size_t(index)] = id;
}

List& SkillPreset(HeroInfoData& hero, int slot) {
  return Preset(slot, {&hero.sS1, &hero.sS2, &hero.sS3, &hero.sS4, &hero.sS5});
}
List& RunePreset(HeroInfoData& hero, int slot) {
  return Preset(slot, {&hero.rS1, &hero.rS2, &hero.rS3, &hero.rS4, &hero.rS5});
}
List& CompanionPreset(HeroInfoData& hero, int slot) {
  return Preset(slot, {&hero.hS1, &hero.hS2, &hero.hS3, &hero.hS4, &hero.hS5});
}

}  // namespace

int DataManager::GetCurrentSkill(int index) const { return GetSkill(hero->sSlot, index); }
int DataManager::GetSkill(int slot, int index) const { return At(SkillPreset(*hero, slot), index); }
void DataManager::SetSkill(int index, int id) { Put(GetCurrentSkillList(), index, id); }
List& DataManager::GetSkillList(int slot) const { return SkillPreset(*hero, slot); }
List& DataManager::GetCurrentSkillList() const { return SkillPreset(*hero, hero->sSlot); }

bool DataManager::IsUsingSkill(int skillId) const {
  for (int place = 0; place < 4; ++place)
    if (GetCurrentSkill(place) == skillId) return true;
  return false;
}

int DataManager::GetCurrentRune(int index) const { return GetRune(hero->rSlot, index); }
int DataManager::GetRune(int slot, int index) const { return At(RunePreset(*hero, slot), index); }
void DataManager::SetRune(int index, int id) { Put(GetCurrentRuneList(), index, id); }
List& DataManager::GetRuneList(int slot) const { return RunePreset(*hero, slot); }
List& DataManager::GetCurrentRuneList() const { return RunePreset(*hero, hero->rSlot); }

bool DataManager::IsUsingRune(int runeId) const {
  const List& preset = GetCurrentRuneList();
  return std::find(preset.begin(), preset.end(), runeId) != preset.end();
}

// The extra place reads as empty while extSlot is 0, even if the preset still names a companion
// there. GetHeroes gives the stored id without this test.
int DataManager::GetCurrentHeroes(int index) const {
  if (index == kExtraPlace && heroesMasteryStatus.extSlot == 0) return 0;
  return GetHeroes(hero->hSlot, index);
}

int DataManager::GetHeroes(int slot, int index) const {
  return At(CompanionPreset(*hero, slot), index);
}

// A companion moves instead of standing twice: with 7, 4, 0 in the preset, putting 7 at place 2
// gives 0, 4, 7. The old place is cleared first, as the other order would wipe the new one too. An
// unknown slot falls back to preset 1.
void DataManager::SetHeroes(int index, int id) {
  const bool known = hero->hSlot >= 1 && hero->hSlot <= 5;
  List& preset = CompanionPreset(*hero, known ? hero->hSlot : 1);
  std::replace(preset.begin(), preset.end(), id, 0);  // one place each
  Put(preset, index, id);
}

// Works on a copy, so blanking the extra place leaves the saved preset untouched and the companion
// returns once extSlot is set.
List DataManager::GetHeroesList(int slot) const {
  List preset = CompanionPreset(*hero, slot);
  if (heroesMasteryStatus.extSlot == 0) Put(preset, kExtraPlace, 0);
  return preset;
}

List DataManager::GetCurrentHeroesList() const { return GetHeroesList(hero->hSlot); }

bool DataManager::IsUsingHeroes(int heroesID) const {
  for (int place = 0; place <= kExtraPlace; ++place)
    if (GetCurrentHeroes(place) == heroesID) return true;
  return false;
}
