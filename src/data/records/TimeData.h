#pragma once

#include <memory>

#include "data/records/TimePackage.h"
#include "engine/engine.h"
#include "engine/json/Fields.h"

// Clocks, daily and weekly counters, attendance, timed offers and the mine. Times are whole seconds
// since the year 1, date numbers are yyyymmdd.
struct TimeData {
  // Seconds of play.
  int64_t accPT = 0, nextCoinRTime = 0;
  int coinRCount = 0;
  // When the dungeons open again.
  int64_t nextCoinDGT = 0, nextEquipDGT = 0, nextExpDGT = 0, nextRuneDGT = 0, restRewardT = 0,
          restRaidStaminaT = 0;
  // Idle minutes gathered.
  int restTotalMin = 0;
  // Next free equipment chest, and how many were opened today.
  int64_t nFCT = 0;
  int fCC = 0;
  // The same for the companion chest.
  int64_t nFPCT = 0;
  int fPCC = 0;
  // Date number of the last daily reset.
  int latLogin = 0, latWeekIndex = 0, latWeekThursdayIndex = 0, latWeekSaturdayIndex = 0,
      lastRWeek = 0;
  int64_t accLogin = 0;
  // Attendance.
  int attDay = 0;
  bool bAttR = false;
  // Attendance of the event.
  int attED = 0;
  bool bAttER = false;
  int64_t nReviewT = 0;
  // End of double coin and experience.
  int64_t nRGT = 0;
  // End of the attack and defence buffs.
  int64_t nABT = 0, nDBT = 0;
  // Arena tickets.
  int pvpT = 0;
  // The next arena ticket.
  int64_t nPTT = 0;
  // Tickets bought today.
  int pvpJBC = 0;
  // Today's free jewels were taken: the day's own, and those of the smallest pack.
  bool dailyJ = false, packJ = false;
  // Week of the last arena fight.
  int pvpW = 0;
  // End of the royal club.
  int64_t nRCT = 0;
  // Offers that outlive a restart.
  NullableList<std::shared_ptr<TimePackage>> tp;
  std::shared_ptr<TimePackage> revengePack, d1Pack;
  // VIP levels whose free chest was taken.
  NullableList<int> vipFR;
  // Bought today in the VIP shop.
  NullableList<int> vipS;
  // Level whose daily chest was taken; -1: none.
  int dVip = -1;
  // Days left of the jewel subscriptions, and whether today's were taken.
  int dJ1 = 0, dJ2 = 0, dJ3 = 0;
  bool bDJ1 = false, bDJ2 = false, bDJ3 = false;
  // Free mastery resets used today, by tab.
  bool bResetM1 = false, bResetM2 = false, bResetM3 = false, bResetM4 = false, bResetM5 = false,
       bHCut = false;
  // Videos watched.
  NullableList<int> vHistory, nHistory, lvPass1Rewarded, lvPass2Rewarded;
  // End of the rebirth event.
  int64_t rEvEndT = 0;
  int m = 0;
  // The prize's cell on the mine's board.
  int minePick = -1;
  // Mine: next pick for a video, and how many today.
  int64_t mAT = 0;
  int mAC = 0;
  // Picks made on this board.
  int mRC = 0;
  // Today's free picks were granted.
  bool mbR = false;
  // Picks at a time.
  int mMulti = 1;
  // Cells opened.
  NullableList<int> mineOpens;
  int dailyRmFirendCnt = 0, masteryResetCnt = 0;
  // Date number of the last free maze keys.
  int64_t mazeF = 0;
  // When each friend's hero can be had for a video again.
  NullableList<int64_t> fzATS;
  // Friends' heroes used today.
  int fzMcnCnt = 0;
  // Video used today, and automatic plays left, for each season.
  bool forestAd = false;
  int forestAuto = 5;
  bool frozenAd = false;
  int frozenAuto = 5;
  bool springAd = false;
  int springAuto = 5;

  FIELDS(TimeData, accPT, nextCoinRTime, coinRCount, nextCoinDGT, nextEquipDGT, nextExpDGT,
         nextRuneDGT, restRewardT, restRaidStaminaT, restTotalMin, nFCT, fCC, nFPCT, fPCC, latLogin,
         latWeekIndex, latWeekThursdayIndex, latWeekSaturdayIndex, lastRWeek, accLogin, attDay,
         bAttR, attED, bAttER, nReviewT, nRGT, nABT, nDBT, pvpT, nPTT, pvpJBC, dailyJ, packJ, pvpW,
         nRCT, tp, revengePack, d1Pack, vipFR, vipS, dVip, dJ1, dJ2, dJ3, bDJ1, bDJ2, bDJ3,
         bResetM1, bResetM2, bResetM3, bResetM4, bResetM5, bHCut, vHistory, nHistory,
         lvPass1Rewarded, lvPass2Rewarded, rEvEndT, m, minePick, mAT, mAC, mRC, mbR, mMulti,
         mineOpens, dailyRmFirendCnt, masteryResetCnt, mazeF, fzATS, fzMcnCnt, forestAd, forestAuto,
         frozenAd, frozenAuto, springAd, springAuto)
};
