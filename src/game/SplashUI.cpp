/*
 * Leads from the title screen to the main scene through a chain of requests, where each reply
 * starts the next step. Version, texts, tables and config come first, because the login screen
 * needs them; an account, a server and the save game follow, then the opening or the main scene.
 * ShowLogin runs beside the chain and sets readyToLogin, for which MoveToMain waits. Most failures
 * go to TryAgain, which starts over at the logo and doesn't resume the chain. With byItself set,
 * the pause, the login choice and the opening are left out.
 */
#include "game/SplashUI.h"

#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "dialogs/account/ExitPop.h"
#include "dialogs/account/PatchNotePop.h"
#include "dialogs/account/SelectServerPop.h"
#include "dialogs/account/TermsOfServicePop.h"
#include "engine/app/App.h"
#include "engine/app/Version.h"
#include "engine/input/Input.h"
#include "engine/json/Json.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "foundation/ui/UEPopup.h"
#include "hud/company/IntroDirectionHeroes.h"
#include "integrations/GameSocialManager.h"
#include "integrations/ManagerIDFA.h"
#include "integrations/SingularManager.h"
#include "integrations/VeskEvent.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "network/records/LoginRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/PromotionManager.h"
#include "rules/store/DataManager.h"

namespace {

// The first request counts as a try, so there are at most two repeats.
constexpr int kVersionTries = 3;
constexpr double kPatience = 20;  // seconds with a server that doesn't answer
constexpr float kShowLoginAfter = 2, kShowSkipAfter = 2;
constexpr float kIntroSeconds = 11;
constexpr int kCopyUsed = 9401, kDamaged = 9402, kCantStore = 9611, kFull = 9614;  // texts

std::string CurrentLanguageName() {
  return std::string(EnumName(LanguageManager::CurrentLanguage()));
}

// Serves the stored copy and the download alike. The texts in use are replaced only when the new
// ones parse and hold at least one row; on false the caller downloads them or gives up.
bool InstallTexts(const std::string& text) {
  std::vector<LanguageMetaData> rows;
  if (const JsonError error = FromJson(text, rows); error || rows.empty()) {
    LogError("the texts can't be read: " + error.Text());
    return false;
  }
  SpecDataManager::Instance()->SetServerLanguageData(std::move(rows));
  return true;
}

// All or nothing: the tables are read into a local object and handed over only when none is empty.
// The check walks the field list of the type, so a table added there is checked without a change
// here.
bool InstallTables(const std::string& text) {
  ServerSpecData tables;
  if (const JsonError error = FromJson(text, tables)) {
    LogError("the tables can't be read: " + error.Text());
    return false;
  }
  // What the tables don't know goes from the save game.
  for (const Field& table : ServerSpecData::Fields().fields)
    if (table.type->count(reinterpret_cast<char*>(&tables) + table.offset) == 0) {
      LogError("the table %s is empty", std::string(table.name).c_str());
      return false;
    }
  SpecDataManager::Instance()->SetServerSpecData(std::move(tables));
  return true;
}

// A reply that holds parts of a save game but no player is a damaged one, not a new player's.
bool IsWhole(const LobbyInfo& info) {
  const UserServerData* save = info.UserData.get();
  if (!save) return false;
  // A new player's reply has no user, time, heroes or equipment and passes. One with heroes but no
  // user fails, and GetLobbyInfo then refuses it before it reaches the data.
  return save->user || (!save->time && !save->hero && save->equipments.IsNull());
}

}  // namespace

void SplashUI::Awake() {
  App::SetFrameRate(Preference::LoadPreference(Pref::FPS, 30));
  VeskEvent::Initialize("gravenmire", "");
}

