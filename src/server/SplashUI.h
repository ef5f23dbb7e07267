#pragma once

#include <memory>
#include <string>

#include "engine/engine.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine
class Run;
struct AuthLoginInfo;
struct UidInfo;

// The start screen: brings texts and tables up to date, logs the player in and loads the save game.
class SplashUI : public Component {
 public:
  // Logs in as a guest and enters the recommended server without a question; for driven games.
  static inline bool byItself = false;

  void Awake() override;
  void Start() override;
  void Tick() override;
  void OnDestroy() override;

  void OnClickGuestLogin();

  Ref<GameObject> loginObj, guestLoginButtonObj;
  Ref<Slider> progresSlider;
  Ref<Text> statusText;

 private:
  using Players = std::vector<std::shared_ptr<UidInfo>>;

  Routine Begin();
  void CheckVersion();
  void CheckAndLoadLanguageData();
  void LoadLanguageData();
  void CheckAndLoadSpecData();
  void LoadSpecData();
  void Login();
  void ChooseLogin();
  void LogIn(const std::string& id, const std::string& platform);
  void EnterBestServer(const AuthLoginInfo& info);
  void GetLobbyInfo();
  void MoveToMain();
  static void TryAgain();

  int getVersionTryCount = 0;
  bool readyToLogin = false;
};
