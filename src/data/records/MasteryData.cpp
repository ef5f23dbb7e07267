/*
 * Keeps a mastery's level for each preset and turns it into a damage rate and a text. Level reads
 * and writes first go through HasPreset, so a wrong index is logged and then read as 0 or ignored.
 * AddLevel, SetLevel and ResetLevel work on the static active preset, while StatOf takes the
 * preset from its caller.
 */
#include "data/records/MasteryData.h"

#include "data/records/PresetList.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"

MasteryData::MasteryData(const MasteryMetaData* row) : id(row->id) {
  metaData = row;
  // With version 0 and an empty list, this fills the list with zero levels and sets version to 1,
  // which the next line replaces.
  TryConvertNewVertion();
  version = NumberUtil::GetVersionAsNumber();
}

bool MasteryData::HasPreset(int preset) const {
  if (preset >= 0 && preset < static_cast<int>(level.size())) return true;
  LogError("mastery " + std::to_string(id) + " has no preset " + std::to_string(preset));
  return false;
}

int MasteryData::GetLevel(int explicitPresetId) const {
  return HasPreset(explicitPresetId) ? level[static_cast<size_t>(explicitPresetId)] : 0;
}

void MasteryData::AddLevel(int count) {
  if (HasPreset(presetId)) level[static_cast<size_t>(presetId)] += count;
}

void MasteryData::SetLevel(int newLevel) {
  if (HasPreset(presetId)) level[static_cast<size_t>(presetId)] = newLevel;
}

int MasteryData::ResetLevel() {
  return HasPreset(presetId) ? std::exchange(level[static_cast<size_t>(presetId)], 0) : 0;
}

// Linear from level 1: a base_rate of 0.1 and an inc_rate of 0.02 give 0.1 at level 1 and 0.1 +
// 0.02 * 4 = 0.18 at level 5.
float MasteryData::DamageRateAt(int atLevel) const {
  if (atLevel == 0) return 0;
  return metaData->base_rate + metaData->inc_rate * static_cast<float>(atLevel - 1);
}

std::string MasteryData::GetMasteryDescData() const {
  if (GetLevel() == metaData->max_level + 1)
    return LanguageManager::GetText(LanguageID::MSG_MAX_LEVEL);
  return StringUtil::Format(metaData->GetDesc(), StringUtil::Number(DamageRate() * 100, "0.#"));
}

bool MasteryData::TryConvertNewVertion() { return ConvertPresetList(level, version, lv); }

void MasteryData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetMasteryMetaData(id);
}

float MasteryData::StatOf(const std::vector<std::shared_ptr<MasteryData>>& masteries, int id,
                          int explicitPresetId) {
  for (const auto& mastery : masteries) {
    // The first record with the id decides the result; a duplicate further on isn't added.
    if (mastery->id != id) continue;
    const int level = mastery->GetLevel(explicitPresetId);
    return level == 0 ? 0 : mastery->DamageRateAt(level);
  }
  return 0;
}