void SplashUI::Start() {
  LanguageManager::SetText(statusText.get(), LanguageManager::GetLoadingDataText());
  versionText->text = kAppVersion;
  if (auto* bundles = AssetBundleManager::Instance()) {
    // Registered under this object, so that HideProgress can take both listeners away again.
    bundles->DownloadProgressDeletage.Add(this, [this](float value) {
      progresSlider->object->SetActive(true);
      progresSlider->value = value;
    });
    bundles->DownloadCompleteDeletage.Add(this, [this] { progresSlider->value = 1; });
  }
  logoTweenAlpha->Restore();
  // The music starts once the sound manager is ready. Without a manager the wait ends at once and
  // nothing is played.
  Run::Wait([] { return !SoundManager::Instance() || SoundManager::Instance()->IsReady(); },
            Guard(this, [] {
              if (auto* sound = SoundManager::Instance()) sound->PlayBGM(SoundBGM::bgm_title);
            }));
  VeskEvent::ReportProgress(0);
  // Set before the first request, as CheckVersion measures its patience from here.
  started = Clock::unscaledTime;
  CheckVersion();
  StartRoutine(ShowLogin());
}

Routine SplashUI::ShowLogin() {
  // The chain of requests goes on during this pause, so a quick login can be done before it ends.
  if (!byItself) co_await WaitSeconds(kShowLoginAfter);
  readyToLogin = true;
  // Asked again at each start until there has been an answer, since only that is saved.
  if (!Preference::LoadPreference(Pref::SPLASH_IDFA_CHECK, false))
    ManagerIDFA::ShowIDFA([](bool answered) {
      if (answered) Preference::SavePreference(Pref::SPLASH_IDFA_CHECK, true);
    });
  loginObj->SetActive(true);
  logoTweenAlpha->Begin();
}

void SplashUI::Tick() {
  // Looks for open dialogs first, so that with one open the key isn't taken here.
  if (!UEPopup::HasPopup() && Input::TakeBack()) ExitPop::ShowPopup();
}

void SplashUI::OnDestroy() { HideProgress(); }

// For good: what is downloaded later has no place here.
void SplashUI::HideProgress() {
  if (auto* bundles = AssetBundleManager::Instance()) {
    bundles->DownloadProgressDeletage.RemoveAll(this);
    bundles->DownloadCompleteDeletage.RemoveAll(this);
  }
  // OnDestroy comes through here too, when the slider may already be gone.
  if (progresSlider) progresSlider->object->SetActive(false);
}

// Everything begins anew once the player has read it.
void SplashUI::TryAgain(const std::string& reason) {
  // The loading display goes first, so that it doesn't stay up with the message.
  LoadingPop::HidePop();
  auto* message = MessagePop::ShowPop(reason, LanguageManager::GetConfirmText(), {});
  if (message)
    message->SetOnCompleteHide([] { GameSceneManager::RestartAtLogo(); });
  else
    GameSceneManager::RestartAtLogo();
}

// Content

void SplashUI::CheckVersion() {
  // Counts up before the request, for the callback to compare. A failed reply is followed by
  // another try after 1 s, but not after the third, nor once 20 s have passed since Start: if the
  // first request fails only after 21 s, there is no second.
  ++getVersionTryCount;
  LoadingPop::HidePop();
  NetworkManager::Instance()->CheckVersion(
      Guard(this, [this](NetworkState, std::shared_ptr<VersionInfo> info) {
        if (!info) {
          if (getVersionTryCount < kVersionTries && Clock::unscaledTime - started < kPatience)
            Run::After(1, Guard(this, [this] { CheckVersion(); }));
          else
            TryAgain();
          return;
        }
        // On false the chain stops here, and nothing further is loaded.
        if (!GameManager::HandleVersionData(*info)) return;
        auto* spec = SpecDataManager::Instance();
        // Both versions must be in place before the next step, which compares them with those of
        // the stored copies.
        spec->SpecVersion = info->spec_version;
        spec->LangaugeVersion = info->language_version;
        CheckAndLoadLanguageData();
      }));
}

void SplashUI::CheckAndLoadLanguageData() {
  // Installing comes last in the condition, so the stored texts are parsed only when version and
  // language both match. After a change of language the name differs, and the texts are downloaded
  // even if the version is the same.
  const bool held = Preference::LoadPreference(Pref::LAN_VERSION, 0) ==
                        SpecDataManager::Instance()->LangaugeVersion &&
                    Preference::LoadPreference(Pref::LAN_SAVE, "") == CurrentLanguageName() &&
                    InstallTexts(Preference::LoadPreference(Pref::LAN_DATA, ""));
  if (held)
    CheckAndLoadSpecData();
  else
    LoadLanguageData();
}

