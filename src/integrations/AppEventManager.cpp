/*
 * Turns what happens in the game into analytics events and sends them along two separate paths.
 * Send joins the player's common values with the event's own and hands them to `sink`, or to a log
 * file when no sink is set. SendOwn goes to the maker's analytics, which is there only once Awake
 * has created `ownAnalytics`; until then its events are dropped. The Log methods choose the path,
 * the event name and the keys, and a few of them, such as those for level-ups, failed stages and
 * currency, use both paths with different names and values.
 */
#include "integrations/AppEventManager.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>

#include "data/spec/PurchaseProductID.h"
#include "engine/app/App.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Rounding.h"
#include "engine/storage/Files.h"
#include "engine/storage/Hash.h"
#include "integrations/MaxMediationManager.h"
#include "network/Device.h"
#include "network/NetworkManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "sdk/AppEventConst.h"
#include "sdk/OrvelleAnalytics.h"

namespace {

using namespace Orvelle::Analytics;
using Values = std::initializer_list<JsonValue::Member>;

// 1048576 bytes. The size is checked before a line is added, so the log can run over by the last
// line written.
constexpr std::uintmax_t kMostBytes = 1 << 20;

// `values` is a copy, so the user_id set here ends up in the file's line alone; a sink gets the
// values without it.
void KeepInFile(const std::string& event, JsonValue values) {
  if (!AppEventManager::userId.empty()) values.Set("user_id", AppEventManager::userId);
  const std::string path = Files::DataPath("events.log");
  std::error_code none;
  // For a missing file file_size fails, returns the largest possible number and sets `none`, so
  // the size test passes and `!none` is what stops the rename. It has to come second, because the
  // call before it fills `none`. The rename replaces an earlier .old file, so no more than two
  // logs are kept.
  if (std::filesystem::file_size(path, none) > kMostBytes && !none)
    std::filesystem::rename(path, path + ".old", none);
  std::ofstream(path, std::ios::app)
      << NetworkManager::UtcNow().Text() << ' ' << event << ' ' << values.Write() << '\n';
}

// Costs too much to count for each coin that is picked up.
const std::string& Power() {
  static std::string power;
  static double until = 0;
  // A result holds for 5 s: counted at 100, it is used until 105. The second test is for a clock
  // that has started over. At 3, which is below 105 - 5, the power is counted again instead of
  // staying stale for another 102 s.
  if (Clock::unscaledTime >= until || Clock::unscaledTime < until - 5) {
    until = Clock::unscaledTime + 5;
    power = StatCalculator::GetPureAttr().str();
  }
  return power;
}

// A text that can't be parsed is passed on as it came, so the event still carries whatever was
// stored.
std::string InstallDate(const std::string& created) {
  const auto time = DateTime::Parse(created);
  return time ? time->Text("MM/dd/yyyy HH:mm") : created;
}

// Who it happened to.
JsonValue Defaults() {
  JsonValue values = JsonValue::Object();
  const auto* network = NetworkManager::Instance();
  const auto* data = DataManager::Instance();
  if (network) values.Set("base_uid", network->BaseUID()).Set("server", network->Server());
  // Events can be logged before the player's data is loaded. They still go out, with just the
  // network values, or with none if that manager is missing too. Everything below reads the user
  // and has to stay behind this check.
  if (!data || !data->IsDataLoaded()) return values;
  const UserData& user = *data->GetUserData();
  return values.Set("user_level", user.level)
      .Set("user_power", Power())
      .Set("install_date", InstallDate(user.createdTime))
      .Set("payment_cnt", data->purchases.size())
      .Set("login", DataManager::UserPlatform)
      .Set("best_stage", user.GetCheckBestStage());
}

// The common values are set first and the event's own after them. Sink and file exclude each
// other: once a sink is set, nothing more is written to the log.
void Send(const std::string& event, Values own = {}) {
  JsonValue values = Defaults();
  for (const auto& [name, value] : own) values.Set(name, value);
  (AppEventManager::sink ? AppEventManager::sink : KeepInFile)(event, values);
}

// To the maker's analytics, with a shorter note on whom it happened to. `server` below 0: this one.
void SendOwn(const std::string& event, std::vector<EventParam> own = {}, int server = -1) {
  const auto* front = AppEventManager::Instance();
  // Nothing is queued: an event that comes before `ownAnalytics` exists is lost on this path.
  if (!front || !front->ownAnalytics) return;
  const auto* network = NetworkManager::Instance();
  const auto* data = DataManager::Instance();
  // A server of 0 or more given by the caller wins, then the network manager's, then 0 when there
  // is no such manager.
  std::vector<EventParam> values{{"server", server >= 0 ? server
                                            : network   ? network->Server()
                                                        : 0}};
  if (data && data->IsDataLoaded()) {
    values.push_back({"player_level", data->user->level});
    // One is added to the stage, so a best stage of 9 is reported as game_level 10.
    // LogFailStageEvent does the same with its level.
    values.push_back({"game_level", data->user->GetCheckBestStage() + 1});
  }
  values.insert(values.end(), own.begin(), own.end());
  front->ownAnalytics->LogEvent(event, std::move(values));
}

// Used for SendOwn only. Send names the same currency through EnumName, and the two names needn't
// agree: Tear is "grinding_stone" here. A currency without an entry is still reported, but as
// "unknown", so a new one needs a line in the map to be told apart.
const char* OwnName(CurrencyType type) {
  using C = CurrencyType;
  static const std::map<C, const char*> names = {{C::COIN, "gold"},
                                                 {C::JEWEL, "jewel"},
                                                 {C::STONE, "bluestone"},
                                                 {C::MIMIC_KEY, "mimic_key"},
                                                 {C::SOUL_STONE, "soulstone"},
                                                 {C::SWEEP_KEY, "sweep_key"},
                                                 {C::SPIRIT, "forest_spirit"},
                                                 {C::FROZEN_SPIRIT, "frozen_spirit"},
                                                 {C::HEROES_KEY, "hero_key"},
                                                 {C::MAZE_KEY, "maze_key"},
                                                 {C::EggGreen, "egg_green"},
                                                 {C::EggBlue, "egg_blue"},
                                                 {C::EggRed, "egg_red"},
                                                 {C::EggGold, "egg_gold"},
                                                 {C::ElixirGray, "elixir_gray"},
                                                 {C::ElixirBlue, "elixir_blue"},
                                                 {C::ElixirPurple, "elixir_purple"},
                                                 {C::ElixirYellow, "elixir_yellow"},
                                                 {C::SPRING_SPIRIT, "spring_spirit"},
                                                 {C::RaidToken, "raid_token"},
                                                 {C::SkillBook, "skillbook"},
                                                 {C::Tear, "grinding_stone"},
                                                 {C::EquipmentToken, "equip_token"},
                                                 {C::DungeonToken, "dungeon_token"},
                                                 {C::RebirthToken, "exchange_token"},
                                                 {C::RunePiece, "runepiece"},
                                                 {C::Pick, "pick"}};
  const auto found = names.find(type);
  return found == names.end() ? "unknown" : found->second;
}

// 1.2346e+007: five digits say enough of a number of any length.
std::string Exponent(const BigInteger& value) {
  // The value must be above 0, which SendCurrency makes sure of; a minus sign would be counted as
  // a digit. The power is one less than the number of digits, so 12345678 starts with 7.
  std::string digits = value.str();
  size_t power = digits.size() - 1;
  if (digits.size() > 5) {
    // Rounds to five digits by adding 5 to the sixth: 12345678 is cut to 123456, becomes 123461,
    // and the resize below leaves 12346. Nines can carry into a new digit: 99999600 gives 999996 +
    // 5 = 1000001, which is seven digits long, so the power goes from 7 to 8 and the text is
    // 1.0000e+008.
    digits = BigInteger(BigInteger(digits.substr(0, 6)) + 5).str();
    if (digits.size() > 6) ++power;
  }
  // Cuts a long number and fills up a short one, since the format below expects five digits: 42
  // becomes 42000 with power 1, written 4.2000e+001.
  digits.resize(5, '0');
  char text[40];
  std::snprintf(text, sizeof text, "%c.%se+%03zu", digits[0], digits.c_str() + 1, power);
  return text;
}

// Both paths for both directions. `spent` picks the event and the place's key for SendOwn, and
// `asText` decides whether Send gets the value as a string or as a number. The general currency
// events pass true for it, the season events false.
void SendCurrency(const std::string& event, CurrencyType type, CurrencyLocation location,
                  const BigInteger& value, bool spent, bool asText) {
  const std::string place(EnumName(location));
  Send(event, {{"type", EnumName(type)},
               {"location", place},
               {"value", asText ? JsonValue(value.str()) : JsonValue(value)}});
  // Send has already reported the change at this point. An amount of zero or less goes no further,
  // and Exponent depends on that.
  if (value <= 0) return;
  // Coins go out as short text. Other currencies are sent as a double, which holds whole numbers
  // exactly up to 9007199254740992 (2 to the power of 53) and may round larger ones.
  const EventParam quantity = type == CurrencyType::COIN
                                  ? EventParam("quantity", Exponent(value))
                                  : EventParam("quantity", value.convert_to<double>());
  SendOwn(spent ? "currency_spent" : "currency_earned",
          {{"type", OwnName(type)}, quantity, {spent ? "purpose" : "source", place}});
}

// Gives coins event names of their own, such as Coin_Currency_Get, while the other currencies
// share Currency_Get.
const char* Coins(CurrencyType type) { return type == CurrencyType::COIN ? "Coin_" : ""; }
const char* Shop(bool isInShop) { return isInShop ? "SHOP" : "POPUP"; }
const char* Opened(bool shownAuto) { return shownAuto ? "POPUP" : "BANNER"; }

// Members of the royal club get theirs without a video.
std::string_view VideoName(RewardVideoType type) {
  const auto* data = DataManager::Instance();
  // Any grade but 0 replaces the type with FREE, so the events no longer tell which video a
  // member's reward stood for. Without a data manager the given type is kept.
  return EnumName(data && data->GetRoyalGrade() != 0 ? RewardVideoType::FREE : type);
}

// Null when there is no data manager or no comeback data, so callers have to check. The pointer is
// only borrowed: use it at once and don't store it.
const ComebackEventData* Comeback() {
  const auto* data = DataManager::Instance();
  return data ? data->GetComebackEventData().get() : nullptr;
}

}  // namespace

