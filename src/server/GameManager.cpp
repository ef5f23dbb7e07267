/*
 * Applies the saved settings, decides after a version check whether the game may go on, and works
 * out when the rankings are open. Maintenance or a ban brings up a dialog that quits, and a timer
 * that restarts the game if it is still running. A connection lost before the data is loaded leads
 * back to the logo. The ranking checks go by NetworkManager's UTC time.
 */
#include "server/GameManager.h"

#include "data/spec/LanguageManager.h"
#include "data/store/DataManager.h"
#include "dialogs/progression/LoadingPop.h"
#include "dialogs/progression/MessagePop.h"
#include "engine/app/App.h"
#include "engine/engine.h"
#include "foundation/core/NotBuilt.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "server/GameSceneManager.h"
#include "server/NetworkManager.h"
#include "server/records/LoginRecords.h"

namespace {

constexpr float kCheckAgainSeconds = 15;

void Quit() { App::Quit(); }

// Whoever is sent away is looked after again in a while, pressed button or not.
bool Stop(const std::string& msg) {
  LoadingPop::HidePop();
  GameManager::ShowQuit(msg);
  Run::AfterRealtime(kCheckAgainSeconds, [] { GameSceneManager::Restart(); });
  return false;
}

}  // namespace

void GameManager::Start() {
  if (auto* network = NetworkManager::Instance()) network->UpdateServerTime();
  UpdateSafeMode();
  // Goes through the setter, so that listeners of EffectOnOffDelegate hear the saved value too.
  SetShowEffect(Preference::LoadPreference(Pref::SHOW_FX, true));
  ShowDamage = Preference::LoadPreference(Pref::SHOW_DAMAGE, true);
}

void GameManager::UpdateSafeMode() {
  const float delay = Preference::LoadPreference(Pref::SAFE_MODE_T, 60.0f);
  // A delay of 0 or less switches safe mode off, whatever the other preference says. With nothing
  // saved, 60 and true leave it on.
  useSafeMode = delay > 0 && Preference::LoadPreference(Pref::USE_SAFE_MODE, true);
}

void GameManager::SetShowEffect(bool show) {
  showEffect = show;
  EffectOnOffDelegate(show);
}

// Any status other than 1, 3, 5 and 6 lets the game go on. Status 1 doesn't pass through Stop, so
// no restart is timed for it.
bool GameManager::HandleVersionData(const VersionInfo& info) {
  switch (info.status) {
    case 1:
      MessagePop::ShowPop(
          LanguageManager::GetNeedUpdateText(), LanguageManager::GetConfirmText(),
          [] { NotBuilt("opens the store page"); }, nullptr, {}, false);
      return false;
    case 3:
      return Stop(LanguageManager::GetServerCheckText());
    case 5: {
      std::string msg = LanguageManager::GetAccountLockedText();
      // With 0 or less there is no time left to tell, and the line is left out.
      if (info.isBannedExpired > 0) {
        msg += "\n" + LanguageManager::GetLeftTimeString(info.isBannedExpired);
      }
      return Stop(msg + "\n(" + info.isBannedMsg + ")");
    }
    case 6:
      return Stop(LanguageManager::GetNeedDownloadFromStoreText());
    default:
      return true;
  }
}

void GameManager::ShowQuit(const std::string& msg) {
  MessagePop::ShowPop(msg, LanguageManager::GetConfirmText(), Quit, nullptr, {}, false);
}

void GameManager::HandleInternetNotReachable() {
  const auto* data = DataManager::Instance();
  // Once the data is loaded, play goes on without a connection; before that there is nothing to
  // play with.
  if (!data || !data->IsDataLoaded()) ShowMoveToMain();
}

// In spite of its name, this leads back to the logo. The message takes its text from
// LanguageManager, so without one, or when no pop comes back, the restart happens at once instead
// of after the message has hidden.
void GameManager::ShowMoveToMain() {
  MessagePop* message =
      LanguageManager::Instance()
          ? MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_CHECK_NETWORK), nullptr,
                                {})
          : nullptr;
  if (message) {
    message->onCompleteHide = [] { GameSceneManager::RestartAtLogo(); };
  } else {
    GameSceneManager::RestartAtLogo();
  }
}

void GameManager::CheckAutoForestUpgrade() { NotBuilt("buys the forest's automatic levels"); }
void GameManager::CheckAutoFrozenUpgrade() { NotBuilt("buys the valley's automatic levels"); }
void GameManager::CheckAutoSpringUpgrade() { NotBuilt("buys the spring's automatic levels"); }

void GameManager::RefreshUI() { NotBuilt("refreshes the main screen"); }

bool GameManager::CanPlayDailyRankingContents() {
  const DateTime now = NetworkManager::UtcNow();
  const int minute = now.Hour() * 60 + now.Minute();
  // Open from 00:15 until just before 23:45: 23:44 is minute 1424 and passes, 23:45 is 1425 and
  // doesn't.
  return minute >= 15 && minute < 23 * 60 + 45;
}

bool GameManager::CanPlayWeeklyRankingContents(int dayOfWeek) {
  const DateTime now = NetworkManager::UtcNow();
  const int minute = now.Hour() * 60 + now.Minute();
  // Adding 6 rather than taking 1 away keeps the result from going negative: Sunday, 0, gives 6,
  // Saturday.
  const int dayBefore = (dayOfWeek + 6) % 7;
  // For Monday, 1, the ranking is closed from Sunday 23:30, minute 1410, until Monday 00:30.
  return !(now.DayOfWeek() == dayBefore && minute >= 23 * 60 + 30) &&
         !(now.DayOfWeek() == dayOfWeek && minute < 30);
}
