/*
 * Filters the stored heroes and friendships down to those shown, and reads the hero's numbered
 * presets. The current lists go through the slot getters, which all end in one bounds-checked
 * helper. The preset and skin getters dereference hero, so it has to be set before they are
 * called. Saving and the stat getters hand a text to NotBuilt and then give a fixed answer without
 * reading the player's state.
 */
#include "data/store/DataManager.h"

#include "foundation/core/NotBuilt.h"

namespace {

// Keeps the order of the source. The list is new but the pointers are shared, so editing a record
// through the result changes the stored one, while removing an entry from the result does not.
template <class T>
std::vector<std::shared_ptr<T>> Shown(const std::vector<std::shared_ptr<T>>& records) {
  std::vector<std::shared_ptr<T>> shown;
  // The entries themselves must not be null; only a missing MetaData is tested, and such a record
  // counts as not shown. The test has to come first because show is read through that pointer.
  for (const auto& record : records)
    if (record->MetaData() && record->MetaData()->show) shown.push_back(record);
  return shown;
}

// Slots count from 1. Pointers are passed so that only the chosen list is copied, not all five.
std::vector<int> Preset(int slot, std::initializer_list<const NullableList<int>*> presets) {
  // Slot 0, a negative slot or, with five presets, slot 6 gives an empty list instead of reading
  // past the ends.
  if (slot < 1 || slot > static_cast<int>(presets.size())) return {};
  // Slot 3 reads index 2. The result is a separate vector, so changing it leaves the hero's preset
  // alone.
  return *presets.begin()[slot - 1];
}

}  // namespace

DataManager::Records<HeroesData> DataManager::Heroes() const { return Shown(heroes); }

DataManager::Records<HeroesFriendshipData> DataManager::HeroesFriendships() const {
  return Shown(heroesFriendship);
}

void DataManager::SaveData(DataType, std::function<void(bool)> onComplete, bool) {
  NotBuilt("sends the changed categories to the server");
  // The answer comes before SaveData returns, so the caller's state must be ready for it by the
  // time of the call. The test is needed because calling an empty std::function throws
  // std::bad_function_call.
  if (onComplete) onComplete(false);
}

std::vector<int> DataManager::GetSkillList(int slot) const {
  // The order of the list is the mapping from slot to preset; moving an entry would silently give
  // players another preset.
  return Preset(slot, {&hero->sS1, &hero->sS2, &hero->sS3, &hero->sS4, &hero->sS5});
}

std::vector<int> DataManager::GetRuneList(int slot) const {
  return Preset(slot, {&hero->rS1, &hero->rS2, &hero->rS3, &hero->rS4, &hero->rS5});
}

std::vector<int> DataManager::GetHeroesList(int slot) const {
  return Preset(slot, {&hero->hS1, &hero->hS2, &hero->hS3, &hero->hS4, &hero->hS5});
}

// With sSlot 2 this reads sS2; a stored slot outside 1 to 5 gives an empty list.
std::vector<int> DataManager::GetCurrentSkillList() const { return GetSkillList(hero->sSlot); }
// Runes follow rSlot, not sSlot, so the two presets switch independently.
std::vector<int> DataManager::GetCurrentRuneList() const { return GetRuneList(hero->rSlot); }
int DataManager::GetCurrentSkin() const { return hero->skin; }

void DataManager::ResetSpirit() { NotBuilt("ResetSpirit"); }

void DataManager::ResetFrozenSpirit() { NotBuilt("ResetFrozenSpirit"); }

void DataManager::ResetSpringSpirit() { NotBuilt("ResetSpringSpirit"); }

BigInteger DataManager::GetHeroAtk(bool) const {
  NotBuilt("GetHeroAtk");
  return 0;
}

BigInteger DataManager::GetHeroDefense(bool) const {
  NotBuilt("GetHeroDefense");
  return 0;
}

BigInteger DataManager::GetHeroHp(bool) const {
  NotBuilt("GetHeroHp");
  return 0;
}

BigInteger DataManager::GetHeroHeal(bool) const {
  NotBuilt("GetHeroHeal");
  return 0;
}

double DataManager::GetHeroCriticalPower(bool) const {
  NotBuilt("GetHeroCriticalPower");
  return 0;
}

double DataManager::GetHeroAtkSpeed(double, bool) const {
  NotBuilt("GetHeroAtkSpeed");
  return 0;
}

float DataManager::GetHeroCriticalRate(bool) const {
  NotBuilt("GetHeroCriticalRate");
  return 0;
}

double DataManager::GetHeroSuperCriticalRate(bool) const {
  NotBuilt("GetHeroSuperCriticalRate");
  return 0;
}

double DataManager::GetHeroUltraCriticalRate(bool) const {
  NotBuilt("GetHeroUltraCriticalRate");
  return 0;
}

double DataManager::GetHeroHyperCriticalRate() const {
  NotBuilt("GetHeroHyperCriticalRate");
  return 0;
}

int DataManager::GetHeroMana() const {
  NotBuilt("GetHeroMana");
  return 0;
}

int DataManager::GetHeroManaHeal() const {
  NotBuilt("GetHeroManaHeal");
  return 0;
}

double DataManager::GetHeroDamageReduce(bool) const {
  NotBuilt("GetHeroDamageReduce");
  return 0;
}

float DataManager::GetBonusBossAtkRate() const {
  NotBuilt("GetBonusBossAtkRate");
  return 0;
}

float DataManager::GetAvoidHitRate() const {
  NotBuilt("GetAvoidHitRate");
  return 0;
}

float DataManager::GetCooldownBuffBySkillID(const std::shared_ptr<SkillData>&) const {
  NotBuilt("GetCooldownBuffBySkillID");
  return 1;
}
