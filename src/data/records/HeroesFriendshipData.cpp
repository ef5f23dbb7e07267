/*
 * Computes a bond's bonus as base_rate times its level, and describes it for display.
 */
#include "data/records/HeroesFriendshipData.h"

#include "data/spec/SpecDataManager.h"
#include "data/text/StatText.h"

HeroesFriendshipData::HeroesFriendshipData(const HeroesFriendshipMetaData* row) : id(row->id) {
  metaData = row;
}

HeroesFriendshipData::HeroesFriendshipData(const std::shared_ptr<HeroesFriendshipData>& source)
    : HeroesFriendshipData(source->metaData) {
  lv = source->lv;
}

float HeroesFriendshipData::StatRate() const {
  return metaData->base_rate * static_cast<float>(lv);
}

std::string HeroesFriendshipData::GetStatDesc() const {
  // An unformed bond has a StatRate of 0, but its text uses at least level 1 to show what forming
  // it would bring.
  return StringUtil::StatKeyToText(metaData->stat_key, metaData->value_type,
                                   metaData->base_rate * static_cast<float>(std::max(lv, 1)));
}

void HeroesFriendshipData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetHeroesFriendshipMetaData(id);
}
