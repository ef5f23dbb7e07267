/*
 * Keeps the companions beside the hero in step with the player's chosen party and with the one a
 * friend has lent. InstantiateHeroes clears the list and places everyone anew, while ChangeHeroes
 * removes and adds only what differs. Both go through PlaceHeroes, which puts each new companion
 * into heroesList, and the stat and skill updates then walk that list.
 */
#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "data/records/HeroesData.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kYubi = 40007;

// The store's own totals. Nothing keeps them alive, since the fight ends before the store does.
std::shared_ptr<const HeroesMasteryStatus> PlayersMasteries() {
  auto* player = DataManager::Instance();
  // An empty owner gives a pointer that counts and frees nothing; without a player it is null.
  return {std::shared_ptr<void>(), player ? &player->heroesMasteryStatus : nullptr};
}

std::shared_ptr<HeroesData> Owned(int id) {
  for (auto& record : DataManager::Instance()->Heroes())
    if (record->metaData && record->metaData->id == id) return record;
  return nullptr;
}

std::shared_ptr<HeroesData> FrozenFriend() {
  const auto* game = Battle::Now();
  return game ? game->FrozenFriendHero : nullptr;
}

}  // namespace

Heroes* Hero::PlaceHeroes(const std::shared_ptr<HeroesData>& record, int spread, bool onHero) {
  auto* map = CurrentMap();
  glm::vec3 place = Position();
  // Five units along the hero's own negative x axis, so the side turns with him; the scatter
  // follows the world's x and z and leaves the height alone.
  if (!onHero)
    place += -5.0f * Unit(object->Rotation() * glm::vec3(1, 0, 0)) +
             glm::vec3(Random::Range(-spread, spread), 0, Random::Range(-spread, spread));
  auto* companion = CreateHeroes(record->id, map ? map->SpawnTransform() : object->Parent(), place,
                                 object->Rotation());
  companion->InitHeroData(this, record, PlayersMasteries());
  heroesList.push_back(companion);
  return companion;
}

void Hero::InstantiateHeroes() {
  auto* player = DataManager::Instance();
  if (isSwitchedSkin || !player || !player->hero) return;
  for (auto& companion : heroesList)
    if (companion) Destroy(companion->object);
  heroesList.clear();
  for (int id : player->GetCurrentHeroesList())
    if (id != 0)
      if (const auto record = Owned(id)) PlaceHeroes(record, 5, Battle::Mode().isNarrow);
  if (const auto lent = FrozenFriend()) PlaceHeroes(lent, 3, false);
}

void Hero::ChangeHeroes() {
  auto* player = DataManager::Instance();
  if (!player || !player->hero) return;
  const auto party = player->GetCurrentHeroesList();
  const auto lent = FrozenFriend();
  bool changed = false;
  // An emptied reference is dropped without counting as a change. If its id is still in the party,
  // the loop below places that companion again, and this counts.
  std::erase_if(heroesList, [&](auto& companion) {
    if (!companion) return true;
    // A friend's companion may have the id of one of the party's own.
    if (companion->heroesData == lent && lent) return false;
    if (std::find(party.begin(), party.end(), companion->heroesData->metaData->id) != party.end())
      return false;
    Destroy(companion->object);
    return changed = true;
  });
  for (int id : party) {
    if (id == 0) continue;
    // Empty references are gone by now, so none is tested here. The lent companion is passed over,
    // or one with the same id would keep the party's own from being placed.
    const bool isHere = std::any_of(heroesList.begin(), heroesList.end(), [&](auto& companion) {
      return companion->heroesData != lent && companion->heroesData->metaData->id == id;
    });
    if (isHere) continue;
    if (const auto record = Owned(id)) {
      PlaceHeroes(record, 3, false);
      changed = true;
    }
  }
  if (lent && std::none_of(heroesList.begin(), heroesList.end(),
                           [&](auto& companion) { return companion->heroesData == lent; }))
    PlaceHeroes(lent, 3, false);
  if (changed) Battle::PartyChanged();
}

void Hero::RefreshHeroesStat() {
  for (auto& companion : heroesList)
    if (companion) companion->RefreshStat();
}

void Hero::UpdateDarkKnightSkillStat(bool isOn, float rate) {
  for (auto& companion : heroesList)
    if (companion) companion->UpdateDarkKnightStat(isOn, rate);
}

void Hero::UpdateYubiSkillStat(bool isOn, float rate) {
  // The companion with the id kYubi is told false even while the others are told true.
  for (auto& companion : heroesList)
    if (companion) companion->UpdateYubiStat(isOn && companion->heroesData->id != kYubi, rate);
}
