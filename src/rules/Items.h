#pragma once

#include <memory>

#include "data/records/EquipmentData.h"
#include "data/records/RewardData.h"

// New items, and what they are worth.
namespace Items {

const EquipExpMetaData* Level(int lv);  // null without such a level
// What a new hero wears there; null without one in the tables.
const EquipmentNewMetaData* First(EquipmentType type);
std::shared_ptr<EquipmentData> Make(const EquipmentNewMetaData& row, int lv = 1);
// The item with this id as a reward; throws without such a row.
std::shared_ptr<RewardData> Reward(RewardType type, int id, bool fromIAP, int lv = 1);
std::shared_ptr<RewardData> Reward(const EquipmentNewMetaData& row, bool fromIAP);
// The experience that an item without any gives as an essence.
int64_t ExtractExp(const EquipmentNewMetaData& row);

}  // namespace Items
