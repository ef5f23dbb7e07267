/*
 * Builds the filtered lists of companions and bonds, and lets go of the skin listeners when the
 * store is destroyed.
 */
#include "rules/store/DataManager.h"

namespace {

// The list is new but shares its records, so changing a record changes the store's own.
template <class T>
std::vector<std::shared_ptr<T>> Shown(const std::vector<std::shared_ptr<T>>& records) {
  std::vector<std::shared_ptr<T>> shown;
  for (const auto& record : records)
    if (record->MetaData() && record->MetaData()->show) shown.push_back(record);
  return shown;
}

}  // namespace

DataManager::Records<HeroesData> DataManager::Heroes() const { return Shown(heroes); }

DataManager::Records<HeroesFriendshipData> DataManager::HeroesFriendships() const {
  return Shown(heroesFriendship);
}

void DataManager::OnDestroy() {
  GameObjectSingleton::OnDestroy();
  ChangedSkinDelegate.Clear();
}
