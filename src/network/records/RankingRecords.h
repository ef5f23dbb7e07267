/*
 * Holds rankings, the filling of rooms and the matches and scores of PvP. UserRankingData is the
 * shared building block: it stands for the player's own entry, for the rows of a ranking and for
 * the opponents offered.
 */
#pragma once

#include "data/records/progress/RankInfo.h"
#include "network/records/ProtocolRecords.h"

struct UserRankingData {
  int uid = 0, rank = 0;
  std::string nickName;
  std::int64_t score = 0;
  std::shared_ptr<RankInfo> data;

  FIELDS(UserRankingData, uid, rank, nickName, score, data)
};

struct WeeklyRankingInfo {
  // Kept apart from the rows, so the player's own place can be given without being among them. It
  // is null until a reply fills it.
  std::shared_ptr<UserRankingData> myInfo;
  int totalUserCount = 0;
  std::vector<std::shared_ptr<UserRankingData>> rankings;

  FIELDS(WeeklyRankingInfo, myInfo, totalUserCount, rankings)
};

struct DailyRankingInfo {
  std::shared_ptr<UserRankingData> myInfo;
  int weekNumber = 0, totalUserCount = 0;
  std::vector<std::shared_ptr<UserRankingData>> rankings;

  // The alias below makes season and daily rankings one type, so a field added here goes into
  // both.
  FIELDS(DailyRankingInfo, myInfo, weekNumber, totalUserCount, rankings)
};
using SeaonRankingInfo = DailyRankingInfo;

struct RankingNumber {
  int weekNumber = 0, dateNumber = 0;

  FIELDS(RankingNumber, weekNumber, dateNumber)
};

// How many players each room of a section holds, and how many fit.
struct SectionInfoData {
  // The index is the room. With counts 50 and 12 and a max of 50, room 0 is full and room 1 has 38
  // places left.
  std::vector<int> countList;
  int max = 0;

  FIELDS(SectionInfoData, countList, max)
};
using SectionInfoResponse = DataResponse<SectionInfoData>;

struct PvpMatchData {
  int week = 0, myRank = 0;
  std::shared_ptr<UserRankingData> match1, match2, match3;

  FIELDS(PvpMatchData, week, myRank, match1, match2, match3)
};

struct PvpScoreData {
  int is_win = 0;
  std::int64_t after_rank = 0, before_rank = 0, after_score = 0, before_score = 0;

  FIELDS(PvpScoreData, is_win, after_rank, before_rank, after_score, before_score)
};

// Both sides of one fight in the same form, each with its values before and after.
struct PvpSetScoreData {
  std::shared_ptr<PvpScoreData> pvp_info, pvp_target_info;

  FIELDS(PvpSetScoreData, pvp_info, pvp_target_info)
};
