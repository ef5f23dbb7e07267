/*
 * Holds the mailbox, the VIP list, promotion codes and the log of opened packs as they go through
 * JSON. Lists start empty and pointers null, so a record is usable before anything is read into
 * it.
 */
#pragma once

#include "data/records/RewardData.h"
#include "foundation/core/ServerSeconds.h"
#include "network/records/ProtocolRecords.h"

struct PostBoxData {
  int post_id = 0, sender_uid = 0;
  std::string sender_nickname;
  // Kept as text, so code that compares it has to ignore case.
  std::string reward_type;  // a member of RewardType, in any case
  std::string product_id;   // set when the mail delivers a purchase
  int product_key = 0, reward_id = 0;
  std::string title, desc;
  int reward_count = 0;
  ServerSeconds expire_time, start_time;
  bool received = false;

  FIELDS(PostBoxData, post_id, sender_uid, sender_nickname, reward_type, product_id, product_key,
         reward_id, title, desc, reward_count, expire_time, start_time, received)
};

struct PostBoxInfo {
  std::vector<std::shared_ptr<PostBoxData>> list;

  FIELDS(PostBoxInfo, list)
};

struct PostBoxReward {
  int post_id = 0;

  FIELDS(PostBoxReward, post_id)
};

struct VipServerData {
  int rank = 0, base_uid = 0;
  std::string secret_key;
  int weight = 0, state = 0;
  // Text, unlike the ServerSeconds of a mail, so it can't be compared with those as it stands.
  std::string last_updated;

  FIELDS(VipServerData, rank, base_uid, secret_key, weight, state, last_updated)
};

struct VipListResponseData {
  int week = 0;
  std::vector<std::shared_ptr<VipServerData>> vips;

  FIELDS(VipListResponseData, week, vips)
};
using VipListResponse = DataResponse<VipListResponseData>;

// The wrapped reply has two levels to check: a null payload is no answer, while `received` false
// is one.
struct CrossPromotionCodeData {
  std::string code;
  bool received = false;

  FIELDS(CrossPromotionCodeData, code, received)
};
using CrossPromotionCodeResponse = DataResponse<CrossPromotionCodeData>;

struct OpenPackLog {
  std::string cid, loc;
  // The log shares these rewards and doesn't copy them: a change made before it is written shows
  // up in it.
  std::vector<std::shared_ptr<RewardData>> rewards;

  FIELDS(OpenPackLog, cid, loc, rewards)
};
