/*
 * Holds an owned rune's level and pieces; its rates and costs come from the attached row.
 */
#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/GrowthRows.h"

struct RuneData : SpecRecord<RuneMetaData> {
  int id = 0;
  int lv = 0;
  int exp = 0;  // pieces toward the next level

  RuneData() = default;
  explicit RuneData(const RuneMetaData* row);
  explicit RuneData(const std::shared_ptr<RuneData>& source);  // row and level only

  int Exp() const { return exp; }
  // Grows with the level: with a need_exp of 10, level 3 needs 30 pieces and level 0 needs none.
  int NeedExp() const { return lv * metaData->need_exp; }
  float DamageRate() const;
  std::string GetRuneDesc() const;
  void UpdateSpecData();

  FIELDS(RuneData, id, lv, exp)
};
