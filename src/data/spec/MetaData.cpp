/*
 * Works out what rows derive from their fields: localized texts, rune descriptions with their
 * number, and skin lists.
 */
#include "data/spec/MetaData.h"

#include "data/spec/GrowthRows.h"
#include "data/spec/LanguageManager.h"
#include "engine/math/Rounding.h"
#include "foundation/text/StringUtil.h"

std::string LocalizedMetaData::GetName() const { return LanguageManager::GetText(name_key); }
std::string LocalizedMetaData::GetDesc() const { return LanguageManager::GetText(desc_key); }

std::string RuneMetaData::DescAt(float rate) const {
  const std::string text = GetDesc();
  switch (value_type) {
    case ValueType::PERCENT:
      // Rounds to a tenth of a percent: 0.1234 becomes 123 and then 12.3.
      return StringUtil::Format(text, std::nearbyint(rate * 1000.0f) / 10.0f);
    case ValueType::TIME:
      return StringUtil::Format(text, RoundToInt(rate));
    default:
      return text;
  }
}

void SkinMetaData::UpdateList() {
  // Filled once, so later changes to the single fields do not reach the lists. Index 0 of each
  // list comes from the _1 fields.
  if (!adjustList.empty()) return;
  adjustList = {adjust_1, adjust_2, adjust_3};
  optionList = {option_1, option_2, option_3};
  valueList = {value_1, value_2, value_3};
  valueIncList = {value_inc_1, value_inc_2, value_inc_3};
  valueTypeList = {value_type_1, value_type_2, value_type_3};
}
