/*
 * Lays out the spec rows for levels, skills, runes, masteries, companions and skins. The rows for
 * level experience, companion upgrades and character growth extend GameMetaData, the others
 * LocalizedMetaData, and each hands its base and its own members to FIELDS_OF. The members start
 * at zero or empty, so a value that the data doesn't give reads as that. Skins need a second step:
 * their lists come from UpdateList, after the numbered fields are filled in.
 */
#pragma once

#include <vector>

#include "data/spec/Kinds.h"
#include "data/spec/MetaData.h"

// How the hero and the companions grow.

struct LevelExpMetaData : GameMetaData {
  int lv = 0;
  // 64 bits wide, unlike the last and exp of EquipExpMetaData, so totals above 2,147,483,647 fit.
  int64_t last = 0, exp = 0;

  FIELDS_OF(LevelExpMetaData, GameMetaData, lv, last, exp)
};

struct SkillMetaData : LocalizedMetaData {
  int mana = 0, unlock_lv = 0;
  float base_rate = 0, inc_rate = 0, cool = 0;
  int need_exp = 0;  // books for each level already reached
  float ex_val1 = 0;
  int col_id = 0;  // the equipment set whose collection adds the second effect
  int col_name_key = 0, col_desc_key = 0;
  float col_ex_val1 = 0;
  // The second effect has its own value type and rates, apart from value_type, base_rate and
  // inc_rate of the first; mixing the two sets would scale the wrong effect.
  ValueType col_value_type{};
  float col_base_rate = 0, col_inc_rate = 0;
  SkillType type{};
  ValueType value_type{};

  FIELDS_OF(SkillMetaData, LocalizedMetaData, mana, unlock_lv, base_rate, inc_rate, cool, need_exp,
            ex_val1, col_id, col_name_key, col_desc_key, col_ex_val1, col_value_type, col_base_rate,
            col_inc_rate, type, value_type)
  NAMED_FIELDS(col_value_type, type, value_type)
};

struct RuneMetaData : LocalizedMetaData {
  float base_rate = 0, inc_rate = 0;
  int need_exp = 0, unlock_lv = 0, value = 0, grade = 0;
  RuneType type{};
  ValueType value_type{};
  IconType iconType{};

  // The caller passes the rate because the row holds base_rate and inc_rate but no current level.
  // Being const, it leaves the row as it was.
  std::string DescAt(float rate) const;  // the description with this rate in it

  FIELDS_OF(RuneMetaData, LocalizedMetaData, base_rate, inc_rate, need_exp, unlock_lv, value, grade,
            type, value_type, iconType)
  NAMED_FIELDS(type, value_type, iconType)
};

struct MasteryMetaData : LocalizedMetaData {
  float base_rate = 0, inc_rate = 0;
  int tear = 0;
  MasteryType type{};
  ValueType value_type{};
  int next_level = 0, max_level = 0;

  FIELDS_OF(MasteryMetaData, LocalizedMetaData, base_rate, inc_rate, tear, type, value_type,
            next_level, max_level)
  NAMED_FIELDS(type, value_type)
};

struct HeroesMetaData : LocalizedMetaData {
  int rarity = 0, rarity_inc = 0;
  bool isMelee = false;
  float base_rate = 0;
  int skill_name_key = 0, skill_desc_key = 0;
  bool show = false;
  int grade = 0;
  float base_rate_multiple = 0;
  HeroesSkillID skill_id{};
  float skill_cd = 0;
  ValueType skill_value_type{};
  float skill_base_rate = 0, skill_inc_rate = 0;
  // A second set of value type and rates, so that one skill can carry two numbers of different
  // kinds. Read the _2 fields together.
  ValueType skill_value_type_2{};
  float skill_base_rate_2 = 0, skill_inc_rate_2 = 0;
  int weight = 0;

  FIELDS_OF(HeroesMetaData, LocalizedMetaData, rarity, rarity_inc, isMelee, base_rate,
            skill_name_key, skill_desc_key, show, grade, base_rate_multiple, skill_id, skill_cd,
            skill_value_type, skill_base_rate, skill_inc_rate, skill_value_type_2,
            skill_base_rate_2, skill_inc_rate_2, weight)
  NAMED_FIELDS(skill_id, skill_value_type, skill_value_type_2)
};

struct HeroesUpgradeMetaData : GameMetaData {
  int grade = 0;
  int exp = 0;  // pieces for the next star
  int enhance = 0;
  CurrencyType currency_type{};
  // Counted in currency_type, so neither says much without the other.
  int price = 0;
  float probability = 0, stat_per = 0;

  FIELDS_OF(HeroesUpgradeMetaData, GameMetaData, grade, exp, enhance, currency_type, price,
            probability, stat_per)
  NAMED_FIELDS(currency_type)
};

struct HeroesFriendshipMetaData : LocalizedMetaData {
  StatKey stat_key{};
  bool show = false;
  float value = 0;
  ValueType value_type{};
  float base_rate = 0, inc_rate = 0;
  // Five fixed places instead of a list; one that the data doesn't fill stays 0, which code that
  // walks them has to expect.
  int hero1 = 0, hero2 = 0, hero3 = 0, hero4 = 0, hero5 = 0;

  FIELDS_OF(HeroesFriendshipMetaData, LocalizedMetaData, stat_key, show, value, value_type,
            base_rate, inc_rate, hero1, hero2, hero3, hero4, hero5)
  NAMED_FIELDS(stat_key, value_type)
};

struct CharGrowthMetaData : GameMetaData {
  // Inclusive, unlike lv_max: a row with 1 and 10 covers levels 1 to 9, and level 10 belongs to a
  // row that starts there.
  int lv_min = 0;
  int lv_max = 0;  // exclusive
  int atk = 0, hp = 0, dp = 0, hp_gen = 0;
  float crit_dmg = 0;

  FIELDS_OF(CharGrowthMetaData, GameMetaData, lv_min, lv_max, atk, hp, dp, hp_gen, crit_dmg)
};

struct SkinMetaData : LocalizedMetaData {
  std::string asset_id;
  int rarity = 0, grade = 0, completeCount = 0, cnt_inc = 0, max_level = 0, display_order = 0;
  // The first of three groups with the same five fields. A further group would need its members
  // here, its names in FIELDS_OF and its part in UpdateList.
  SkinAdjustType adjust_1{};
  StatKey option_1{};
  float value_1 = 0, value_inc_1 = 0;
  ValueType value_type_1{};
  SkinAdjustType adjust_2{};
  StatKey option_2{};
  float value_2 = 0, value_inc_2 = 0;
  ValueType value_type_2{};
  SkinAdjustType adjust_3{};
  StatKey option_3{};
  float value_3 = 0, value_inc_3 = 0;
  ValueType value_type_3{};
  // The three groups become five lists, one for each kind of field. They are empty in a fresh row.
  std::vector<SkinAdjustType> adjustList;  // made of the numbered fields on installation
  std::vector<StatKey> optionList;
  std::vector<float> valueList, valueIncList;
  std::vector<ValueType> valueTypeList;

  // Must run after the numbered fields are set, and again if one of them changes, as the lists
  // hold copies.
  void UpdateList();

  // Names only the numbered fields; the lists are left out because they are derived from these.
  FIELDS_OF(SkinMetaData, LocalizedMetaData, asset_id, rarity, grade, completeCount, cnt_inc,
            max_level, display_order, adjust_1, option_1, value_1, value_inc_1, value_type_1,
            adjust_2, option_2, value_2, value_inc_2, value_type_2, adjust_3, option_3, value_3,
            value_inc_3, value_type_3)
};
