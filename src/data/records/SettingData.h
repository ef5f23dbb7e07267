#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// Choices that follow the player to any device.
struct SettingData {
  // Sets and items that go straight into the collection book.
  NullableList<int> autoCollectSet = nullptr, autoCollectItem = nullptr;
  int masteryPresetId = 0;
  int adVCnt = 0;     // reward videos watched
  bool fpo = false;   // the first companion's scene was seen
  bool fmmo = false;  // the equipment chest's guide was shown

  bool IsAutoCollectEquipmentSet(int setId) const;
  bool IsAutoCollectEquipmentItem(int itemId) const;
  void SetAutoCollectEquipmentSet(int setId, bool bAutoCollect);
  void SetAutoCollectEquipmentItem(int itemId, bool bAutoCollect);

  FIELDS(SettingData, autoCollectSet, autoCollectItem, masteryPresetId, adVCnt, fpo, fmmo)
};
