/*
 * Describes rows of the store, pass, attendance, video, promotion, jackpot and comeback tables as
 * plain data without behaviour. ServerSpecData holds a vector of each type, and SpecDataManager
 * hands the rows out as const, some of them by the id that comes from the base type. Numbers,
 * flags and kinds have initialisers, so one that is never set reads as zero or false rather than
 * garbage. A field is named twice, as a member and in the FIELDS or FIELDS_OF list below it, and
 * some kinds a third time in NAMED_FIELDS.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "data/spec/MetaData.h"
#include "engine/math/DateTime.h"

// The store, membership, passes and events.

struct ShopMetaData : LocalizedMetaData {
  std::string pid;
  PriceType price_type{};
  // Can hold a fraction, whereas the price in RebirthShopMetaData is a whole number.
  float price = 0;
  RewardType reward_type{};
  int reward_key = 0, v_point = 0;
  float bonus_rate = 0;
  int jewel = 0, bonus = 0, total_amount = 0;
  bool show = false;
  int value_multi = 0;
  bool is_send = false;
  std::string icon_name;

  FIELDS_OF(ShopMetaData, LocalizedMetaData, pid, price_type, price, reward_type, reward_key,
            v_point, bonus_rate, jewel, bonus, total_amount, show, value_multi, is_send, icon_name)
  NAMED_FIELDS(price_type, reward_type)
};

struct RebirthShopMetaData : LocalizedMetaData {
  WorldDifficulty difficulty{};
  PriceType price_type{};
  int price = 0;
  RewardType reward_type{};
  int weight = 0, reward_key = 0, reward_amount = 0;

  FIELDS_OF(RebirthShopMetaData, LocalizedMetaData, difficulty, price_type, price, reward_type,
            weight, reward_key, reward_amount)
  NAMED_FIELDS(difficulty, price_type, reward_type)
};

struct RaidShopMetaData : LocalizedMetaData {
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0, weight = 0;
  int lucky = 0;  // 1: shown on its own

  FIELDS_OF(RaidShopMetaData, LocalizedMetaData, reward_type, reward_key, reward_count, weight,
            lucky)
  NAMED_FIELDS(reward_type)
};

struct AttendanceData : GameMetaData {
  int set_id = 0, day = 0;
  RewardType reward_type{};
  int reward_key = 0, reward_amount = 0, v_point = 0, highlight = 0;

  FIELDS_OF(AttendanceData, GameMetaData, set_id, day, reward_type, reward_key, reward_amount,
            v_point, highlight)
  NAMED_FIELDS(reward_type)
};

struct MembershipMetaData : GameMetaData {
  int lv = 0, vp_last = 0, vpoint = 0;
  int f_sb = 0;  // skill books
  std::string pid;
  bool show = false;
  float price = 0;
  int jewel = 0;
  // Three reward slots of equal shape follow; type, key and count with the same final digit belong
  // together, and a slot left unset has a count of 0.
  RewardType reward_type1{};
  int reward_key1 = 0, reward_count1 = 0;
  RewardType reward_type2{};
  int reward_key2 = 0, reward_count2 = 0;
  RewardType reward_type3{};
  int reward_key3 = 0, reward_count3 = 0;
  BigInteger gold_cap;  // how many coins can be held
  int inven_cap = 0, challenge_try = 0, arena_ticket = 0, maze_try = 0;
  float item_drop_rate = 0, rebirth_stone = 0;
  int boss_equip_drop = 0;
  float gold_rate = 0, exp_rate = 0, boss_damage_rate = 0, rest_bonus_rate = 0, attack_rate = 0,
        hp_rate = 0;

  FIELDS_OF(MembershipMetaData, GameMetaData, lv, vp_last, vpoint, f_sb, pid, show, price, jewel,
            reward_type1, reward_key1, reward_count1, reward_type2, reward_key2, reward_count2,
            reward_type3, reward_key3, reward_count3, gold_cap, inven_cap, challenge_try,
            arena_ticket, maze_try, item_drop_rate, rebirth_stone, boss_equip_drop, gold_rate,
            exp_rate, boss_damage_rate, rest_bonus_rate, attack_rate, hp_rate)
  NAMED_FIELDS(reward_type1, reward_type2, reward_type3)
};

// Stands on no base type, so it declares its own id and uses FIELDS in place of FIELDS_OF.
struct VideoUrlMetaData {
  int id = 0;
  // GetMyLangaugeVideoList reads url for Korean and url_en for other languages; leaving one empty
  // hides the row from that list. A row with only url set is listed in Korean alone.
  std::string url, url_en;
  VideoUrlType type{};
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0;

  FIELDS(VideoUrlMetaData, id, url, url_en, type, reward_type, reward_key, reward_count)
  NAMED_FIELDS(type, reward_type)
};

struct PassEventMetaData : GameMetaData {
  PassEventType type{};
  int month = 0, set_id = 0;
  // GetPassEventMetaData finds a row by id without looking at these dates, so whoever needs a
  // running pass must compare them.
  DateTime start, end;
  int remove_expired = 0;  // 1: the record goes when the pass is over
  std::string vip_pid, vvip_pid;
  int vip_point = 0, vvip_point = 0, quest_point = 0;

  FIELDS_OF(PassEventMetaData, GameMetaData, type, month, set_id, start, end, remove_expired,
            vip_pid, vvip_pid, vip_point, vvip_point, quest_point)
};

struct PassRewardMetaData : GameMetaData {
  int set_id = 0, last = 0, value = 0;
  // A row carries three rewards, told apart by the prefixes n, v and vv; a type, key and count
  // with one prefix form one reward.
  RewardType n_reward_type{};
  int n_reward_key = 0, n_reward_count = 0;
  RewardType v_reward_type{};
  int v_reward_key = 0, v_reward_count = 0;
  RewardType vv_reward_type{};
  int vv_reward_key = 0, vv_reward_count = 0;

  FIELDS_OF(PassRewardMetaData, GameMetaData, set_id, last, value, n_reward_type, n_reward_key,
            n_reward_count, v_reward_type, v_reward_key, v_reward_count, vv_reward_type,
            vv_reward_key, vv_reward_count)
  NAMED_FIELDS(n_reward_type, v_reward_type, vv_reward_type)
};

struct MembershipShopMetaData : LocalizedMetaData {
  int unlock_lv = 0;
  PriceType price_type{};
  float price = 0;
  RewardType reward_type{};
  int reward_key = 0, reward_amount = 0;

  FIELDS_OF(MembershipShopMetaData, LocalizedMetaData, unlock_lv, price_type, price, reward_type,
            reward_key, reward_amount)
  NAMED_FIELDS(price_type, reward_type)
};

struct EventRewardMetaData : GameMetaData {
  int set_id = 0;
  float weight = 0;
  GameEventType type{};
  RewardType reward_type{};
  int reward_key = 0;
  // 64 bits wide, unlike the int counts of the other rows here, so it can go past 2,147,483,647.
  int64_t reward_count = 0;

  FIELDS_OF(EventRewardMetaData, GameMetaData, set_id, weight, type, reward_type, reward_key,
            reward_count)
  NAMED_FIELDS(reward_type)
};

struct PromotionMetaData : GameMetaData {
  // GetPromotionMetaData picks rows by equality with this number alone; the dates and the state
  // are left for the caller to check, and no value matches all servers.
  int target_server = 0;
  PromtionType promo_type{};
  DateTime date_start, date_end;
  BoostType boost_type{};
  float boost_multiple = 0;
  PromotionState state{};

  FIELDS_OF(PromotionMetaData, GameMetaData, target_server, promo_type, date_start, date_end,
            boost_type, boost_multiple, state)
};

struct JackPotMetaData : GameMetaData {
  std::string key;
  int rank = 0;
  float odds = 0;
  int max = 0;  // the largest digit of a code
  int digit = 0, match = 0;
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0;

  FIELDS_OF(JackPotMetaData, GameMetaData, key, rank, odds, max, digit, match, reward_type,
            reward_key, reward_count)
};

// Has the same fields as RaidShopMetaData but is a type and a table of its own, read whole through
// GetBackStreetMetaData.
struct BackStreetMetaData : LocalizedMetaData {
  RewardType reward_type{};
  int reward_key = 0, reward_count = 0, weight = 0;
  int lucky = 0;  // 1: shown on its own

  FIELDS_OF(BackStreetMetaData, LocalizedMetaData, reward_type, reward_key, reward_count, weight,
            lucky)
  NAMED_FIELDS(reward_type)
};

struct ComebackEventMetaData : GameMetaData {
  // Both ends are exclusive in GetCurrentComebackEventData, which takes the first row in table
  // order whose span holds the current UTC time; the durations below play no part in that choice.
  DateTime start, end;
  int duration = 0, buff_duration = 0, comeback_day = 0;
  float buff_multiple = 0;
  int attendance_set_id = 0, pass_set_id = 0, quest_set_id = 0;
  std::string vip_pid, vvip_pid;
  int vip_point = 0, vvip_point = 0;

  FIELDS_OF(ComebackEventMetaData, GameMetaData, start, end, duration, buff_duration, comeback_day,
            buff_multiple, attendance_set_id, pass_set_id, quest_set_id, vip_pid, vvip_pid,
            vip_point, vvip_point)
};
