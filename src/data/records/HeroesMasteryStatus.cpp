/*
 * Gathers the companions' bonuses from the masteries of one preset. SetData assigns each value
 * anew rather than adding to it, so it can be called again after a change of preset or level.
 */
#include "data/records/HeroesMasteryStatus.h"

#include "data/records/MasteryData.h"
#include "data/spec/Kinds.h"
#include "engine/math/Rounding.h"

void HeroesMasteryStatus::SetData(int explicitPresetId,
                                  const std::vector<std::shared_ptr<MasteryData>>& masteries) {
  auto stat = [&](MasteryID id) {
    return MasteryData::StatOf(masteries, static_cast<int>(id), explicitPresetId);
  };
  using enum MasteryID;
  // The first and second commander tiers add up; neither multiplies the other.
  atk = stat(mastery_commander_1_atk) + stat(mastery_commander_2_atk);
  atkSpeed = stat(mastery_commander_1_atkspd) + stat(mastery_commander_2_atkspd);
  atkRange = stat(mastery_commander_1_atkRange) + stat(mastery_commander_2_atkRange);
  mvSpeed = stat(mastery_commander_1_moveSpd) + stat(mastery_commander_2_moveSpd);
  atkBoss = stat(mastery_commander_1_bossDmg) + stat(mastery_commander_2_bossDmg);
  atkSkill = stat(mastery_commander_1_skillDmg) + stat(mastery_commander_2_skillDmg);
  rdcCT = stat(mastery_commander_1_coolReset) + stat(mastery_commander_2_coolReset);
  // Slots are whole, so this stat alone is rounded.
  extSlot = RoundToInt(stat(mastery_commander_3_addSlot));
}
