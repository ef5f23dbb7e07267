#pragma once

#include <memory>

#include "data/records/EquipmentData.h"

// Identical items offered or chosen as material for levelling another one.
struct UpgradeItemData {
  std::shared_ptr<EquipmentData> data;
  int count = 0;
  bool isTargetItem = false;  // chosen
  int equipExp = 0;           // that one of them gives

  UpgradeItemData(std::shared_ptr<EquipmentData> data, int count, bool isTargetItem);
};
