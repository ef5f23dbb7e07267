/*
 * Measures a mission's progress against its spec row, which must be attached before Count, Max or
 * IsDone.
 */
#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/QuestRows.h"

// The one guide mission at a time.
struct GuideMissionData : SpecRecord<GuideMissionMetaData> {
  int id = 0;
  int c = 0;       // progress
  bool r = false;  // rewarded

  GuideMissionData() = default;
  explicit GuideMissionData(const GuideMissionMetaData* row);

  // Capped for display: 7 of 5 gives 5.
  int Count() const { return std::min(c, metaData->value); }
  int Max() const { return metaData->value; }
  bool IsDone() const { return c >= metaData->value; }
  bool IsRewarded() const { return r; }
  void UpdateSpecData();

  FIELDS(GuideMissionData, id, c, r)
};
