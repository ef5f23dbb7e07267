#pragma once

#include <string>

struct EquipmentData;

// What an item gives, one ability a line; with so many levels and enhancements more than it has.
std::string EquipmentAbilities(const EquipmentData& item, int moreLevels = 0, int moreEnhanced = 0);
// The options of its active preset, a line each.
std::string EquipmentOptions(const EquipmentData& item);