void SplashUI::LoadLanguageData() {
  const int version = SpecDataManager::Instance()->LangaugeVersion;
  NetworkManager::Instance()->GetLanguageData(
      version, Guard(this, [this, version](NetworkState state, const std::string& text) {
        // Checked before anything is saved, so a reply that can't be read doesn't replace the
        // stored copy.
        if (state != NetworkState::NORMAL || !InstallTexts(text)) return TryAgain();
        // The version last: a stop in between only downloads again.
        Preference::SavePreference(Pref::LAN_VERSION, 0);
        Preference::SavePreference(Pref::LAN_DATA, text);
        Preference::SavePreference(Pref::LAN_SAVE, CurrentLanguageName());
        Preference::SavePreference(Pref::LAN_VERSION, version);
        CheckAndLoadSpecData();
      }));
}

void SplashUI::CheckAndLoadSpecData() {
  const std::string held = Preference::LoadPreference(Pref::SPEC_DATA, "");
  const int version = Preference::LoadPreference(Pref::SPEC_VERSION, 0);
  // The stored tables are parsed only if their version is the one the server named. If they turn
  // out unreadable or incomplete, they are downloaded like outdated ones.
  if (version == SpecDataManager::Instance()->SpecVersion && !held.empty() && InstallTables(held))
    Login();
  else
    LoadSpecData();
}

void SplashUI::LoadSpecData() {
  const int version = SpecDataManager::Instance()->SpecVersion;
  NetworkManager::Instance()->GetSpecData(
      version, Guard(this, [this, version](NetworkState state, const std::string& text) {
        if (state != NetworkState::NORMAL || !InstallTables(text)) return TryAgain();
        // Same order as for the texts: with version 0 saved first, a stop before the last line
        // leaves a version that doesn't match, and the next start downloads the tables again
        // instead of using half-written ones.
        Preference::SavePreference(Pref::SPEC_VERSION, 0);
        Preference::SavePreference(Pref::SPEC_DATA, text);
        Preference::SavePreference(Pref::SPEC_VERSION, version);
        Login();
      }));
}

// Login

void SplashUI::Login() {
  // Taking the value out makes the notice appear once. Closing it calls Login again, which then
  // finds nothing and goes on; if the message can't be made, login goes on right away.
  if (const auto time = std::exchange(copyUsed, std::nullopt); time && !byItself) {
    const auto made = LocalTime(DateTime::FromUnixSeconds(*time));
    auto* message =
        MessagePop::ShowPop(StringUtil::Format(LanguageManager::GetText(kCopyUsed), made),
                            LanguageManager::GetConfirmText(), {});
    if (message) return message->SetOnCompleteHide(Guard(this, [this] { Login(); }));
  }
  // Nothing waits for this dialog; the config is requested while it is open.
  if (!byItself) PatchNotePop::ShowWhenNew();
  NetworkManager::Instance()->GetConfig(
      Guard(this, [this](NetworkState, std::shared_ptr<ServerConfig> config) {
        // The config is held until the bundles are ready, and even a missing one is judged only
        // then.
        Run::Wait([] { return AssetBundleManager::Instance()->ReadyToStart(); },
                  Guard(this, [this, config] {
                    const auto* bundles = AssetBundleManager::Instance();
                    // The two cases with a text of their own come before the general one, which
                    // also holds when figures are lacking and would hide them.
                    if (bundles->LacksFigures() && bundles->CantStore())
                      return TryAgain(LanguageManager::GetText(kCantStore));
                    if (bundles->LacksFigures() && bundles->IsOtherVersion())
                      return TryAgain(LanguageManager::GetOtherVersionText());
                    if (!config || bundles->LacksFigures()) return TryAgain();
                    LoadingPop::HidePop();
                    statusText->object->SetActive(false);
                    HideProgress();
                    // Must come before ChooseLogin, which reads from the config which buttons to
                    // show.
                    Data().SetConfig(config->config);
                    ChooseLogin();
                  }));
      }));
}

