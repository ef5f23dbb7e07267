/*
 * Ties a camp character's record to its table row by id.
 */
#include "data/records/NpcData.h"

#include "data/spec/SpecDataManager.h"

NpcData::NpcData(const NpcMetaData* row) : id(row->id) { metaData = row; }

void NpcData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetNpcMetaData(id); }
