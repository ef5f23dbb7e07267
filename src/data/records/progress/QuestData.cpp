/*
 * Connects quest progress with its spec row, on construction or by id.
 */
#include "data/records/progress/QuestData.h"

#include "data/spec/SpecDataManager.h"

QuestData::QuestData(const QuestMetaData* row) : id(row->id) { metaData = row; }

void QuestData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetQuestData(id); }