using String = std::string;

void AppEventManager::LogCommonEvent(CommonEvent commonEvent) {
  // The enum value's name is the event's name, so renaming a value also renames the event for
  // whoever reads it.
  Send(String(EnumName(commonEvent)));
}

void AppEventManager::Awake() {
  GameObjectSingleton::Awake();
  // Only the object that Instance() returns sets up the maker's analytics. In a simulated app it
  // is not created at all, so SendOwn drops its events there while Send goes on as usual.
  if (Instance() != this || App::Simulated()) return;
  // The device ID is hashed together with a fixed prefix, so the analytics gets the digest and not
  // the ID itself. The user's ID follows in LogEnterGame.
  ownAnalytics = std::make_shared<OrvelleAnalyticsManager>(
      std::make_shared<Orvelle::UserId::UserInformation>("", Sha256("analytics" + DeviceId())));
  // `ownAnalytics` has to be assigned before this call, as the callback reaches it through `this`.
  // For the same reason this object must still be alive when the config has been loaded.
  ownAnalytics->LoadConfig("OrvelleAnalyticsConfig", [this] { ownAnalytics->Initialize(); });
}

void AppEventManager::LogMilestone(const String& name) { Send("milestone_" + name); }

void AppEventManager::LogEnterGame(int server, const String& uid) {
  // Set before the event is sent, so that enter_game already belongs to this user. The server is
  // passed on explicitly; a negative one would fall back to the network manager's.
  if (ownAnalytics) ownAnalytics->UserInformation().SetUserId(uid);
  SendOwn("enter_game", {}, server);
}
void AppEventManager::LogGameReady() { SendOwn("game_ready"); }
void AppEventManager::LogLvUpEvent(int newLevel) {
  // Send gets only every twentieth level up to 200: 40 sends Level_40_Complete, while 45 and 220
  // send nothing. The maker's analytics is told of every call.
  if (newLevel % 20 == 0 && newLevel <= 200)
    Send("Level_" + std::to_string(newLevel) + "_Complete");
  SendOwn("player_levelup", {{"player_level", newLevel}});
}
void AppEventManager::LogBestStageEvent(int bestStage, int failCount) {
  Send("STAGE_UPDATE", {{"best_stage", bestStage}, {"fail_cnt", failCount}});
}
void AppEventManager::LogFailStageEvent(int stage, CharacterType charType) {
  Send("STAGE_FAILED",
       {{"fail_first_stage", stage}, {"fail_stage", stage}, {"fail_reason", EnumName(charType)}});
  // Stage 9 goes out as level 10 here, while the event above keeps the 9. LogStageStart and
  // LogStageClear pass their level on without adding one.
  SendOwn(AppEventConst::LevelFail, {{"level", stage + 1}});
}
void AppEventManager::LogStageStart(GameType gameType, int stageLevel) {
  // Starts in other game types leave no event, and LogStageClear applies the same test, so starts
  // and clears can be compared.
  if (gameType == GameType::Stage) SendOwn(AppEventConst::LevelStart, {{"level", stageLevel}});
}
void AppEventManager::LogStageClear(GameType gameType, int stageLevel) {
  if (gameType == GameType::Stage) SendOwn(AppEventConst::LevelClear, {{"level", stageLevel}});
}
void AppEventManager::LogIdleReward(int minutes) {
  SendOwn("idle_reward", {{"idle_time", minutes}});
}
void AppEventManager::LogLevelEvent(int levelGroup, int mimicLevel, int mazeLevel, int raidLevel,
                                    int dungeonCoinLevel, int dungeonEquipLevel,
                                    int dungeonExpLevel, int vipLevel) {
  // Every level is turned into text first. Sending one as a bare number would change its type for
  // whoever reads the event.
  Send("LEVEL", {{"level_group", std::to_string(levelGroup)},
                 {"mimic_level", std::to_string(mimicLevel)},
                 {"maze_level", std::to_string(mazeLevel)},
                 {"raid_level", std::to_string(raidLevel)},
                 {"dg_coin_level", std::to_string(dungeonCoinLevel)},
                 {"dg_equip_level", std::to_string(dungeonEquipLevel)},
                 {"dg_exp_Level", std::to_string(dungeonExpLevel)},
                 {"vip_level", std::to_string(vipLevel)}});
}

