#include "rules/StatCalculator.h"

#include "data/records/MasteryData.h"
#include "foundation/core/NotBuilt.h"

float StatCalculator::GetMasteryStatByID(int explicitPresetId,
                                         const std::vector<std::shared_ptr<MasteryData>>& masteries,
                                         int id) {
  for (const auto& mastery : masteries) {
    if (mastery->id != id) continue;
    const int level = mastery->GetLevel(explicitPresetId);
    return level == 0 ? 0 : mastery->DamageRateAt(level);
  }
  return 0;
}
