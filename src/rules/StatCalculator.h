#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"

struct MasteryData;

// Turns equipment, collections, masteries, runes and skins into the hero's numbers.
class StatCalculator {
 public:
  static inline float additionalHeoresSkillReset = 0;  // companions' shorter cooldown

  static engine::BigInteger GetAttr();  // combat power
  static float GetBonusHeroesAtk();
  static float GetSkillDamageRateByType(SkillType skillType, bool includeBuff);
  // 0 without the mastery or without a level in that preset.
  static float GetMasteryStatByID(int explicitPresetId,
                                  const std::vector<std::shared_ptr<MasteryData>>& masteries,
                                  int id);
};
