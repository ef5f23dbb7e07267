/*
 * Turns an item's abilities and its active options into texts of several lines for the equipment
 * panels, with a line break between lines but none after the last, so that an item with nothing to
 * show gives an empty string.
 */
#include "tabs/equipment/EquipmentText.h"

#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/text/StatText.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"

std::string EquipmentAbilities(const EquipmentData& item, int moreLevels, int moreEnhanced) {
  // A scratch item of the same kind takes the raised values, so the real one stays untouched:
  // level 7 with 3 more is computed as level 10.
  EquipmentData shown(item.metaData);
  shown.lv = item.lv + moreLevels;
  shown.e = item.e + moreEnhanced;
  std::string lines;
  auto add = [&lines](LanguageID id, double value, int decimals) {
    if (value <= 0) return;
    value = Quarnel::Utils::RoundDouble(value, decimals);
    // Below 100000 the number is written out; from there on it takes the short form.
    lines += StringUtil::Format(LanguageManager::GetText(id),
                                value < 100000 ? StringUtil::Number(value, "#,##0.##")
                                               : StringUtil::DoubleToShortString(value)) +
             "\n";
  };
  // Rates are fractions and become percentages, 0.125 giving 12.5; the two mana values go in as
  // they are.
  add(LanguageID::EQUIP_ABILITY_ATK_RATE, shown.Atk() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_ATK_SPEED, shown.AtkSpeed() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_CRI_RATE, shown.CriRate() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_CRI_POWER, shown.CriPower() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_HP_RATE, shown.Hp() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_HP_HEAL_RATE, shown.HpHeal() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_MANA, shown.Mana(), 0);
  add(LanguageID::EQUIP_ABILITY_MANA_HEAL, shown.ManaRate(), 1);
  add(LanguageID::EQUIP_ABILITY_DEFENSE_RATE, shown.Defese() * 100, 2);
  add(LanguageID::EQUIP_ABILITY_DAMAGE_RED, shown.DamageReduce() * 100, 2);
  if (!lines.empty()) lines.pop_back();
  return lines;
}

std::string EquipmentOptions(const EquipmentData& item) {
  const auto& options = item.presetId == 0 ? item.a : item.presetId == 1 ? item.b : item.c;
  std::string lines;
  // An id without a row adds no line.
  for (int id : options)
    if (const auto* row = SpecDataManager::Instance()->GetEquipAdditionalMetaData(id))
      lines += StringUtil::EquipmentAdditionOptionToText(*row) + "\n";
  if (!lines.empty()) lines.pop_back();
  return lines;
}
