/*
 * Gives the rest of the game typed calls for reporting what the player does, so that a caller
 * passes plain values and needs no JsonValue of its own. Two outlets hang on it: the static sink,
 * which doesn't depend on an instance, and ownAnalytics, which belongs to the instance. Callers
 * reach the object through Instance() and test it for null first, as MaxMediationManager and
 * FirebaseManager do. The player's id is static as well and arrives late, once the player's data
 * is loaded; until then it is empty.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/spec/Kinds.h"
#include "engine/json/Enum.h"
#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
// Declared only by name, since sink takes it by reference. Whoever assigns a sink that looks into
// the values must include the JSON header itself.
class JsonValue;
}
namespace Orvelle::Analytics {
// An incomplete type is enough for the shared_ptr below, which remembers how to delete its object
// from where it was created. A unique_ptr would need the full class wherever the manager is
// destroyed.
class OrvelleAnalyticsManager;
}
enum class PurchaseProductID : int;
enum class RewardVideoType : int;

// Events that carry nothing of their own; each is sent under its member's name.
ENUM(CommonEvent, int, SHOW_SHOP_TAB, SHOW_UPGRADE_TAB, SHOW_INVENTORY_TAB, SHOW_SKILL_TAB,
     SHOW_RUNE_TAB, SHOW_CAMP_TAB, SHOW_PARTY_TAB, SHOW_DUNGEON_POP, SHOW_CHALLENGE_POP,
     SHOW_ARENA_POP, SHOW_MASTERY_POP, SHOW_STAGE_RANKING_POP, SHOW_VIP_POP, SHOW_EVENT_POP,
     SHOW_VIDEO_POP, SHOW_REBIRTHSHOP_POP, SHOW_STAGE_PASS_POP, SHOW_RAID_POP, SHOW_LEGEND_PACK_POP,
     SHOW_MAZE_POP, SHOW_FOREST_MAP_POP, SHOW_FOREST_POP, SHOW_SETTING_POP, SHOW_MAILBOX_POP,
     SHOW_ATTENDANCE_POP, SHOW_QUEST_POP, SHOW_ACHIEVEMENT_POP, SHOW_MIMIC_POP, SHOW_COLLECTION_POP,
     SHOW_REBIRTH_POP, SHOW_FRIENDS_POP, OPEN_MIMIC_FREE, OPEN_MIMIC_1, OPEN_MIMIC_6, OPEN_MIMIC_AD,
     OPEN_MIMIC_10, OPEN_HEROES_MIMIC_1, OPEN_HEROES_MIMIC_6, OPEN_HEROES_MIMIC_AD,
     OPEN_HEROES_MIMIC_10, PLAY_DUNGEON_COIN, PLAY_DUNGEON_EQUIP, PLAY_DUNGEON_EXP,
     PLAY_CHALLENGE_RUNE, PLAY_CHALLENGE_STONE, PLAY_CHALLENGE_SKELETON, PLAY_RAID_RED,
     PLAY_RAID_GREEN, PLAY_RAID_BLUE, PLAY_RAID_GOLD, PVP_REFRESH, PVP_PLAY, YOUTUBE_STREAMER,
     YOUTUBE_OFFICIAL, SEND_GIFT, ATT_AGREE, ATT_DISAGREE, EVENT_15, EVENT_20, EVENT_30,
     MINE_ADD_PICK, YOUTUBE_PARTNERSHIP)

// The game's one front for analytics: each operation is an event, built here and handed to the
// product's analytics, to the maker's own, or to both.
class AppEventManager : public GameObjectSingleton<AppEventManager> {
 public:
  // The product's. Without another one, events are kept in a file beside the player's settings.
  static inline std::function<void(const std::string& event, const JsonValue& values)> sink;
  // The maker's; null in driven games, which are nobody's.
  std::shared_ptr<Orvelle::Analytics::OrvelleAnalyticsManager> ownAnalytics;

  void Awake() override;
  // FirebaseManager::StartUp calls this with the decimal text of the user's uid, after waiting for
  // the player's data.
  void SetUserId(const std::string& uid) { userId = uid; }

  // The member's name serves as the event's name, so renaming a member of CommonEvent starts a new
  // event and ends the old one.
  void LogCommonEvent(CommonEvent commonEvent);
  void LogMilestone(const std::string& name);  // for attribution and the start's progress

  // Progress and sessions.
  void LogEnterGame(int server, const std::string& uid);
  void LogGameReady();
  void LogLvUpEvent(int newLevel);
  void LogBestStageEvent(int bestStage, int failCount);
  void LogFailStageEvent(int stage, CharacterType charType);
  void LogStageStart(GameType gameType, int stageLevel);
  void LogStageClear(GameType gameType, int stageLevel);
  void LogIdleReward(int minutes);
  // Eight ints in a row, which the compiler can't tell apart: a swapped pair still builds and only
  // shows as wrong figures. Keep to the declared order, with the three dungeon levels as coin,
  // equip, exp.
  void LogLevelEvent(int levelGroup, int mimicLevel, int mazeLevel, int raidLevel,
                     int dungeonCoinLevel, int dungeonEquipLevel, int dungeonExpLevel,
                     int vipLevel);

  // Currencies.
  void LogCurrencyGetEvent(CurrencyType type, CurrencyLocation location, const BigInteger& value);
  void LogCurrencyUseEvent(CurrencyType type, CurrencyLocation location, const BigInteger& value);
  void LogForestCurrencyGetEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogForestCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogFrozenCurrencyGetEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogFrozenCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogSpringCurrencyGetEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogSpringCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogRaidCurrencyGetEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogRaidCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);

  // Rewarded videos: about to be shown, watched to the end.
  void LogRewardAdImpression(RewardVideoType type);
  // PlayReward doesn't send this one by itself; after a watched video it answers its caller and
  // raises CompleteRewarded.
  void LogAdWatchEvent(RewardVideoType type);

  // Items, companions and modes.
  void LogEquipmentGetEvent(int eqType, int grade, int id, CurrencyLocation location);
  void LogHeroesTranscendEvent(bool isSuccess, int heroID, int heroStar);
  void LogHeroKeyEvent(int pickHero, int keyCount);
  void LogTamperingEvent();
  void LogJewelInChallengeEvent(int jewel);
  void LogVipShopEvent(int itemId);
  // One string and then ten ints, so the order of the arguments is all that separates the values.
  void LogRankingDungeonStartData(const std::string& gameType, int groupKey, int groupRanking,
                                  int bestStage, int spiritCount, int remainTime, int upgrade1,
                                  int upgrade2, int upgrade3, int pass1State, int pass2State);
  // Differs from the start data in more than its length: reason and playTime come before groupKey,
  // and stage stands before bestStage.
  void LogRankingDungeonEndData(const std::string& gameType, const std::string& reason,
                                int playTime, int groupKey, int groupRanking, int stage,
                                int bestStage, int spiritCount);
  // Every raid event takes its values as text, so the caller does the formatting. Here groupKey is
  // a string too, while the ranking dungeon's is an int.
  void LogRaidOpenData(const std::string& raidType, const std::string& raidLevel,
                       const std::string& raidBestLevel, const std::string& groupKey,
                       const std::string& raidState, const std::string& eggRedAmount,
                       const std::string& eggGreenAmount, const std::string& eggBlueAmount,
                       const std::string& eggGoldAmount);
  // The state comes first here, ahead of type and level; in LogRaidOpenData it is the fifth
  // argument. With nothing but strings, a call copied from one to the other compiles and mixes up
  // the values.
  void LogRaidSateChangeData(const std::string& raidState, const std::string& raidType,
                             const std::string& raidLevel, const std::string& groupKey,
                             const std::string& raidTime, const std::string& raidCount,
                             const std::string& dragonHp);
  // Shares its first five arguments with LogRaidEndData and then parts from it: dragonHp is sixth
  // here, but last there, after dragonDamage.
  void LogRaidStartData(const std::string& raidType, const std::string& raidLevel,
                        const std::string& bestLevel, const std::string& groupKey,
                        const std::string& openUserID, const std::string& dragonHp,
                        const std::string& friendCount, const std::string& raidTime,
                        const std::string& raidCount, const std::string& friendTicket);
  void LogRaidEndData(const std::string& raidType, const std::string& raidLevel,
                      const std::string& bestLevel, const std::string& groupKey,
                      const std::string& openUserID, const std::string& friendCount,
                      const std::string& raidTime, const std::string& raidCount,
                      const std::string& dragonDamage, const std::string& dragonHp);
  // Ordered like LogRaidSateChangeData as far as raidTime, with userTitle as the last value in
  // place of the count and the dragon's health.
  void LogRaidCompleteData(const std::string& raidState, const std::string& raidType,
                           const std::string& raidLevel, const std::string& groupKey,
                           const std::string& raidTime, const std::string& userTitle);

  // Offers, purchases and membership.
  void LogFirstPurchaseEvent(int64_t accPlayTime, const std::string& pid);
  void LogShowHeroLegendPop(int step);
  void LogHeroLegenPackPurchase(PurchaseProductID purchaseID, bool isInShop);
  void LogGoldenTriplePackPurchase(PurchaseProductID purchaseID, bool isInShop);
  void LogShowRoyalClupPop(int adHistoryCount);
  void LogShowRoyalClupPopByExpired(const std::string& lastRoyalClup);
  void LogBuyAdFree(const std::string& pid, bool isInShop, int adHistoryCount);
  void LogShowLegendFullSetPackagePop(const std::string& setName, int stage);
  void LogBuyLegendFullSetPackage(const std::string& pid, int stage);
  // The step goes before the stage; the matching purchase event has the product's id in that first
  // place and knows no step.
  void LogShowRevengePackagePop(int step, int stage);
  void LogBuyRevengePackage(const std::string& pid, int stage);
  // The level looked at comes first and the player's own second; both are ints, so nothing catches
  // an exchange.
  void LogPreviewMemebeshipIAP(int level, int memberLevel);
  void LogBuyMemebershipIAP(const std::string& pid, int memberLevel);

  // Guides and returning players.
  void LogGuideMissionCompleteData(int64_t accPlayTime, int missionId);
  void LogGuideMissionEvent(int id);
  void LogOpenBeginerGuidePop(int stage, const std::string& guideType);
  void LogClickBeginerGuide(int stage, const std::string& guideType);
  void LogOpenCombackPop();
  void LogGetComebackAttendanceReward(int day);
  void LogReturnJourneyQuest(int questID, int64_t playTime, int sleepDay);
  void LogOpenReturnJourneyPop(bool shownAuto);
  void LogGetReturnJourneyPassReward(bool shownAuto, int questId, bool hasPass);

  // Static and public, so it can be read without an instance and keeps its value when the manager
  // is made anew, until SetUserId replaces it.
  static inline std::string userId;  // as the product's analytics know the player
};