void SplashUI::ChooseLogin() {
  // Nobody is there to choose, so the buttons are left as they are.
  if (byItself) return GuestLogin();
  const bool facebook = Data().GetIntGameConfig(ConfigType::facebook_login, 0) == 1;
  // The template was there before any texts were.
  LanguageManager::SetText(guestText.get(), LanguageManager::GetGuestLoginText());
  LanguageManager::SetText(googleText.get(), LanguageID::COMMON_GOOGLE_LOGIN);
  LanguageManager::SetText(facebookText.get(), LanguageID::COMMON_FACEBOOK_LOGIN);
  LanguageManager::SetText(introText.get(), LanguageID::COMMON_INTRO_REPLAY);
  LanguageManager::SetText(skipText.get(), LanguageID::COMMON_SKIP);
  LanguageManager::SetText(privacyText.get(), LanguageID::COMMON_TERMS_OF_SERVICE);
  const std::string facebookId = Preference::LoadPreference(Pref::FB_ID, "");
  showIntroButtonObj->SetActive(true);
  guestLoginButtonObj->SetActive(Data().GetIntGameConfig(ConfigType::guest_login_on, 0) == 1);
  facebookLoginButtonObj->SetActive(facebook);
  googleLoginButtonObj->SetActive(true);
  // Signs in again without a tap when an account was kept. The social id only tells that there was
  // one, and the platform is asked anew, whereas the Facebook id is sent as it is. The buttons are
  // already shown by then, so the player can still choose if the platform gives no id.
  if (!Preference::LoadPreference(Pref::SOCIAL_ID, "").empty())
    SoicalLogin();
  else if (facebook && !facebookId.empty())
    SendLogin(facebookId, "facebook");
}

void SplashUI::OnClickGuestLogin() {
  SoundManager::Instance()->PlayButtonClick();
  GuestLogin();
}
void SplashUI::OnClickSocialLogin() {
  SoundManager::Instance()->PlayButtonClick();
  SoicalLogin();
}
void SplashUI::OnClickFacebookLogin() {
  SoundManager::Instance()->PlayButtonClick();
  FacebookLogin();
}
void SplashUI::OnClickPlayCinematic() {
  SoundManager::Instance()->PlayButtonClick();
  ShowIntro();
}
void SplashUI::OnClickPrivacyPolicy() { GameManager::OpenPage(StringConst::TERMS_OF_SERVICE_URL); }

void SplashUI::GuestLogin() { SendLogin("guest", "guest"); }

void SplashUI::SoicalLogin() {
  LoadingPop::ShowPop();
  GameSocialManager::Instance()->LoginToSocial(
      Guard(this, [this](const std::string& id, const std::string&, const std::string& platform) {
        LoadingPop::HidePop();
        // An empty id means that the sign-in failed or was given up. A toast is enough, as the
        // login buttons are still there for another try.
        if (id.empty())
          ToastPop::ShowPop(LanguageID::MSG_FAIL_TO_LOGIN);
        else
          SendLogin(id, platform);
      }));
}

void SplashUI::FacebookLogin() {
  LoadingPop::ShowPop();
  FacebookManager::Instance()->RequestLogin(Guard(this, [this](const std::string& id) {
    LoadingPop::HidePop();
    if (id.empty())
      ToastPop::ShowPop(LanguageID::MSG_CANT_LOGIN_FACEBOOK);
    else
      SendLogin(id, "facebook");
  }));
}

