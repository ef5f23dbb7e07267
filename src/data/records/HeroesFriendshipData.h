#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/GrowthRows.h"

// A bond between companions.
struct HeroesFriendshipData : SpecRecord<HeroesFriendshipMetaData> {
  int id = 0;
  int lv = 0;  // 0: not yet formed

  HeroesFriendshipData() = default;
  explicit HeroesFriendshipData(const HeroesFriendshipMetaData* row);
  explicit HeroesFriendshipData(const std::shared_ptr<HeroesFriendshipData>& source);

  float StatRate() const;
  std::string GetStatDesc() const;  // of level 1 while not yet formed
  void UpdateSpecData();

  FIELDS(HeroesFriendshipData, id, lv)
};
