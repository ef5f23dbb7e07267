/*
 * Answers and changes which sets and items are collected automatically, using two id lists as
 * sets.
 */
#include "data/records/SettingData.h"

#include <algorithm>

namespace {

bool Contains(const std::vector<int>& list, int id) {
  return std::find(list.begin(), list.end(), id) != list.end();
}

// Adds an id only when it is absent and erases it only when present, so repeating a call changes
// nothing and adds no duplicate.
void Set(std::vector<int>& list, int id, bool on) {
  const auto found = std::find(list.begin(), list.end(), id);
  if (on && found == list.end())
    list.push_back(id);
  else if (!on && found != list.end())
    list.erase(found);
}

}  // namespace

bool SettingData::IsAutoCollectEquipmentSet(int setId) const {
  return Contains(autoCollectSet, setId);
}

bool SettingData::IsAutoCollectEquipmentItem(int itemId) const {
  return Contains(autoCollectItem, itemId);
}

void SettingData::SetAutoCollectEquipmentSet(int setId, bool bAutoCollect) {
  Set(autoCollectSet, setId, bAutoCollect);
}

void SettingData::SetAutoCollectEquipmentItem(int itemId, bool bAutoCollect) {
  Set(autoCollectItem, itemId, bAutoCollect);
}
