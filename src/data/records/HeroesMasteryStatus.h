/*
 * Holds the companion bonuses worked out for one mastery preset as plain numbers, so a hero
 * snapshot can carry the results without the mastery records.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/engine.h"
#include "engine/json/Fields.h"

struct MasteryData;

// What the commander's masteries add to the companions.
struct HeroesMasteryStatus {
  // All bonuses start at 0, so a status built without masteries holds none.
  float atk = 0, atkSpeed = 0, atkRange = 0, mvSpeed = 0, atkBoss = 0, atkSkill = 0, rdcCT = 0;
  int extSlot = 0;

  HeroesMasteryStatus() = default;
  HeroesMasteryStatus(int explicitPresetId,
                      const std::vector<std::shared_ptr<MasteryData>>& masteries) {
    SetData(explicitPresetId, masteries);
  }
  void SetData(int explicitPresetId, const std::vector<std::shared_ptr<MasteryData>>& masteries);

  FIELDS(HeroesMasteryStatus, atk, atkSpeed, atkRange, mvSpeed, atkBoss, atkSkill, rdcCT, extSlot)
};
