#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/GrowthRows.h"

// A mastery, with a level for each preset.
struct MasteryData : SpecRecord<MasteryMetaData> {
  static inline int presetId = 0;  // the active preset, of all masteries at once

  int id = 0;
  int lv = 0;       // of the old layout
  int version = 0;  // 0: the old layout
  NullableList<int> level;

  MasteryData() = default;
  explicit MasteryData(const MasteryMetaData* row);

  // A preset that doesn't exist is logged and gives 0.
  int GetLevel() const { return GetLevel(presetId); }
  int GetLevel(int explicitPresetId) const;
  void AddLevel(int count);
  void SetLevel(int newLevel);
  int ResetLevel();  // answers the level it had

  float DamageRate() const { return DamageRateAt(GetLevel()); }
  float DamageRateAt(int atLevel) const;  // 0 at level 0
  // What the one with that id adds; 0 without a level.
  static float StatOf(const std::vector<std::shared_ptr<MasteryData>>& masteries, int id,
                      int explicitPresetId);
  std::string GetMasteryDescData() const;
  bool TryConvertNewVertion();
  void UpdateSpecData();

  FIELDS(MasteryData, id, lv, version, level)

 private:
  bool HasPreset(int preset) const;
};
