/*
 * Ties an achievement's progress to its spec row, on construction or again by id.
 */
#include "data/records/progress/AchievementData.h"

#include "data/spec/SpecDataManager.h"

AchievementData::AchievementData(const AchievementMetaData* row) : id(row->id) { metaData = row; }

void AchievementData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetAchievementData(id);
}
