/*
 * Turns stats and equipment options into lines of text in the current language. A stat gets its
 * name by way of a table from key to text id, followed by its amount; an equipment option brings
 * its own description, into which a colour and the amount are filled. In both, the value type
 * decides whether the value is shown as it is or as a fraction scaled to percent.
 */
#include "data/text/StatText.h"

#include <cmath>

#include "data/spec/EquipmentRows.h"
#include "data/spec/LanguageManager.h"
#include "foundation/text/ColorUtil.h"
#include "foundation/text/StringUtil.h"

namespace {

struct StatName {
  StatKey key;
  LanguageID text;
};
// Each key stands here once. A key without a row gets an empty name in StatKeyToText, so a new
// stat that is to be shown needs its row here.
constexpr StatName kStatNames[] = {{StatKey::atk, LanguageID::STAT_ATK},
                                   {StatKey::atk_speed, LanguageID::STAT_ATK_SPEED},
                                   {StatKey::cri_rate, LanguageID::STAT_CRI_RATE},
                                   {StatKey::cri_power, LanguageID::STAT_CRI_POWER},
                                   {StatKey::hp, LanguageID::STAT_HP},
                                   {StatKey::hp_gen, LanguageID::STAT_HP_HEAL},
                                   {StatKey::mana, LanguageID::STAT_MANA},
                                   {StatKey::mana_heal, LanguageID::STAT_MANA_HEAL},
                                   {StatKey::move, LanguageID::STAT_MOVE},
                                   {StatKey::defense, LanguageID::STAT_DEFENSE},
                                   {StatKey::damage_red, LanguageID::STAT_SKILL_RESIST},
                                   {StatKey::super_crit, LanguageID::STAT_SUPER_CRIT_RATE},
                                   {StatKey::gold, LanguageID::STAT_GOLD},
                                   {StatKey::rebirth, LanguageID::STAT_REBIRTH},
                                   {StatKey::exp, LanguageID::STAT_EXP_ACQUIRED},
                                   {StatKey::equip_drop, LanguageID::STAT_EQUIP_DROP},
                                   {StatKey::skill_damage, LanguageID::STAT_SKILL_DAMAGE},
                                   {StatKey::hero_atk_speed, LanguageID::STAT_HERO_ATK_SPEED},
                                   {StatKey::hero_atk, LanguageID::STAT_HERO_ATK},
                                   {StatKey::ultra_crit_rate, LanguageID::STAT_ULTRA_CRIT_RATE},
                                   {StatKey::hyper_crit_rate, LanguageID::STAT_HYPER_CRIT_RATE},
                                   {StatKey::grind, LanguageID::STAT_ADD_GRIND},
                                   {StatKey::hero_skill_damage, LanguageID::STAT_HERO_SKILL_DAMAGE},
                                   {StatKey::essence, LanguageID::STAT_ESSENCE_DROP_RATE},
                                   {StatKey::maze_key, LanguageID::STAT_ADD_MAZE_KEY},
                                   {StatKey::gold_capacity, LanguageID::STAT_GOLD_CAPACITY},
                                   {StatKey::hero_star_rate, LanguageID::STAT_HERO_STAR_RATE}};

}  // namespace

std::string StringUtil::StatKeyToText(StatKey statKey, ValueType valueType, float value) {
  if (statKey == StatKey::none) return {};
  std::string name;
  // The search runs on after a match, so with two rows for one key the later one would win.
  for (const StatName& stat : kStatNames)
    if (stat.key == statKey) name = LanguageManager::GetText(stat.text);
  // These two are marked as something that comes on top, with a plus sign before the amount.
  const bool added = statKey == StatKey::grind || statKey == StatKey::maze_key;
  // Whatever isn't a NUMBER counts as a fraction: 0.123 becomes 12.3 and is shown with at most one
  // decimal.
  const std::string amount =
      valueType == ValueType::NUMBER ? Number(value) : Percent(value * 100, "0.#");
  return name + (added ? " : +" : " : ") + amount;
}

// The description must take the colour as its first argument and the amount as its second, for
// both value types.
std::string StringUtil::EquipmentAdditionOptionToText(const EquipAdditionalMetaData& metaData) {
  const std::string color = ColorUtil::GetAdditionalColorString(static_cast<float>(metaData.grade));
  // Rounded before it becomes an integer, since a plain conversion would cut 2.9 down to 2. In the
  // default rounding mode halves go to the even neighbour, so 2.5 gives 2.
  if (metaData.value_type == ValueType::NUMBER)
    return Format(metaData.GetDesc(), color,
                  engine::ToInt64(std::nearbyint(static_cast<double>(metaData.value))));
  // Only the scaled number is passed, 0.5 as 50, so a percent sign has to come from the
  // description.
  return Format(metaData.GetDesc(), color, metaData.value * 100.0f);
}