void AppEventManager::LogCurrencyGetEvent(CurrencyType type, CurrencyLocation location,
                                          const BigInteger& value) {
  SendCurrency(Coins(type) + String("Currency_Get"), type, location, value, false, true);
}
void AppEventManager::LogCurrencyUseEvent(CurrencyType type, CurrencyLocation location,
                                          const BigInteger& value) {
  SendCurrency(Coins(type) + String("Currency_Use"), type, location, value, true, true);
}
// Writes the Get and Use methods of one season. The season's name becomes part of both the method
// and the event: Forest gives LogForestCurrencyGetEvent, which sends Forest_Currency_Get. The
// int64_t is widened to a BigInteger on the way into SendCurrency, and the value stays a number in
// the event.
#define SEASON_CURRENCY(Season)                                                                   \
  void AppEventManager::Log##Season##CurrencyGetEvent(CurrencyType type,                          \
                                                      CurrencyLocation location, int64_t value) { \
    SendCurrency(#Season "_Currency_Get", type, location, value, false, false);                   \
  }                                                                                               \
  void AppEventManager::Log##Season##CurrencyUseEvent(CurrencyType type,                          \
                                                      CurrencyLocation location, int64_t value) { \
    SendCurrency(#Season "_Currency_Use", type, location, value, true, false);                    \
  }
SEASON_CURRENCY(Forest)
SEASON_CURRENCY(Frozen)
SEASON_CURRENCY(Spring)
SEASON_CURRENCY(Raid)
#undef SEASON_CURRENCY

void AppEventManager::LogRewardAdImpression(RewardVideoType type) {
  // Goes straight to `ownAnalytics` instead of through SendOwn, so `purpose` is the only value
  // passed, without server or levels. LogAdWatchEvent does the same, but reports to Send as well.
  if (ownAnalytics)
    ownAnalytics->LogEvent(AppEventConst::RewardedAdImpressionEventName,
                           {{{"purpose", String(VideoName(type))}}});
}
void AppEventManager::LogAdWatchEvent(RewardVideoType type) {
  Send("AD_WATCH", {{"video_type", VideoName(type)}});
  if (ownAnalytics)
    ownAnalytics->LogEvent(AppEventConst::RewardedAdFinishedEventName,
                           {{{"purpose", String(VideoName(type))}}});
}

void AppEventManager::LogEquipmentGetEvent(int eqType, int grade, int id,
                                           CurrencyLocation location) {
  // Lower grades are not reported at all. Grade 4 is sent as "legend" and everything above it as
  // "myth", so grades 5 and 6 look the same in the event.
  if (grade < 4) return;
  Send("EQUIPMENT_GET", {{"location", EnumName(location)},
                         {"equipment_type", EnumName(static_cast<EquipmentType>(eqType))},
                         {"equipment_grade", grade == 4 ? "legend" : "myth"},
                         {"equipment_id", id}});
}
void AppEventManager::LogHeroesTranscendEvent(bool isSuccess, int heroID, int heroStar) {
  Send("HERO_UPGRADE",
       {{"state", isSuccess ? "succeed" : "fail"}, {"hero_id", heroID}, {"hero_star", heroStar}});
}
void AppEventManager::LogHeroKeyEvent(int pickHero, int keyCount) {
  Send("HeroKey", {{"pick_id", std::to_string(pickHero)}, {"key_count", std::to_string(keyCount)}});
}
void AppEventManager::LogTamperingEvent() { Send("Tampering"); }
void AppEventManager::LogJewelInChallengeEvent(int jewel) {
  Send("JewelInChallenge", {{"jewel", jewel}});
}
void AppEventManager::LogVipShopEvent(int itemId) {
  Send("VIP_SHOP", {{"vip_shop_item", std::to_string(itemId)}});
}
void AppEventManager::LogRankingDungeonStartData(const String& gameType, int groupKey,
                                                 int groupRanking, int bestStage, int spiritCount,
                                                 int remainTime, int upgrade1, int upgrade2,
                                                 int upgrade3, int pass1State, int pass2State) {
  // Some keys differ from the parameters: the three upgrades are sent as skill levels,
  // `spiritCount` as the currency amount and `remainTime` as dungeon_time.
  // LogRankingDungeonEndData uses the same keys for group, best stage and currency, which lets a
  // start be set against its end.
  Send("RANKING_DUNGEON_START", {{"type", gameType},
                                 {"group_key", groupKey},
                                 {"group_ranking", groupRanking},
                                 {"dungeon_best_stage", bestStage},
                                 {"dungeon_currency_amount", spiritCount},
                                 {"dungeon_time", remainTime},
                                 {"skill_1_lv", upgrade1},
                                 {"skill_2_lv", upgrade2},
                                 {"skill_3_lv", upgrade3},
                                 {"pass_1_state", pass1State},
                                 {"pass_2_state", pass2State}});
}
void AppEventManager::LogRankingDungeonEndData(const String& gameType, const String& reason,
                                               int playTime, int groupKey, int groupRanking,
                                               int stage, int bestStage, int spiritCount) {
  Send("RANKING_DUNGEON_END", {{"type", gameType},
                               {"reason", reason},
                               {"play_time", playTime},
                               {"group_key", groupKey},
                               {"group_ranking", groupRanking},
                               {"dungeon_stage", stage},
                               {"dungeon_best_stage", bestStage},
                               {"dungeon_currency_amount", spiritCount}});
}
// The raid events take nothing but strings, so the caller does the formatting and the compiler
// can't notice two swapped arguments. The order also changes between them: here the type comes
// first, in LogRaidSateChangeData and LogRaidCompleteData the state does.
void AppEventManager::LogRaidOpenData(const String& raidType, const String& raidLevel,
                                      const String& raidBestLevel, const String& groupKey,
                                      const String& raidState, const String& eggRedAmount,
                                      const String& eggGreenAmount, const String& eggBlueAmount,
                                      const String& eggGoldAmount) {
  Send("RAID_OPEN", {{"type", raidType},
                     {"level", raidLevel},
                     {"best_level", raidBestLevel},
                     {"group_key", groupKey},
                     {"state", raidState},
                     {"egg_red_amount", eggRedAmount},
                     {"egg_green_amount", eggGreenAmount},
                     {"egg_blue_amount", eggBlueAmount},
                     {"egg_gold_amount", eggGoldAmount}});
}
void AppEventManager::LogRaidSateChangeData(const String& raidState, const String& raidType,
                                            const String& raidLevel, const String& groupKey,
                                            const String& raidTime, const String& raidCount,
                                            const String& dragonHp) {
  Send("RAID_STATE_CHANGE", {{"state", raidState},
                             {"type", raidType},
                             {"level", raidLevel},
                             {"group_key", groupKey},
                             {"raid_time", raidTime},
                             {"raid_count", raidCount},
                             {"dragon_hp", dragonHp}});
}
void AppEventManager::LogRaidStartData(const String& raidType, const String& raidLevel,
                                       const String& bestLevel, const String& groupKey,
                                       const String& openUserID, const String& dragonHp,
                                       const String& friendCount, const String& raidTime,
                                       const String& raidCount, const String& friendTicket) {
  Send("RAID_START", {{"type", raidType},
                      {"level", raidLevel},
                      {"best_level", bestLevel},
                      {"group_key", groupKey},
                      {"open_user_id", openUserID},
                      {"dragon_hp", dragonHp},
                      {"friend_count", friendCount},
                      {"raid_time", raidTime},
                      {"raid_count", raidCount},
                      {"friend_ticket", friendTicket}});
}
// The tail of the list is not that of LogRaidStartData: the dragon's health comes last here, after
// the damage, while there it stands before the friend count.
void AppEventManager::LogRaidEndData(const String& raidType, const String& raidLevel,
                                     const String& bestLevel, const String& groupKey,
                                     const String& openUserID, const String& friendCount,
                                     const String& raidTime, const String& raidCount,
                                     const String& dragonDamage, const String& dragonHp) {
  Send("RAID_END", {{"type", raidType},
                    {"level", raidLevel},
                    {"best_level", bestLevel},
                    {"group_key", groupKey},
                    {"open_user_id", openUserID},
                    {"friend_count", friendCount},
                    {"raid_time", raidTime},
                    {"raid_count", raidCount},
                    {"dragon_damage", dragonDamage},
                    {"dragon_hp", dragonHp}});
}
void AppEventManager::LogRaidCompleteData(const String& raidState, const String& raidType,
                                          const String& raidLevel, const String& groupKey,
                                          const String& raidTime, const String& userTitle) {
  Send("RAID_COMPLETE", {{"state", raidState},
                         {"type", raidType},
                         {"level", raidLevel},
                         {"group_key", groupKey},
                         {"raid_time", raidTime},
                         {"user_title", userTitle}});
}

void AppEventManager::LogFirstPurchaseEvent(int64_t accPlayTime, const String& pid) {
  Send("FirstPurchase", {{"playTime", accPlayTime}, {"pid", pid}});
}
void AppEventManager::LogShowHeroLegendPop(int step) {
  Send("SHOW_POPUP_LEGENDARY_HERO_PACK", {{"package_step", std::to_string(step)}});
}
// The purchase goes to Send only. `isInShop` becomes SHOP or POPUP, as it does for the other packs
// that report where they were bought.
void AppEventManager::LogHeroLegenPackPurchase(PurchaseProductID purchaseID, bool isInShop) {
  Send("HERO_LEGEND_PACK_PURCHASE_DATA",
       {{"pid", EnumName(purchaseID)}, {"location", Shop(isInShop)}});
}
void AppEventManager::LogGoldenTriplePackPurchase(PurchaseProductID purchaseID, bool isInShop) {
  Send("GOLDEN_TRIPLE_PACK_PURCHASE_DATA",
       {{"pid", EnumName(purchaseID)}, {"location", Shop(isInShop)}});
}
void AppEventManager::LogShowRoyalClupPop(int adHistoryCount) {
  // Sent as text, while LogBuyAdFree sends the same key as a number; a reader of both events has
  // to accept either.
  Send("SHOW_POPUP_AD_REMOVE", {{"ad_count", std::to_string(adHistoryCount)}});
}
void AppEventManager::LogShowRoyalClupPopByExpired(const String& lastRoyalClup) {
  Send("SHOW_POPUP_AD_REMOVE_EXPIRED", {{"last_grade", lastRoyalClup}});
}
void AppEventManager::LogBuyAdFree(const String& pid, bool isInShop, int adHistoryCount) {
  Send("REMOVE_AD_PURCHASE_DATA",
       {{"pid", pid}, {"location", Shop(isInShop)}, {"ad_count", adHistoryCount}});
}
void AppEventManager::LogShowLegendFullSetPackagePop(const String& setName, int stage) {
  Send("SHOW_POPUP_FULL_PACK", {{"set_name", setName}, {"stage", stage}});
}
void AppEventManager::LogBuyLegendFullSetPackage(const String& pid, int stage) {
  Send("FULL_PACK_PURCHASE_DATA", {{"pid", pid}, {"stage", stage}});
}
void AppEventManager::LogShowRevengePackagePop(int step, int stage) {
  Send("SHOW_POPUP_REVENGE", {{"step", step}, {"stage", stage}});
}
void AppEventManager::LogBuyRevengePackage(const String& pid, int stage) {
  Send("REVENGE_PACK_PURCHASE_DATA", {{"pid", pid}, {"stage", stage}});
}
void AppEventManager::LogPreviewMemebeshipIAP(int level, int memberLevel) {
  Send("VIP_PREVIEW", {{"preview_level", level}, {"vip_level", memberLevel}});
}
void AppEventManager::LogBuyMemebershipIAP(const String& pid, int memberLevel) {
  Send("VIP_PURCHASE_DATA", {{"pid", pid}, {"vip_level", memberLevel}});
}

void AppEventManager::LogGuideMissionCompleteData(int64_t accPlayTime, int missionId) {
  // A finished mission takes both paths, as GUIDEMISSION_COMP and as quest_clear, and the play
  // time goes only to the first. LogGuideMissionEvent sends a different event, with the ID as text
  // under another key.
  Send("GUIDEMISSION_COMP", {{"guide_mission_id", missionId}, {"playTime", accPlayTime}});
  SendOwn("quest_clear", {{"quest_id", missionId}});
}
void AppEventManager::LogGuideMissionEvent(int id) {
  Send("GUIDE_MISSION", {{"g_mission_id", std::to_string(id)}});
}
void AppEventManager::LogOpenBeginerGuidePop(int stage, const String& guideType) {
  Send("FAIL_GUIDE_POPUP", {{"stage", stage}, {"guide_type", guideType}});
}
void AppEventManager::LogClickBeginerGuide(int stage, const String& guideType) {
  Send("FAIL_GUIDE_BUTTON", {{"stage", stage}, {"guide_type", guideType}});
}
void AppEventManager::LogOpenCombackPop() {
  // The gap is read from the stored data, not given by the caller. In
  // LogGetComebackAttendanceReward the same key holds the day that the caller passes.
  Send("SHOW_POPUP_RETURN", {{"return_day", Data().LoginDayGap}});
}
void AppEventManager::LogGetComebackAttendanceReward(int day) {
  Send("RETURN_ATTENDANCE", {{"return_day", day}});
}
void AppEventManager::LogReturnJourneyQuest(int questID, int64_t playTime, int sleepDay) {
  Send("RETURNJOURNEY_COMP",
       {{"quest_id", questID}, {"playTime", playTime}, {"sleepDay", sleepDay}});
}
void AppEventManager::LogOpenReturnJourneyPop(bool shownAuto) {
  const auto* comeback = Comeback();
  // Without a running comeback event or a current quest there is nothing to describe, so no event
  // is sent, even though the popup may be open.
  if (!comeback || !comeback->curQuestData) return;
  // Seconds until the event ends, sent below as whole hours: 9720 s is 2.7 hours and goes out as
  // 3. Despite its key, pass_time is thus the time left, and it turns negative once the end has
  // gone by.
  const double left = static_cast<double>(comeback->endTime) - NetworkManager::NowSeconds();
  Send("SHOW_POPUP_RETURN_QUEST", {{"location", Opened(shownAuto)},
                                   {"quest_id", comeback->curQuestData->id},
                                   {"quest_gauge", comeback->curQuestData->cur},
                                   {"pass_time", RoundToInt(left / 3600)}});
}
void AppEventManager::LogGetReturnJourneyPassReward(bool shownAuto, int questId, bool hasPass) {
  // Checks only that there is comeback data. The quest ID comes from the caller, so a reward can
  // be logged for a quest other than the current one, or when there is no current one. `hasPass`
  // is sent as 1 or 0.
  if (!Comeback()) return;
  Send("RETURN_PASS_REWORD",
       {{"location", Opened(shownAuto)}, {"quest_id", questId}, {"pass_state", int(hasPass)}});
}
