#pragma once

#include "data/records/UserServerData.h"
#include "data/records/progress/RankInfo.h"
#include "network/records/ProtocolRecords.h"

struct VersionInfo {
  int status = 0;  // 1 update needed, 3 maintenance, 5 banned, 6 install from the store
  int spec_version = 0, app_version = 0, language_version = 0;
  std::string isBannedMsg;
  int isBannedExpired = 0;

  FIELDS(VersionInfo, status, spec_version, app_version, language_version, isBannedMsg,
         isBannedExpired)
};

struct ConfigData {
  int id = 0;
  std::string key, value, filter, type;

  FIELDS(ConfigData, id, key, value, filter, type)
};

struct ServerConfig {
  std::vector<std::shared_ptr<ConfigData>> config;

  FIELDS(ServerConfig, config)
};

struct ProfileInfo {
  int uid = 0;
  std::string nickname;
  std::shared_ptr<RankInfo> data;

  FIELDS(ProfileInfo, uid, nickname, data)
};

// The account's player on one server.
struct UidInfo {
  int server = 0, uid = 0;
  int is_base = 0;
  std::shared_ptr<ProfileInfo> profile_info;

  FIELDS(UidInfo, server, uid, is_base, profile_info)
};

struct AuthLoginInfo {
  int isTermsAgree = 0, isNew = 0, isNickname = 0;
  int uid = 0;
  int isBanned = 0;
  int isFull = 0;  // 1: no room for a new hero
  std::string token;
  std::vector<std::shared_ptr<UidInfo>> uid_info;

  FIELDS(AuthLoginInfo, isTermsAgree, isNew, isNickname, uid, isBanned, isFull, token, uid_info)
};

struct LobbyInfo {
  std::shared_ptr<UserServerData> UserData;
  std::string nickname, region;
  int existsPost = 0;
  bool isDamaged = false;  // a part of the save game, and there is no sound copy of it

  FIELDS(LobbyInfo, UserData, nickname, region, existsPost)
};
