#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/QuestRows.h"

// A character of the camp and what it does by itself.
struct NpcData : SpecRecord<NpcMetaData> {
  int id = 0;
  bool on = false, free = false;
  int ticket = 0;  // one for each thing it does
  int64_t nextAdT = 0;
  NullableList<int> grades, slots;         // the equipment it feeds, and the places it levels
  int coinLv = 0, equipLv = 0, expLv = 0;  // dungeon levels it enters
  int targetDiff = 0, targetStage = 20;    // when it rebirths
  int rebirthDiff = 1;

  NpcData() = default;
  explicit NpcData(const NpcMetaData* row);
  void UpdateSpecData();

  FIELDS(NpcData, id, on, free, ticket, nextAdT, grades, slots, coinLv, equipLv, expLv, targetDiff,
         targetStage, rebirthDiff)
};
