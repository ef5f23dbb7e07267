/*
 * Pairs a stored count with the spec row that holds its goal. metaData must point to a row before
 * Max, Rate or IsDone is called.
 */
#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/QuestRows.h"

// Progress of an achievement that wasn't turned into rewards yet.
struct AchievementData : SpecRecord<AchievementMetaData> {
  int id = 0;
  int64_t current = 0;

  AchievementData() = default;
  explicit AchievementData(const AchievementMetaData* row);

  int64_t Cur() const { return current; }
  int64_t Max() const { return metaData->value; }
  // Not capped: 15 of 10 gives 1.5.
  float Rate() const { return static_cast<float>(current) / static_cast<float>(metaData->value); }
  bool IsDone() const { return current >= metaData->value; }
  void UpdateSpecData();

  FIELDS(AchievementData, id, current)
};
