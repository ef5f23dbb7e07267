/*
 * Holds raids and the jackpot as the server reports them. A raid with its members is described by
 * RaidEndInfoData, to which RaidInfoData adds an id; RaidResultData stands for itself with its own
 * list of results. RaidListData brings raids and results together, and the aliases wrap single
 * payloads in the common reply with its code.
 */
#pragma once

#include "data/records/progress/RankInfo.h"
#include "foundation/core/ServerSeconds.h"
#include "network/records/ProtocolRecords.h"

// Hit points and damage are percentages of the boss's full hit points.
struct RaidMemeber {
  int uid = 0;
  std::string nickname;
  int join_count = 0, jewel_count = 0, max_count = 0;
  // One element for each entry, so the sum is the member's share: 12.5 and 30 make 42.5 percent of
  // the boss.
  std::vector<float> damage;  // of each entry

  FIELDS(RaidMemeber, uid, nickname, join_count, jewel_count, max_count, damage)
};

// Has no id. Code that gets a raid in this form has to recognise it by other fields, such as the
// opener's uid.
struct RaidEndInfoData {
  int uid = 0;  // the opener
  std::string nickname;
  int raid_index = 0, raid_state = 0, raid_lv = 0;
  int raid_permit = 0;  // 1: open to others
  ServerSeconds raid_start, raid_end;
  float boss_hp = 0, boss_hp_max = 0;
  std::vector<std::shared_ptr<RaidMemeber>> join_member;

  FIELDS(RaidEndInfoData, uid, nickname, raid_index, raid_state, raid_lv, raid_permit, raid_start,
         raid_end, boss_hp, boss_hp_max, join_member)
};

struct RaidInfoData : RaidEndInfoData {
  int id = 0;

  FIELDS_OF(RaidInfoData, RaidEndInfoData, id)
};

struct RaidResult {
  int type = 0;  // a RaidRewardType
  int uid = 0;
  std::string nickname;
  // Whole numbers, unlike the floats in RaidMemeber, so the two can't be exchanged without a
  // conversion.
  std::vector<std::int64_t> damage;

  FIELDS(RaidResult, type, uid, nickname, damage)
};

struct RaidResultData {
  int id = 0, uid = 0;
  std::string nickname;
  int raid_state = 0;  // 3: the boss was killed
  // Here join_count is only a number; the members themselves are listed in RaidEndInfoData.
  int raid_index = 0, raid_lv = 0, join_count = 0;
  ServerSeconds raid_start, raid_end;
  float boss_hp = 0;
  std::vector<std::shared_ptr<RaidResult>> result;

  FIELDS(RaidResultData, id, uid, nickname, raid_state, raid_index, raid_lv, join_count, raid_start,
         raid_end, boss_hp, result)
};

struct RaidListData {
  std::vector<std::shared_ptr<RaidResultData>> result_list;
  std::vector<std::shared_ptr<RaidInfoData>> raid_list;

  FIELDS(RaidListData, result_list, raid_list)
};

struct RaidEndData {
  std::shared_ptr<RaidEndInfoData> raid_info;

  FIELDS(RaidEndData, raid_info)
};
using RaidEndInfoResponse = DataResponse<RaidEndData>;

// Differs from RaidEndData in that its raid carries the id.
struct RaidGiveupData {
  std::shared_ptr<RaidInfoData> raid_info;

  FIELDS(RaidGiveupData, raid_info)
};
using RaidGiveupResponse = DataResponse<RaidGiveupData>;

struct JackpotInfoData {
  int number = 0, accumulate = 0;
  std::vector<std::shared_ptr<RankInfo>> list;

  FIELDS(JackpotInfoData, number, accumulate, list)
};
using JackpotInfoResponse = DataResponse<JackpotInfoData>;

struct JackpotResultData {
  bool is_success = false;
  int prev = 0;  // the number that was hit
  int give = 0;  // paid out
  // Separate from the code of the reply around it: in a JackpotResultResponse, `code` and
  // `data->code` are two values, and is_success is a third.
  int code = 0;
  std::int64_t receipt = 0;  // for the save that holds what was paid out
  std::shared_ptr<JackpotInfoData> value;

  FIELDS(JackpotResultData, is_success, prev, give, code, receipt, value)
};
using JackpotResultResponse = DataResponse<JackpotResultData>;
