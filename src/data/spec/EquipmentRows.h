/*
 * Lays out the spec rows for equipment, its options and enhancement, collections, chests and the
 * mimic. Most rows extend LocalizedMetaData or GameMetaData and hand that base to FIELDS_OF along
 * with their own members; the two reward rows that stand alone use FIELDS and bring their own id.
 * Values derived from a row are worked out beside it: a chest computes its bounds on each call,
 * while the mimic's list has to be built by UpdateList once its numbered rates are filled in.
 */
#pragma once

#include <cmath>
#include <vector>

#include "data/spec/Kinds.h"
#include "data/spec/MetaData.h"

// Equipment, collections, chests and the mimic.

struct EquipmentNewMetaData : LocalizedMetaData {
  // The braces start the enum at zero, so a fresh row holds no undefined value.
  EquipmentType type{};
  std::string asset_id;
  int set_id = 0;
  int index = 0;  // accessories: which of the two places
  int grade = 0;
  int r_slot = 0;  // how many options it can have
  int rarity = 0;  // weight in chest draws
  int vip = 0;     // weight in single draws of a grade
  int backstreet = 0, raidshop = 0, package_id = 0, package_2_id = 0, package_3_id = 0,
      mimic_min_lv = 0, mimic_lv = 0;
  // A double keeps whole numbers exact up to 2^53, a float only up to 16,777,216, which matters
  // for the large stats and not for the rates.
  double atk = 0;
  float atk_speed = 0, cri_rate = 0, cri_power = 0;
  double hp = 0, hp_heal = 0;
  int mana = 0;
  float mana_heal = 0, move = 0;
  double defense = 0;
  float damage_red = 0, physSkill = 0, magicSkill = 0, divineSkill = 0, darkSkill = 0;
  std::string visible;  // "Y": may be drawn

  // A new member has to be added here too; one that is left out, like eq_rate of the mimic, isn't
  // a field of the row.
  FIELDS_OF(EquipmentNewMetaData, LocalizedMetaData, type, asset_id, set_id, index, grade, r_slot,
            rarity, vip, backstreet, raidshop, package_id, package_2_id, package_3_id, mimic_min_lv,
            mimic_lv, atk, atk_speed, cri_rate, cri_power, hp, hp_heal, mana, mana_heal, move,
            defense, damage_red, physSkill, magicSkill, divineSkill, darkSkill, visible)
  NAMED_FIELDS(type)
};

// Adds only set_id, the number that equipment, collection and chest rows carry as well.
struct EquipmentSetMetaData : LocalizedMetaData {
  int set_id = 0;

  FIELDS_OF(EquipmentSetMetaData, LocalizedMetaData, set_id)
};

// Shares many names with EquipmentNewMetaData but not all the types: atk is a double there and an
// int here, while mana is an int there and a float here.
struct CollectionMetaData : LocalizedMetaData {
  int set_id = 0, atk = 0;
  float atk_rate = 0, atk_speed = 0, cri_rate = 0, cri_power = 0;
  int hp = 0;
  float hp_heal = 0, mana = 0, mana_heal = 0, move = 0, defense = 0, damage_red = 0, physSkill = 0,
        magicSkill = 0, divineSkill = 0, darkSkill = 0;
  int bonus_name_key = 0;

  FIELDS_OF(CollectionMetaData, LocalizedMetaData, set_id, atk, atk_rate, atk_speed, cri_rate,
            cri_power, hp, hp_heal, mana, mana_heal, move, defense, damage_red, physSkill,
            magicSkill, divineSkill, darkSkill, bonus_name_key)
};

struct EquipAdditionalMetaData : LocalizedMetaData {
  AdditionalOptionType option_type{};
  float value = 0;
  ValueType value_type{};
  int grade = 0;
  float weight = 0;
  int w = 0, sw = 0, h = 0, b = 0, g = 0, s = 0, a = 0;

  FIELDS_OF(EquipAdditionalMetaData, LocalizedMetaData, option_type, value, value_type, grade,
            weight, w, sw, h, b, g, s, a)
  NAMED_FIELDS(option_type)
};

