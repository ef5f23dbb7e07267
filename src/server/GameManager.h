#pragma once

#include <cstdint>
#include <string>

#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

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
  static void RefreshUI();

  // Spend a season's spirits on the levels that the player has switched to automatic.
  static void CheckAutoForestUpgrade();
  static void CheckAutoFrozenUpgrade();
  static void CheckAutoSpringUpgrade();

  // Rankings close for a while around the change of their day or week.
  static bool CanPlayDailyRankingContents();
  static bool CanPlayWeeklyRankingContents(int dayOfWeek = 1);  // Sunday is 0

 private:
  bool useSafeMode = true;
  bool showEffect = true;
};
