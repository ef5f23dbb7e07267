#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

enum class ChallengeType : int;
struct RemoteHeroData;
struct VersionInfo;

// Game-wide flags and checks that every scene relies on.
class GameManager : public GameObjectSingleton<GameManager> {
 public:
  Event<bool> EffectOnOffDelegate;
  Event<> DayTransitionDelegate;
  bool ExistsPost = false;  // the mail box holds mail
  bool ExistNewMasteryPoint = false;
  bool IsClearStage = false;
  bool ShowDamage = true;
  std::int64_t nextPvpRefreshTime = 0;
  bool changeWeekChecked = false, changeWeekThursdayChecked = false,
       changeWeekSaturdayChecked = false;
  bool isRefreshing = false;  // a day change is in progress

  void Start() override;

  bool UseSafeMode() const { return useSafeMode; }
  void UpdateSafeMode();
  bool ShowEffect() const { return showEffect; }
  void SetShowEffect(bool show);

  // False when it has taken over: an update, maintenance or a ban stops the game here.
  static bool HandleVersionData(const VersionInfo& info);
  static void HandleInternetNotReachable();
  static void ShowMoveToMain();
  static void ShowQuit(const std::string& msg);
  static void HandleAssetBundleError();
  static std::string VersionLine();
  static inline Event<> Refreshed;  // what is shown may be out of date
  static void RefreshUI() { Refreshed(); }

  // Pages and letters open outside of the game. Pages are addresses of the game server's host.
  static void OpenPage(const std::string& page);
  static void MoveToMarket();
  static void Vibrate();  // once: here the window asks for attention
  static void SendCSMail(int uid);
  static void SendDeleteAccountMail(int uid);
  static std::string EscapeURL(const std::string& text);

  static void CheckMail();
  // Shows by how much the combat power changed since `prior`, which becomes the current one.
  static void CheckAttr(BigInteger& prior);
  static void GetVipList();

  // The game's day clock; the main screen calls it every now and then: a new day, a new week, and
  // what the hero earned while nobody played.
  static void CheckDaily(bool forceChange);

  // Into the side modes: each takes what the entry costs, and saves. A mode that can't start costs
  // nothing.
  static void PlayDungeonAuto(int type, int lv);
  static void PlayChallenge(int type);
  static void StartChallenge(int type);
  static void PlayPvp(std::shared_ptr<RemoteHeroData> rHeroData);
  static void StartPvp(std::shared_ptr<RemoteHeroData> rHeroData);

  // Spend a season's spirits on the levels that the player has switched to automatic. The caller
  // saves.
  static void CheckAutoForestUpgrade();
  static void CheckAutoFrozenUpgrade();
  static void CheckAutoSpringUpgrade();

  // Rankings close for a while around the change of their day or week.
  static bool CanPlayDailyRankingContents();
  static bool CanPlayWeeklyRankingContents(int dayOfWeek = 1);  // Sunday is 0

 private:
  bool useSafeMode = true;
  bool showEffect = true;

  void StartDay(bool forceChange);
  void CheckComebackUser();
  void CheckWeeks();
  void CheckWeekly();
  void CheckWeeklyThursDay();
  void CheckWeeklySaturDay();
  void CheckRestReward();
};
