/*
 * Builds runes from a row or another rune and derives their rate and text.
 */
#include "data/records/RuneData.h"

#include "data/spec/SpecDataManager.h"

RuneData::RuneData(const RuneMetaData* row) : id(row->id) { metaData = row; }

RuneData::RuneData(const std::shared_ptr<RuneData>& source) : RuneData(source->metaData) {
  lv = source->lv;
}

float RuneData::DamageRate() const {
  // Level 0 counts like level 1: std::max keeps the steps at 0, so both give base_rate.
  return metaData->base_rate + metaData->inc_rate * static_cast<float>(std::max(0, lv - 1));
}

std::string RuneData::GetRuneDesc() const { return metaData->DescAt(DamageRate()); }

void RuneData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetRuneMetaData(id); }
