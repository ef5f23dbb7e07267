#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "data/records/HeroInfoData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/Kinds.h"
#include "data/spec/PurchaseProductID.h"
#include "foundation/core/Sounds.h"
#include "rules/Loadout.h"

class DataManager;
class InGameManager;
struct PassEventData;
struct RankInfo;
struct RewardData;
struct WeeklyRankingInfo;
enum class AssetBundleType : int;
enum class LanguageID : int;
enum class RewardVideoType : int;
enum class UIPoolObjectType : int;

// What the forest, the frozen valley and the spring differ in. Everything else about them is told
// once, in the classes that take one of these.
struct SeasonMode {
  static const SeasonMode& Of(GameType type);

  GameType type;
  const char* word;  // in reports
  PassEventType pass;
  AssetBundleType bundle;
  SoundBGM music;
  LanguageID title, waveName, askExit;
  int firstDay;  // of its week; Sunday is 0
  const char* board;
  bool hasSections;  // players of about the same last rank share the rooms
  int TimeData::*currentWeek;
  int UserData::*week, UserData::*room, UserData::*score, UserData::*lastRank;

  RewardType spirit;
  UIPoolObjectType flight;  // of a spirit to its counter
  CurrencyType currency;
  CurrencyLocation location, ranking, passLocation;
  int64_t (DataManager::*balance)() const;
  int64_t (DataManager::*gained)() const;  // in all of this season
  void (DataManager::*add)(int64_t, CurrencyLocation);
  void (DataManager::*use)(int64_t, CurrencyLocation);
  int64_t DataManager::*unreported;
  int HeroInfoData::*levels[3];
  const char* levelIcons[3];
  int RankInfo::*profileLevels[3];  // the same of another player
  int profileOrder[3] = {0, 1, 2};  // in which his profile has them
  Pref autoLevels[3];
  float (*spiritBonus)();
  int HeroInfoData::*spiritLevel;
  std::optional<QuestID> quest;  // counts spirits

  std::string (DataManager::*key)() const;
  std::shared_ptr<RewardData> (DataManager::*rankReward)(int rank) const;
  std::shared_ptr<PassEventData> (DataManager::*runningPass)() const;
  void (DataManager::*resetPass)();
  void (HeroInfoData::*reset)();
  PurchaseProductID vip, vvip;

  Pref autoPlay;
  int TimeData::*autoLeft;
  bool TimeData::*autoVideo;  // watched today
  RewardVideoType video;
  Loadout loadout;

  int MaxLevel(int type) const;
  // Spends the spirits on the levels that the player has switched to automatic. The caller saves.
  void BuyLevels() const;
  float LevelRate(int type) const;  // what each level adds
  bool IsOpen() const;              // its rankings close for a while when its week changes
  bool IsWeekOver() const;          // the player's: its reward comes before the next run
  // Sends the best score of the week and answers with the room's ranking, or null.
  void PostScore(int score, std::function<void(std::shared_ptr<WeeklyRankingInfo>)> onResult) const;
  // The pass that the week's spirits count for, also when its season has ended; null when there is
  // none.
  std::shared_ptr<PassEventData> WeeksPass() const;
  bool HasPassReward(const PassEventData& record) const;  // one that can be taken now
  void ReportGain() const;
};

// The packed score of a run: the wave, then its share in hundredths of a percent.
constexpr int PackSeasonScore(int wave, int part) { return wave * 10000 + part; }