struct EquipExpMetaData : GameMetaData {
  int lv = 0;
  int last = 0;  // experience, times the grade, from which the level counts
  int exp = 0, value = 0, cost = 0;
  float odds = 0;  // chance that the enhancement succeeds

  FIELDS_OF(EquipExpMetaData, GameMetaData, lv, last, exp, value, cost, odds)
};

struct ChestMetaData : LocalizedMetaData {
  float value = 0;
  int exp_count = 0;
  RaidType raid_type{};
  int extract = 0;
  float egg_odds = 0, extract_odds = 0;
  int coin = 0, jewel = 0;
  int sb = 0;  // skill books
  int rune = 0, tear = 0, equip_count = 0, equip_1 = 0, equip_2 = 0, equip_3 = 0, equip_4 = 0,
      equip_5 = 0;
  int set_id = 0;  // of grade 4 and 5 items; 0: any
  int time = 0;

  // The bounds of what is shown and given.
  int MinCoin() const { return static_cast<int>(std::floor(static_cast<float>(coin) * 0.8f)); }
  // Lower bounds round down and upper ones up, so the range never gets narrower than 20 percent
  // each way: a coin of 7 gives 5 to 9.
  int MaxCoin() const { return static_cast<int>(std::ceil(static_cast<float>(coin) * 1.2f)); }
  // Small amounts can reach nothing: a jewel of 1 gives 0 to 2.
  int MinJewel() const { return static_cast<int>(std::floor(static_cast<float>(jewel) * 0.8f)); }
  int MaxJewel() const { return static_cast<int>(std::ceil(static_cast<float>(jewel) * 1.2f)); }

  FIELDS_OF(ChestMetaData, LocalizedMetaData, value, exp_count, raid_type, extract, egg_odds,
            extract_odds, coin, jewel, sb, rune, tear, equip_count, equip_1, equip_2, equip_3,
            equip_4, equip_5, set_id, time)
  NAMED_FIELDS(raid_type)
};

struct ChestRewardMetaData {
  int id = 0;
  int chest_id = 0;  // the pool
  RewardType reward_type{};
  int reward_key = 0;
  BigInteger reward_count;
  int weight = 0;
  float rate = 0;
  int confirm = 0;

  FIELDS(ChestRewardMetaData, id, chest_id, reward_type, reward_key, reward_count, weight, rate,
         confirm)
  NAMED_FIELDS(reward_type)
};

struct MimicMetaData : GameMetaData {
  int last = 0, exp = 0, lv = 0, type = 0, equip_count = 0, min_set_id = 0, set_id = 0;
  // Empty until UpdateList has run, so it can't be indexed before.
  std::vector<int> eq_rate;  // made of the four below on installation
  int eq_rate_1 = 0, eq_rate_2 = 0, eq_rate_3 = 0, eq_rate_4 = 0;

  // Keeps the order, so eq_rate[0] is eq_rate_1. It replaces the old list and may be called again,
  // which is needed after a numbered rate changes.
  void UpdateList() { eq_rate = {eq_rate_1, eq_rate_2, eq_rate_3, eq_rate_4}; }

  FIELDS_OF(MimicMetaData, GameMetaData, last, exp, lv, type, equip_count, min_set_id, set_id,
            eq_rate_1, eq_rate_2, eq_rate_3, eq_rate_4)
};

struct MimicEquipmentRewardMetaData {
  int id = 0, mimic_level = 0;
  RewardType reward_type{};
  int weight = 0;

  FIELDS(MimicEquipmentRewardMetaData, id, mimic_level, reward_type, weight)
  NAMED_FIELDS(reward_type)
};

struct BossRewardMetaData : LocalizedMetaData {
  // Kept as a plain int, so comparing it with the enum takes a cast.
  int difficulty = 0;  // a WorldDifficulty
  int equip_id = 0;

  FIELDS_OF(BossRewardMetaData, LocalizedMetaData, difficulty, equip_id)
};
