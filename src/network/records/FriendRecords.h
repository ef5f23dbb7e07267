/*
 * Holds what the server tells about friends, requests for friendship, searches and remote heroes.
 * FIELDS names the members that go through JSON, and FIELDS_OF adds a record's own to those of its
 * base.
 */
#pragma once

#include "data/records/RemoteHeroData.h"
#include "foundation/core/ServerSeconds.h"
#include "network/records/ProtocolRecords.h"

struct FriendInfoBase {
  int uid = 0, level = 0, server = 0;
  std::string nickname;
  ServerSeconds updated;  // last seen
  bool isAsked = false;   // to be a friend, since the list came

  // isAsked is left out, so it is never read from a reply: each newly read list starts with false.
  FIELDS(FriendInfoBase, uid, level, server, nickname, updated)
};

struct MyFriendInfo : FriendInfoBase {
  int point = 0;
  int gift_send = 0;  // 1: a gift can be sent now
  int send_count = 0, date_key = 0;
  bool sended = false;

  FIELDS_OF(MyFriendInfo, FriendInfoBase, point, gift_send, send_count, date_key, sended)
};

// Only accepted friends carry the gift fields; both lists of requests use the plain base.
struct FriendInfoData {
  std::vector<std::shared_ptr<MyFriendInfo>> friends;
  std::vector<std::shared_ptr<FriendInfoBase>> friends_request;  // received
  std::vector<std::shared_ptr<FriendInfoBase>> my_request;       // sent
  int send_count = 0, date_key = 0;

  FIELDS(FriendInfoData, friends, friends_request, my_request, send_count, date_key)
};

struct FriendRecommendData {
  std::vector<std::shared_ptr<FriendInfoBase>> recommend_friends;

  FIELDS(FriendRecommendData, recommend_friends)
};

struct FriendSearchData {
  std::vector<std::shared_ptr<FriendInfoBase>> find_list;

  FIELDS(FriendSearchData, find_list)
};
using FriendSearchResponse = DataResponse<FriendSearchData>;

struct RemoteHeroResponseData {
  std::shared_ptr<RemoteHeroData> data;

  FIELDS(RemoteHeroResponseData, data)
};
using RemoteHeroDataResponse = DataResponse<RemoteHeroResponseData>;

// Derives from ResponseBase because its payload is a list, while DataResponse holds a single
// object. Each entry wraps its hero once more, as in data[0]->data.
struct RemoteHeroDataListResponse : ResponseBase {
  std::vector<std::shared_ptr<RemoteHeroResponseData>> data;

  FIELDS_OF(RemoteHeroDataListResponse, ResponseBase, data)
};
