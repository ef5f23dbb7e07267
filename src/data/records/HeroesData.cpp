/*
 * Computes a companion's attack share and leader skill from its table row, its stars and its
 * leader level, and formats them for display. Star growth comes from a second table, looked up by
 * grade and enhance, where a missing step adds nothing. The text methods use the same rate
 * methods, so the numbers shown follow the ones computed.
 */
#include "data/records/HeroesData.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"

namespace {

// A PERCENT of 0.125 reads 12.5, a TIME is shown as it is, and a NUMBER is rounded down, 3.9 to 3.
// Any other type gives an empty text.
std::string RateText(ValueType type, float rate) {
  switch (type) {
    case ValueType::PERCENT:
      return StringUtil::Number(rate * 100, "0.#");
    case ValueType::TIME:
      return StringUtil::Number(rate, "0.#");
    case ValueType::NUMBER:
      return std::to_string(ToInt32(std::floor(rate)));
  }
  return {};
}

}  // namespace

HeroesData::HeroesData(const HeroesMetaData* row) : HeroesData(row, 0, 1) {}

// An id of 0 means the row's own id.
HeroesData::HeroesData(const HeroesMetaData* row, int enhanceLv, int leaderLv, int id)
    : id(id == 0 ? row->id : id), enhance(enhanceLv), leaderLevel(leaderLv) {
  metaData = row;
}

// The copy takes its id from the row and starts with Cool at 0.
HeroesData::HeroesData(const std::shared_ptr<HeroesData>& source)
    : HeroesData(source->metaData, source->enhance, source->leaderLevel) {
  exp = source->exp;
}

float HeroesData::InheritPercent() const {
  if (enhance == 0) return metaData->base_rate;
  // With base_rate 0.2, base_rate_multiple 0.5 and stat_per 2 the bonus is 1, so the share doubles
  // to 0.4.
  return metaData->base_rate + metaData->base_rate * GetEnhanceMultipleStat();
}

float HeroesData::GetEnhanceMultipleStat() const {
  const auto* step = SpecDataManager::Instance()->GetHeroUpgradeMeta(metaData->grade, enhance);
  return step ? metaData->base_rate_multiple * step->stat_per : 0;
}

int HeroesData::GetNeedExp() const {
  const auto* step = SpecDataManager::Instance()->GetHeroUpgradeMeta(metaData->grade, enhance);
  // 0 here means that the table has no step for this grade and star count.
  return step ? step->exp : 0;
}

int HeroesData::GetJewel() const { return metaData->grade * 10; }

std::string HeroesData::GetLeaderName() const {
  return LanguageManager::GetText(metaData->skill_name_key);
}

std::string HeroesData::GetLeaderDesc() const {
  return LanguageManager::GetText(metaData->skill_desc_key);
}

float HeroesData::leaderSkillRate() const {
  // Levels 0 and 1 both give the base: 0.1 with an increase of 0.02 is 0.1 at level 1 and 0.16 at
  // level 4.
  return metaData->skill_base_rate +
         metaData->skill_inc_rate * static_cast<float>(std::max(0, leaderLevel - 1));
}

float HeroesData::leaderSkillRate2() const {
  return metaData->skill_base_rate_2 +
         metaData->skill_inc_rate_2 * static_cast<float>(std::max(0, leaderLevel - 1));
}

std::string HeroesData::GetSkillDesc() const {
  const std::string first = RateText(metaData->skill_value_type, leaderSkillRate());
  // A second base rate of 0 marks a skill with one number, so only one argument is passed to the
  // text.
  if (metaData->skill_base_rate_2 == 0) return StringUtil::Format(GetLeaderDesc(), first);
  return StringUtil::Format(GetLeaderDesc(), first,
                            RateText(metaData->skill_value_type_2, leaderSkillRate2()));
}

std::string HeroesData::GetAtkText() const {
  // Rounded before it is multiplied: 0.126 becomes 0.13 and shows 26, not 25.
  const float percent = Quarnel::Utils::RoundFloat(InheritPercent(), 2) * 200;  // it counts twice
  return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_HEROES_BASIC_ATTACK_2),
                            StringUtil::Number(percent, "N0"));
}

void HeroesData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetHeroesMetaData(id); }
