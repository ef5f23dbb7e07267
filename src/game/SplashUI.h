#pragma once

#include <memory>
#include <optional>
#include <string>

#include "data/spec/LanguageManager.h"
#include "engine/audio/Audio.h"
#include "engine/engine.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine
class IntroDirectionHeroes;
class STweenAlpha;
struct AuthLoginInfo;

// The start screen: brings texts and tables up to date, logs the player in and loads the save game.
class SplashUI : public Component {
 public:
  // Logs in as a guest and enters the recommended server without a question; for driven games.
  static inline bool byItself = false;
  // The time of the copy that replaced damaged save games; the player is told before the login.
  static inline std::optional<std::int64_t> copyUsed;

  void Awake() override;
  void Start() override;
  void Tick() override;
  void OnDestroy() override;

  void OnClickGuestLogin();
  void OnClickSocialLogin();
  void OnClickFacebookLogin();
  void OnClickPlayCinematic();
  void OnClickPrivacyPolicy();
  void OnClickSkip() { FinishIntro(); }

  Ref<GameObject> loginObj, googleLoginButtonObj, guestLoginButtonObj, facebookLoginButtonObj,
      showIntroButtonObj;
  Ref<GameObject> uiObj, skipUIObj;  // its own widgets, and what stands over the opening
  Ref<Slider> progresSlider;
  Ref<Text> statusText, captionText, versionText;
  Ref<Text> guestText, googleText, facebookText, introText, skipText, privacyText;
  Ref<STweenAlpha> logoTweenAlpha;
  Ref<IntroDirectionHeroes> introDirection;
  AudioObjectPtr audioData;  // what is heard under the opening

 private:
  Routine ShowLogin();
  void HideProgress();
  void CheckVersion();
  void CheckAndLoadLanguageData();
  void LoadLanguageData();
  void CheckAndLoadSpecData();
  void LoadSpecData();
  void Login();
  void ChooseLogin();
  void GuestLogin();
  void SoicalLogin();
  void FacebookLogin();
  void SendLogin(const std::string& id, const std::string& platform);
  void SelectServer(const AuthLoginInfo& info, const std::string& id, const std::string& platform);
  void EnterBestServer(const AuthLoginInfo& info);
  void GetLobbyInfo();
  void ShowIntro();
  Routine PlayIntro();
  void FinishIntro();
  void MoveToMain();
  static void ShowBanned(int uid);
  static void TryAgain(const std::string& reason = LanguageManager::GetTryAgainText());

  RoutineHandle introRun;
  int getVersionTryCount = 0;
  double started = 0;
  bool readyToLogin = false;
};
