#pragma once

#include <string>

#include "data/spec/Kinds.h"

struct EquipAdditionalMetaData;

namespace StringUtil {

std::string StatKeyToText(StatKey statKey, ValueType valueType, float value);  // "Attack : 12.3%"
std::string EquipmentAdditionOptionToText(const EquipAdditionalMetaData& metaData);
std::string GetRewardName(RewardType rwType);  // empty for the kinds without a name

}  // namespace StringUtil
