/*
 * Works out a skill's rates, name and text from its level and row. A collection skill takes its
 * name and text from separate columns of the row and adds a second rate.
 */
#include "data/records/SkillData.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/StringUtil.h"

namespace {

constexpr int kThreeValueSkill = 10004;  // its text takes a second effect and an extra value

// A TIME value is shown as it is, others as a percentage: 8 gives "8" for TIME, while 0.25 gives
// "25" for the rest.
std::string RateText(ValueType type, float rate) {
  if (type == ValueType::TIME) return std::to_string(RoundToInt(rate));  // as it lasts
  return std::to_string(RoundToInt(rate * 100));
}

}  // namespace

SkillData::SkillData(const SkillMetaData* row) : id(row->id) { metaData = row; }

// isCollectionSkill isn't taken over, so the new record is an ordinary skill until it is set.
SkillData::SkillData(const std::shared_ptr<SkillData>& source) : SkillData(source->metaData) {
  lv = source->lv;
}

float SkillData::DamageRate() const {
  // Levels 0 and 1 both give base_rate, as the number of steps never falls below 0.
  return metaData->base_rate + metaData->inc_rate * static_cast<float>(std::max(0, lv - 1));
}

float SkillData::ColDamageRate() const {
  if (!isCollectionSkill) return 0;
  return metaData->col_base_rate + metaData->col_inc_rate * static_cast<float>(std::max(0, lv - 1));
}

std::string SkillData::GetName() const {
  return isCollectionSkill ? LanguageManager::GetText(metaData->col_name_key) : metaData->GetName();
}

std::string SkillData::GetObjectID() const {
  // Keeps the two forms of a skill apart: 10004 gives "10004" or, as a collection skill,
  // "10004_c".
  return std::to_string(id) + (isCollectionSkill ? "_c" : "");
}

std::string SkillData::GetSkillDesc() const {
  const std::string rate = RateText(metaData->value_type, DamageRate());
  if (!isCollectionSkill) {
    if (id != kThreeValueSkill) return StringUtil::Format(metaData->GetDesc(), rate);
    // The 0 fills the place of the second effect, which an ordinary skill lacks, so the extra
    // value stays the third argument as in the collection text.
    return StringUtil::Format(metaData->GetDesc(), rate, 0, RoundToInt(metaData->ex_val1 * 100));
  }
  const std::string& text = LanguageManager::GetText(metaData->col_desc_key);
  const std::string second = RateText(metaData->col_value_type, ColDamageRate());
  if (id != kThreeValueSkill) return StringUtil::Format(text, rate, second);
  return StringUtil::Format(text, rate, second, RoundToInt(metaData->col_ex_val1 * 100));
}

void SkillData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetSkillMetaData(id); }
