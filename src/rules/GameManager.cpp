#include "rules/GameManager.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstring>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "engine/app/App.h"
#include "engine/app/Device.h"
#include "engine/app/Version.h"
#include "engine/engine.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "network/records/MailRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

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

// The question stays: without the update there is nothing else to do here.
void AskForUpdate() {
  auto* message =
      MessagePop::Interrupt(LanguageManager::GetNeedUpdateText(), LanguageManager::GetConfirmText(),
                            GameManager::MoveToMarket);
  if (message) message->SetOnCompleteHide(AskForUpdate);
}

}  // namespace

void GameManager::Start() {
  if (auto* network = NetworkManager::Instance()) network->UpdateServerTime();
  UpdateSafeMode();
  SetShowEffect(Preference::LoadPreference(Pref::SHOW_FX, true));
  ShowDamage = Preference::LoadPreference(Pref::SHOW_DAMAGE, true);
}

void GameManager::UpdateSafeMode() {
  const float delay = Preference::LoadPreference(Pref::SAFE_MODE_T, 60.0f);
  useSafeMode = delay > 0 && Preference::LoadPreference(Pref::USE_SAFE_MODE, true);
}

void GameManager::SetShowEffect(bool show) {
  showEffect = show;
  EffectOnOffDelegate(show);
}

bool GameManager::HandleVersionData(const VersionInfo& info) {
  switch (info.status) {
    case 1:
      AskForUpdate();
      return false;
    case 3:
      return Stop(LanguageManager::GetServerCheckText());
    case 5: {
      std::string msg = LanguageManager::GetAccountLockedText();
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
  MessagePop::Interrupt(msg, LanguageManager::GetConfirmText(), Quit);
}

void GameManager::HandleAssetBundleError() { ShowQuit(LanguageManager::GetTryAgainText()); }

void GameManager::HandleInternetNotReachable() {
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) ShowMoveToMain();
}

void GameManager::ShowMoveToMain() {
  // Before the first download only the built-in texts are there.
  const std::string& known = LanguageManager::GetText(LanguageID::MSG_CHECK_NETWORK);
  MessagePop* message =
      LanguageManager::Instance()
          ? MessagePop::Interrupt(known.empty() ? LanguageManager::GetTryAgainText() : known,
                                  nullptr, {}, true)
          : nullptr;
  if (message) {
    message->onCompleteHide = [] { GameSceneManager::RestartAtLogo(); };
  } else {
    GameSceneManager::RestartAtLogo();
  }
}

std::string GameManager::VersionLine() {
  const auto* data = DataManager::Instance();
  return std::string("APP VER. ") + kAppVersion + " REAL / SPEC VER. " +
         std::to_string(SpecDataManager::Instance()->SpecVersion) + " UID " +
         std::to_string(data && data->IsDataLoaded() ? data->user->uid : 0);
}

std::string GameManager::EscapeURL(const std::string& text) {
  std::string escaped;
  for (const unsigned char letter : text) {
    if (std::isalnum(letter) || std::strchr("-_.~", letter)) {
      escaped += static_cast<char>(letter);
    } else {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", letter);
      escaped += code;
    }
  }
  return escaped;
}

void GameManager::OpenPage(const std::string& page) {
  const bool isAddress = page.find(':') != page.npos;
  const std::string url =
      isAddress ? page
                : NetworkManager::host + "/" + page + (page.find('?') == page.npos ? "?" : "&") +
                      "lang=" + std::string(EnumName(LanguageManager::CurrentLanguage()));
  // Servers name some of them, and no server opens a file or a program here.
  const bool isKnown =
      url.starts_with("http://") || url.starts_with("https://") || url.starts_with("mailto:");
  if (!isKnown)
    LogError("doesn't open " + url);
  else if (App::Simulated())
    LogInfo("opens " + url);
  else if (SDL_OpenURL(url.c_str()) != 0)
    ToastPop::ShowPop(url, Duration::LONG);  // to be typed elsewhere
}

void GameManager::MoveToMarket() { OpenPage(StringConst::MARKET_URL); }

void GameManager::Vibrate() {
  if (App::Simulated()) return;
  if (auto* window = SDL_GL_GetCurrentWindow()) SDL_FlashWindow(window, SDL_FLASH_BRIEFLY);
}

void GameManager::SendCSMail(int uid) {
  const std::string body =
      "Please fill in the content here.\n\n\n\n________UID : " + std::to_string(uid) +
      "\n\nVER : " + kAppVersion + "\n\nDevice Model : " + DeviceModel() +
      "\n\nDevice OS : " + DeviceSystem() + "\n\n________";
  OpenPage("mailto:" + std::string(StringConst::CS_MAIL_ADDRESS) + "?subject=" +
           EscapeURL("[" + std::to_string(uid) + "] Gravenmire") + "&body=" + EscapeURL(body));
}

void GameManager::SendDeleteAccountMail(int uid) {
  OpenPage(std::string(StringConst::DELETE_ACCOUNT_URL) + "?uid=" + std::to_string(uid));
}

void GameManager::CheckAttr(BigInteger& prior) {
  const BigInteger current = StatCalculator::GetAttr();
  if (current != prior && prior != 0) ToastAttrPop::ShowPop(prior, current);
  prior = current;
}

void GameManager::GetVipList() {
  NetworkManager::Instance()->GetVipList(
      [](NetworkState, std::shared_ptr<DataResponse<VipListResponseData>> reply) {
        if (auto* data = DataManager::Instance())
          data->SetVipList(reply && reply->data ? reply->data->vips
                                                : DataManager::Records<VipServerData>());
      });
}

bool GameManager::CanPlayDailyRankingContents() {
  const DateTime now = NetworkManager::UtcNow();
  const int minute = now.Hour() * 60 + now.Minute();
  return minute >= 15 && minute < 23 * 60 + 45;
}

bool GameManager::CanPlayWeeklyRankingContents(int dayOfWeek) {
  const DateTime now = NetworkManager::UtcNow();
  const int minute = now.Hour() * 60 + now.Minute();
  const int dayBefore = (dayOfWeek + 6) % 7;
  return !(now.DayOfWeek() == dayBefore && minute >= 23 * 60 + 30) &&
         !(now.DayOfWeek() == dayOfWeek && minute < 30);
}