void SplashUI::SendLogin(const std::string& id, const std::string& platform) {
  LoadingPop::ShowPop();
  NetworkManager::Instance()->AuthLogin(
      id, platform,
      Guard(this, [this, id, platform](NetworkState, std::shared_ptr<AuthLoginInfo> info) {
        LoadingPop::HidePop();
        // The order of the checks matters: without a reply there is nothing to read, and a locked
        // or full answer must stop before the platform is set and a server is chosen.
        if (!info) return TryAgain();
        if (info->isBanned == 1) return ShowBanned(info->uid);
        if (info->isFull == 1) return TryAgain(LanguageManager::GetText(kFull));
        DataManager::UserPlatform = platform;
        if (byItself) return EnterBestServer(*info);
        // Consent known to the server or stored on this device is enough; the terms are shown only
        // when both are missing.
        if (info->isTermsAgree || Preference::LoadPreference(Pref::TERMS_ALLOW2, false))
          return SelectServer(*info, id, platform);
        // The callback holds on to the reply, which is needed again once the player has answered.
        TermsOfServicePop::ShowPop(Guard(this, [this, info, id, platform](bool) {
          Preference::SavePreference(Pref::TERMS_ALLOW2, true);
          SelectServer(*info, id, platform);
        }));
      }));
}

void SplashUI::SelectServer(const AuthLoginInfo& info, const std::string& id,
                            const std::string& platform) {
  if (introDirection) introDirection->Show(info.uid_info);
  // Hidden while a server is chosen, and shown again if the player leaves the list without
  // entering one.
  loginObj->SetActive(false);
  SelectServerPop::ShowPop(
      info.uid_info,
      Guard(this,
            [this](int server) {
              if (introDirection) introDirection->Showcase(server);
            }),
      Guard(this, [this, id, platform](bool entered) {
        if (!entered) {
          loginObj->SetActive(true);
          return;
        }
        // The next start opens this very account, and no other.
        Preference::SavePreference(Pref::SOCIAL_ID, platform == "google" ? id : "");
        Preference::SavePreference(Pref::FB_ID, platform == "facebook" ? id : "");
        // A guest keeps GUEST_ID, and both other ids have just been emptied. After a Google login
        // SOCIAL_ID is the only one of the three left filled. All this waits until a server is
        // entered, so backing out of the list changes nothing.
        if (platform != "guest") Preference::SavePreference(Pref::GUEST_ID, "");
        GetLobbyInfo();
      }));
}

void SplashUI::EnterBestServer(const AuthLoginInfo& info) {
  // 0 stands for none found yet. The first player with a server wins: players on 3 and 5 give 3.
  // Without players it is the first row that is both open and recommended, and if there is none
  // either, 0 is sent.
  int server = 0;
  for (const auto& player : info.uid_info)
    if (!server) server = player->server;
  for (const ServerMetaData& row : SpecDataManager::Instance()->Servers())
    if (!server && row.open && row.recommend) server = row.index;
  NetworkManager::Instance()->SelectServer(
      info.uid, server, Guard(this, [this](NetworkState, std::shared_ptr<AuthLoginInfo> chosen) {
        if (chosen)
          GetLobbyInfo();
        else
          TryAgain();
      }));
}

// The chain ends here without a restart: confirming quits the program, and the other button writes
// to support with the player's uid.
void SplashUI::ShowBanned(int uid) {
  MessagePop::ShowPop(
      LanguageManager::GetAccountLockedText(), LanguageManager::GetConfirmText(),
      [] { App::Quit(); }, LanguageManager::GetContactUSText(),
      [uid] { GameManager::SendCSMail(uid); }, false);
}

void SplashUI::GetLobbyInfo() {
  LoadingPop::ShowPop();
  NetworkManager::Instance()->LobbyInfo(
      Guard(this, [this](NetworkState, std::shared_ptr<LobbyInfo> info) {
        LoadingPop::HidePop();
        // Comes before the general check, so that a save known to be damaged gets its own text.
        if (info && info->isDamaged) return TryAgain(LanguageManager::GetText(kDamaged));
        if (!info || !IsWhole(*info)) return TryAgain();
        VeskEvent::ReportProgress(1);
        PromotionManager::Instance()->LoadPromotion();
        GameManager::Instance()->ExistsPost = info->existsPost == 1;
        // From here on FinishIntro can tell by the loaded data that the main scene comes next.
        Data().SetServerData(info);
        // The opening plays by itself once; ShowIntro sets the preference, so later starts go
        // straight on.
        if (byItself || Preference::LoadPreference(Pref::SHOW_INTRO, false))
          MoveToMain();
        else
          ShowIntro();
      }));
}

