/*
 * Row types for the tables behind stages, waves, dungeons, raids, challenges, seasons and the
 * event modes. Each struct is plain data: it declares its columns with defaults, then repeats them
 * in FIELDS_OF after its own name and its direct base. NAMED_FIELDS picks out the columns typed by
 * a kind, such as CharacterType or RaidType, and is left out where a row has none. A new column
 * therefore goes into the declaration and FIELDS_OF, and into NAMED_FIELDS too if it is typed by a
 * kind.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "data/spec/MetaData.h"

// Stages, waves and the game modes.

struct RaidLevelExpMetaData : GameMetaData {
  int lv = 0;
  // Both are 64 bits wide, so they can pass 2147483647, where lv as an int stops.
  int64_t last = 0, exp = 0;

  // The second argument has to stay in step with the base after the colon; changing one without
  // the other makes the macro describe a different parent.
  FIELDS_OF(RaidLevelExpMetaData, GameMetaData, lv, last, exp)
};

struct StageMetaData : LocalizedMetaData {
  int region = 0, stage_min = 0;
  // With stage_min 1 and stage_max 6 the row covers stages 1 to 5, and the next row can start at 6
  // without an overlap.
  int stage_max = 0;  // exclusive
  int target_spawn_cnt = 0;
  int spawn_increase_cnt = 0;  // more waves every five stages

  FIELDS_OF(StageMetaData, LocalizedMetaData, region, stage_min, stage_max, target_spawn_cnt,
            spawn_increase_cnt)
};

struct WaveNewMetaData : GameMetaData {
  int stage_min = 0;
  // A lookup has to test for the 0 before it compares: with stage_min 10 and stage_max 0, a bare
  // "stage < stage_max" would reject stage 10 and every later one.
  int stage_max = 0;  // exclusive; 0 in NORMAL rows: no end
  int monster_id = 0;
  CharacterType cType{};
  GameType gType{};
  float atk_inc = 0;  // growth a stage
  float maxHp_inc = 0, speed = 0, cri_rate = 0, cri_power = 0, atkDelay = 0;
  // A share counts only against the sum of the pool: rates of 30 and 10 give 30/40 and 10/40, so
  // adding a row shifts the odds of the others.
  int spawn_rate = 0;  // share in the pool of a normal wave
  float rage_time = 0;
  int name_key = 0;
  // The base values are BigInteger while their growth, atk_inc and maxHp_inc, is float, so code
  // that combines them has to choose how to convert.
  BigInteger atk, maxHp;

  FIELDS_OF(WaveNewMetaData, GameMetaData, stage_min, stage_max, monster_id, cType, gType, atk_inc,
            maxHp_inc, speed, cri_rate, cri_power, atkDelay, spawn_rate, rage_time, name_key, atk,
            maxHp)
  NAMED_FIELDS(cType, gType)
};

struct DungeonMetaData : GameMetaData {
  int lv = 0;
  DungeonType dType{};
  // Same types as atk and maxHp in the wave rows, whereas the coin column below is a plain int.
  BigInteger atk, maxHp;
  int count = 0, coin = 0;
  float drop_rate = 0;
  int64_t exp = 0;

  FIELDS_OF(DungeonMetaData, GameMetaData, lv, dType, atk, maxHp, count, coin, drop_rate, exp)
  NAMED_FIELDS(dType)
};

struct ChallengeWaveMetaData : GameMetaData {
  // wave alone does not identify a row, since rows also carry a mode_id; match both when looking
  // one up.
  int wave = 0, mode_id = 0;
  CharacterType cType{};
  BigInteger atk, maxHp;
  int count = 0, name_key = 0;
  float rage_time = 0;

  FIELDS_OF(ChallengeWaveMetaData, GameMetaData, wave, mode_id, cType, atk, maxHp, count, name_key,
            rage_time)
  NAMED_FIELDS(cType)
};

struct ChallengeMetaData : LocalizedMetaData {
  // The two kinds are independent columns, so how a mode resets cannot be derived from which mode
  // it is.
  ChallengeType mode_type{};
  ChallengeResetType reset_type{};

  FIELDS_OF(ChallengeMetaData, LocalizedMetaData, mode_type, reset_type)
  NAMED_FIELDS(mode_type, reset_type)
};

struct RaidMetaData : LocalizedMetaData {
  int monster_id = 0, lv = 0;
  RaidType raid_type{};
  CharacterType cType{};
  // The recommended attribute and atk are BigInteger, but def below is an int, so a formula that
  // mixes them has to widen def first.
  BigInteger attr_recmd, atk;
  int def = 0;
  BigInteger maxHp;
  float speed = 0, cri_rate = 0, cri_power = 0, atkDelay = 0, damage_resist = 0;
  std::string img_url;

  FIELDS_OF(RaidMetaData, LocalizedMetaData, monster_id, lv, raid_type, cType, attr_recmd, atk, def,
            maxHp, speed, cri_rate, cri_power, atkDelay, damage_resist, img_url)
  NAMED_FIELDS(raid_type, cType)
};

struct RaidRewardMetaData : LocalizedMetaData {
  // Rows carry both raid_type and lv, as RaidMetaData does, so the two tables can be matched on
  // that pair.
  RaidType raid_type{};
  // Each essence has a column of its own instead of a kind and an amount, so another essence means
  // another column here and in FIELDS_OF.
  int lv = 0, token_open = 0, token_max = 0, token_last = 0, essence_w = 0, essence_sw = 0,
      essence_b = 0, essence_h = 0, essence_g = 0, essence_s = 0, essence_a1 = 0;

  FIELDS_OF(RaidRewardMetaData, LocalizedMetaData, raid_type, lv, token_open, token_max, token_last,
            essence_w, essence_sw, essence_b, essence_h, essence_g, essence_s, essence_a1)
  NAMED_FIELDS(raid_type)
};

struct HeroesMazeMetaData : GameMetaData {
  BigInteger atk, maxHp;
  // Five numbered slots of an id and its _w partner, flattened into columns. The digit ties them
  // together: h_3_w belongs to h_3_id, and a swap between slots still compiles because all are
  // int.
  int count = 0, h_1_id = 0, h_1_w = 0, h_2_id = 0, h_2_w = 0, h_3_id = 0, h_3_w = 0, h_4_id = 0,
      h_4_w = 0, h_5_id = 0, h_5_w = 0, h_count = 0;
  // The reward kinds stand apart from their _w partners on the next line, again paired by digit:
  // rw_2 goes with rw_2_w.
  RewardType rw_1{}, rw_2{}, rw_3{};
  int rw_1_w = 0, rw_2_w = 0, rw_3_w = 0, rw_count = 0;

  FIELDS_OF(HeroesMazeMetaData, GameMetaData, atk, maxHp, count, h_1_id, h_1_w, h_2_id, h_2_w,
            h_3_id, h_3_w, h_4_id, h_4_w, h_5_id, h_5_w, h_count, rw_1, rw_2, rw_3, rw_1_w, rw_2_w,
            rw_3_w, rw_count)
  NAMED_FIELDS(rw_1, rw_2, rw_3)
};

struct ForestMetaData : GameMetaData {
  int monster_id = 0;
  // There is no atk column in this row, unlike the wave and dungeon rows.
  BigInteger maxHp;
  int count = 0;
  float drop_rate = 0;
  int rwd_cnt = 0, boss_rwd_cnt = 0;
  float time = 0;
  int asset_id = 0;  // the kind of its normal monsters
  int clear_rwd_cnt = 0;

  FIELDS_OF(ForestMetaData, GameMetaData, monster_id, maxHp, count, drop_rate, rwd_cnt,
            boss_rwd_cnt, time, asset_id, clear_rwd_cnt)
};

struct FrozenMetaData : GameMetaData {
  BigInteger maxHp;
  bool isBossStage = false;
  // Here atk is an int beside a BigInteger maxHp, so this row cannot be handed to code that
  // expects both as BigInteger. Monsters are counted in three separate columns, and their total
  // has to be summed by the reader.
  int boss_rwd_cnt = 0, rwd_cnt = 0, clear_rwd_cnt = 0, atk = 0, mon_normal_cnt = 0,
      mon_range_cnt = 0, mon_speed_cnt = 0;
  float time = 0;

  FIELDS_OF(FrozenMetaData, GameMetaData, maxHp, isBossStage, boss_rwd_cnt, rwd_cnt, clear_rwd_cnt,
            atk, mon_normal_cnt, mon_range_cnt, mon_speed_cnt, time)
};

struct SpringMetaData : GameMetaData {
  BigInteger maxHp;
  // One count covers the monsters here, where the frozen row splits it in three; there is also no
  // rwd_cnt or atk column.
  int activeMonster_cnt = 0;
  bool isBossStage = false;
  int boss_rwd_cnt = 0, clear_rwd_cnt = 0;
  float time = 0;

  FIELDS_OF(SpringMetaData, GameMetaData, maxHp, activeMonster_cnt, isBossStage, boss_rwd_cnt,
            clear_rwd_cnt, time)
};

struct SeasonMetaData : GameMetaData {
  ContentType content_type{};
  // Kept as text, so it has to be parsed before it can be compared with a clock.
  std::string period;  // when the season ends
  // enable is an int and not a bool, so the column can hold more than two values.
  int enable = 0, s_seq = 0;

  FIELDS_OF(SeasonMetaData, GameMetaData, content_type, period, enable, s_seq)
  NAMED_FIELDS(content_type)
};

struct StageDropMetaData : GameMetaData {
  CharacterType cType{};
  int stage_min = 0;
  int stage_max = 0;  // exclusive
  // The _inc columns are float even where the base is an int or int64_t, so fractions survive
  // until the sum is rounded: a stone of 2 with stone_inc 0.5 makes 3.5 after three steps if the
  // growth is added per step.
  float coin_inc = 0;
  int64_t exp = 0;
  float exp_inc = 0;
  int stone = 0;
  float stone_inc = 0, stone_drop = 0, stone_drop_inc = 0;
  int essence = 0;
  float essence_inc = 0, essence_drop = 0, essence_drop_inc = 0;
  // Declared last although coin_inc stands near the top; FIELDS_OF follows the same order.
  BigInteger coin;

  FIELDS_OF(StageDropMetaData, GameMetaData, cType, stage_min, stage_max, coin_inc, exp, exp_inc,
            stone, stone_inc, stone_drop, stone_drop_inc, essence, essence_inc, essence_drop,
            essence_drop_inc, coin)
  NAMED_FIELDS(cType)
};
