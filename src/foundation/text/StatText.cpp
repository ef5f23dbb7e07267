/*
 * Turns stats, equipment options and reward types into text in the player's language. Two constant
 * tables pair each listed key with a LanguageID, and the text itself is fetched at each call.
 * Values of type NUMBER are shown as they are or rounded to a whole number, while the others are
 * fractions shown as percentages. Number and Format from StringUtil do the writing, so the decimal
 * marks follow the language set there.
 */
#include "foundation/text/StatText.h"

#include <cmath>

#include "data/spec/EquipmentRows.h"
#include "data/spec/LanguageManager.h"
#include "foundation/core/ColorUtil.h"
#include "foundation/text/StringUtil.h"

namespace {

// Holds the id rather than the text, which lets the table be constexpr and leaves the language
// open until the call.
struct StatName {
  StatKey key;
  LanguageID text;
};
// The order has no meaning, since the search is by key. A stat that is missing here still gets its
// amount written, but with an empty name before the colon.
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

struct RewardName {
  RewardType type;
  LanguageID text;
};
// Text ids can't be derived from the type's name: EQUIP takes the name of a tab, HEROES_KEY that
// of a shop entry, and MAZE_KEY is shown as COMMON_TORCH. A new reward type needs its own row, or
// GetRewardName returns an empty string.
constexpr RewardName kRewardNames[] = {
    {RewardType::COIN, LanguageID::COMMON_COIN},
    {RewardType::JEWEL, LanguageID::COMMON_JEWEL},
    {RewardType::EQUIP, LanguageID::TAB_INVEN},
    {RewardType::SKILLBOOK, LanguageID::COMMON_SKILLBOOK},
    {RewardType::RUNE, LanguageID::TAB_RUNE},
    {RewardType::CHEST, LanguageID::COMMON_CHEST},
    {RewardType::STONE, LanguageID::COMMON_STONE},
    {RewardType::SCROLL, LanguageID::COMMON_OPTION_LOCK_SCROLL},
    {RewardType::TEAR, LanguageID::COMMON_GRIND_STONE},
    {RewardType::TOKEN_EQUIP, LanguageID::COMMON_NPC_TOKEN_BLACKSMITH},
    {RewardType::TOKEN_DUNGEON, LanguageID::COMMON_NPC_TOKEN_DUNGEON},
    {RewardType::TOKEN_REBIRTH, LanguageID::COMMON_NPC_TOKEN_REBIRTH},
    {RewardType::EGG_RED, LanguageID::COMMON_EGG_RED},
    {RewardType::EGG_GREEN, LanguageID::COMMON_EGG_GREEN},
    {RewardType::EGG_BLUE, LanguageID::COMMON_EGG_BLUE},
    {RewardType::EGG_GOLD, LanguageID::COMMON_EGG_GOLD},
    {RewardType::MIMIC_KEY, LanguageID::COMMON_MIMIC_KEY},
    {RewardType::SOUL_STONE, LanguageID::COMMON_SOULSTONE},
    {RewardType::HEROES_KEY, LanguageID::SHOP_NAME_HEROS_KEY},
    {RewardType::SWEEP_KEY, LanguageID::COMMON_SWEEP_TICKET},
    {RewardType::MAZE_KEY, LanguageID::COMMON_TORCH},
    {RewardType::RUNE_PIECE, LanguageID::COMMON_RUNE_PIECE},
    {RewardType::SPIRIT, LanguageID::COMMON_FOREST_SOUL},
    {RewardType::FROZEN_SPIRIT, LanguageID::COMMON_FROZEN_SOUL},
    {RewardType::SKIN_PIECE, LanguageID::COMMON_SKIN}};

}  // namespace

// Builds "name : amount". A NUMBER goes through the float overload of Number, which prints seven
// significant digits, so 0.1f reads 0.1.
std::string StringUtil::StatKeyToText(StatKey statKey, ValueType valueType, float value) {
  // The none key stands for no stat at all, so not even a colon is written.
  if (statKey == StatKey::none) return {};
  std::string name;
  for (const StatName& stat : kStatNames)
    if (stat.key == statKey) name = LanguageManager::GetText(stat.text);
  // These two are written as an addition, "name : +3", the others as a plain value.
  const bool added = statKey == StatKey::grind || statKey == StatKey::maze_key;
  // Rounds to a tenth of a percent: 0.1234 becomes 123.4, then 123, then 12.3%. Halves go to the
  // even neighbour in the default rounding mode, so 0.0625 gives 6.2%. Dividing by the double 10.0
  // picks the double overload of Number, whose 15 digits still print 12.3 plainly.
  const std::string amount = valueType == ValueType::NUMBER
                                 ? Number(value)
                                 : Number(std::nearbyint(value * 1000.0f) / 10.0) + "%";
  return name + (added ? " : +" : " : ") + amount;
}

// The option's own description is the pattern: {0} receives the colour string chosen by grade, {1}
// the value.
std::string StringUtil::EquipmentAdditionOptionToText(const EquipAdditionalMetaData& metaData) {
  const std::string color = ColorUtil::GetAdditionalColorString(static_cast<float>(metaData.grade));
  // The conversion to an integer makes Format write whole digits without a decimal mark or
  // grouping.
  if (metaData.value_type == ValueType::NUMBER)
    return Format(metaData.GetDesc(), color,
                  engine::ToInt64(std::nearbyint(static_cast<double>(metaData.value))));
  // 0.25 is handed over as 25; no percent sign is added here.
  return Format(metaData.GetDesc(), color, metaData.value * 100.0f);
}

std::string StringUtil::GetRewardName(RewardType rwType) {
  for (const RewardName& reward : kRewardNames)
    if (reward.type == rwType) return LanguageManager::GetText(reward.text);
  // A type without a row has no name, which callers see as an empty string.
  return {};
}