// The opening

void SplashUI::ShowIntro() {
  // Saved before it plays, so an opening that is broken off isn't forced on the player at the next
  // start.
  Preference::SavePreference(Pref::SHOW_INTRO, true);
  // Ends an earlier run, so that two don't play over each other.
  StopRoutine(introRun);
  introRun = StartRoutine(PlayIntro());
}

Routine SplashUI::PlayIntro() {
  LoadingPop::ShowPop();
  // Tells no answer yet from an empty one: the wait below ends with any reply, and empty bytes
  // mean that the opening runs without its sound. It is shared because the reply may come after
  // this routine has ended.
  auto clip = std::make_shared<std::optional<std::string>>();
  NetworkManager::Instance()->GetAudioClip(NetworkManager::host + "/images/gravenmire/intro.wav",
                                           [clip](const std::string& bytes) { *clip = bytes; });
  const auto answered = [clip] { return clip->has_value(); };
  co_await WaitUntil(answered);
  LoadingPop::HidePop();
  if (auto* sound = SoundManager::Instance(); sound && !(*clip)->empty()) {
    // The title music stops only when there is a sound to take its place.
    sound->PauseBGM();
    Audio::Get().Add({.id = "intro",
                      .category = "INTRO",
                      .volume = Preference::LoadPreference(Pref::BGM_V, 1.0f),
                      .length = kIntroSeconds,
                      .bytes = std::move(**clip)});
    audioData = Audio::Get().Play("intro");
  }
  uiObj->SetActive(false);
  // By then the opening may be over and the login back; uiObj is active in that case, and the skip
  // button stays hidden.
  Run::After(kShowSkipAfter, Guard(this, [this] { skipUIObj->SetActive(!uiObj->ActiveSelf()); }));
  // Without the scene there is nothing to wait for, and the opening ends at once.
  if (introDirection) co_await introDirection->StartRoutine(introDirection->PlayIntro(captionText));
  FinishIntro();
}

void SplashUI::FinishIntro() {
  skipUIObj->SetActive(false);
  captionText->text.clear();
  if (audioData) audioData->Stop(0.5f);
  audioData = nullptr;
  if (auto* sound = SoundManager::Instance()) sound->UnPauseBGM();
  if (introDirection) {
    // Ends what is left of the opening when it is cut short, before the view goes back to the
    // hero.
    introDirection->StopAllRoutines();
    introDirection->LookAtHero();
  }
  // Loaded data means that GetLobbyInfo led here and the player is on the way into the game.
  if (Data().IsDataLoaded())
    MoveToMain();
  else
    uiObj->SetActive(true);  // it was watched again from the login
  // Comes last because PlayIntro calls this function from inside that very routine.
  StopRoutine(introRun);
}

void SplashUI::MoveToMain() {
  // A login with a kept account can finish before ShowLogin's pause of 2 s is over. The condition
  // also holds once this object is gone, so that the wait doesn't run on without end.
  Run::Wait([self = Ref<SplashUI>(this)] { return !self || self->readyToLogin; }, Guard(this, [] {
              SingularManager::LoginEvent();
              GameSceneManager::MoveScene(Scene::Main, true);
            }));
}

UI_CLASS(SplashUI, Component) {
  BIND_FIELDS(loginObj, googleLoginButtonObj, guestLoginButtonObj, facebookLoginButtonObj,
              showIntroButtonObj, uiObj, skipUIObj, progresSlider, statusText, captionText,
              versionText, guestText, googleText, facebookText, introText, skipText, privacyText,
              logoTweenAlpha)
  BIND_HANDLERS(OnClickGuestLogin, OnClickSocialLogin, OnClickFacebookLogin, OnClickPlayCinematic,
                OnClickPrivacyPolicy, OnClickSkip)
}
