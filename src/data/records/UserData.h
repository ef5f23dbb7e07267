#pragma once

#include <memory>

#include "data/records/progress/GuideMissionData.h"
#include "engine/engine.h"
#include "engine/json/Fields.h"

// The player's account: identity, stages, balances, counters and one-off flags. Times are whole
// seconds since the year 1. The defaults are those of a stored record that lacks the key; a new
// player's record gets its version when it is made.
struct UserData {
  int uid = 0, level = 1;
  // In all, not since the last level.
  int64_t exp = 0, expB = 0;
  // Of the equipment chest.
  int mExp = 0;
  // The application that last saved this record.
  int ver = 0;
  NullableString createdTime = nullptr, nickName = nullptr;
  // Stones of a rebirth still to be paid; -1: none.
  int obtainStone = 0, rebirth = 0, currentStage = 0, bestStage = 0;
  // See GetCheckBestStage.
  int bstStage = 0;
  // Deaths since the last new best stage.
  int tryBestStage = 0;
  // Stages cleared since the last rebirth.
  int curAccStage = 0, accStage = 0;
  NullableString country;
  // Balance of the old layout, taken over while coinN is -1.
  int64_t coin = 0;
  BigInteger coinN = -1;
  int64_t jewel = 0, stone = 0, vPoint = 0, scroll = 0, mimicKey = 0, soulStone = 0, heroesKey = 0;
  // Of the old layout.
  int64_t masteryPoint = 0;
  // One balance for each mastery preset.
  NullableList<int> masteryPt;
  int64_t sweep = 0;
  // -999: not yet granted.
  int64_t mazeKey = 0;
  // Skill books.
  int64_t sb = 0, tear = 0;
  // For the mine; negative: not yet granted.
  int64_t pick = -999;
  // Rune pieces.
  int64_t r = 0;
  int tuto = 0;
  // A member name of Language.
  NullableString lan;
  // Cleared levels of the dungeons.
  int dCoin = 0, dEquip = 0, dExp = 0, pStage = 0;
  // Progress of the maze seasons.
  int maze = 0, mazeS2 = 0;
  // Raid eggs.
  int eRed = 0, eGreen = 0, eBlue = 0, eGold = 0, raidLv = 0, changedRaidLv = 0;
  int64_t raidExp = 0;
  int rRed = 0, rGreen = 0, rBlue = 0, rGold = 0;
  // Friends' raids joined today.
  int drc = 0, raidstamina = 0;
  NullableList<int> rUids;
  int64_t spirit = 0, accSpirit = 0, frozenSpirit = 0, frozenAccSpirit = 0, springSpirit = 0,
          springAccSpirit = 0, raidToken = 0, raidAccToken = 0;
  // Essences by equipment type, then the small ones.
  int eW = 0, eSW = 0, eH = 0, eB = 0, eG = 0, eS = 0, eA = 0, eWs = 0, eSWs = 0, eHs = 0, eBs = 0,
      eGs = 0, eSs = 0, eAs = 0;
  // Elixirs.
  int elxG = 0, elxB = 0, elxP = 0, elxY = 0;
  int64_t accGetJewel = 0, accUseJewel = 0, accGetStone = 0, accUseStone = 0, accGetHeroesKey = 0,
          accUseHeroesKey = 0, accGetMazeKey = 0, accUseMazeKey = 0, accGetMimicKey = 0,
          accUseMimicKey = 0, accElxG = 0, accElxB = 0, accElxP = 0, accElxY = 0;
  // True: the slot is still locked.
  bool runeLock1 = false, runeLock2 = false, runeLock3 = true, runeLock4 = true, runeLock5 = true;
  // Companion slots bought.
  int hLock = 0;
  std::shared_ptr<GuideMissionData> guideMission;
  // Legendary results until the player is asked for a rating.
  int reviewC = 10;
  // Openings of the equipment chest.
  int mimicC = 0;
  // Paid openings that count toward a guaranteed grade.
  int mimicL = 0;
  // The same for the companion chest.
  int heroesC = 0, heroesL = 0;
  // The free reset of the stone levels is still to be had.
  bool bUp = true;
  // The royal club's product.
  int rc = 0;
  // World difficulties cleared.
  NullableList<int> diffHistory;
  int forestWeekIndex = 0, forestRoomIndex = 0, forestScore = 0, forestLastRank = 0,
      frozenWeekIndex = 0, frozenRoomIndex = 0, frozenScore = 0, frozenLastRank = 0,
      springWeekIndex = 0, springRoomIndex = 0, springScore = 0, springLastRank = 0;
  // The companion chest's gift was given.
  bool bH = false;
  int64_t trainingScore = 0;
  // Layout of masteryPt; 0: the old one.
  int version = 0;

  int GetCheckBestStage() const { return std::max(bestStage, bstStage); }
  bool TryMasteryPointNewVertion();

  FIELDS(UserData, uid, level, exp, expB, mExp, ver, createdTime, nickName, obtainStone, rebirth,
         currentStage, bestStage, bstStage, tryBestStage, curAccStage, accStage, country, coin,
         coinN, jewel, stone, vPoint, scroll, mimicKey, soulStone, heroesKey, masteryPoint,
         masteryPt, sweep, mazeKey, sb, tear, pick, r, tuto, lan, dCoin, dEquip, dExp, pStage, maze,
         mazeS2, eRed, eGreen, eBlue, eGold, raidLv, changedRaidLv, raidExp, rRed, rGreen, rBlue,
         rGold, drc, raidstamina, rUids, spirit, accSpirit, frozenSpirit, frozenAccSpirit,
         springSpirit, springAccSpirit, raidToken, raidAccToken, eW, eSW, eH, eB, eG, eS, eA, eWs,
         eSWs, eHs, eBs, eGs, eSs, eAs, elxG, elxB, elxP, elxY, accGetJewel, accUseJewel,
         accGetStone, accUseStone, accGetHeroesKey, accUseHeroesKey, accGetMazeKey, accUseMazeKey,
         accGetMimicKey, accUseMimicKey, accElxG, accElxB, accElxP, accElxY, runeLock1, runeLock2,
         runeLock3, runeLock4, runeLock5, hLock, guideMission, reviewC, mimicC, mimicL, heroesC,
         heroesL, bUp, rc, diffHistory, forestWeekIndex, forestRoomIndex, forestScore,
         forestLastRank, frozenWeekIndex, frozenRoomIndex, frozenScore, frozenLastRank,
         springWeekIndex, springRoomIndex, springScore, springLastRank, bH, trainingScore, version)
};
