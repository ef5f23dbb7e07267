/*
 * Attaches the guide mission's spec row, straight from a row or looked up by id.
 */
#include "data/records/progress/GuideMissionData.h"

#include "data/spec/SpecDataManager.h"

GuideMissionData::GuideMissionData(const GuideMissionMetaData* row) : id(row->id) {
  metaData = row;
}

void GuideMissionData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetGuideMissionMetaData(id);
}
