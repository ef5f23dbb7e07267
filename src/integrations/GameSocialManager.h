#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/core/GameObjectSingleton.h"

// Who the player is to a service outside of the game. Every call is answered exactly once; an empty
// id is a refusal.
class LoginService {
 public:
  using Answer = std::function<void(const std::string& id, const std::string& name)>;

  virtual ~LoginService() = default;
  virtual void Activate() {}  // the game was started, or is looked at again
  virtual void LogIn(Answer onComplete) = 0;
  virtual void LogOut() {}
};

// Knows the player by the device alone: the stand-in where no such service is at hand.
std::unique_ptr<LoginService> MakeDeviceLogin(const std::string& service);

// Signing in through the platform's game service, and its question for a review.
class GameSocialManager : public GameObjectSingleton<GameSocialManager> {
 public:
  // id, name, platform; all empty after a failure or after 15 seconds without an answer.
  using Answer = std::function<void(const std::string& id, const std::string& name,
                                    const std::string& platform)>;
  static constexpr float TIME_OUT_SEC = 15;

  std::unique_ptr<LoginService> service = MakeDeviceLogin("google");

  void LoginToSocial(Answer onComplete);
  void LogOut() { service->LogOut(); }
  static void ShwoReview();  // the store's page stands in for its dialog

  void Start() override { service->Activate(); }
};

// Signing in through a social network.
class FacebookManager : public GameObjectSingleton<FacebookManager> {
 public:
  std::unique_ptr<LoginService> service = MakeDeviceLogin("facebook");

  void RequestLogin(std::function<void(const std::string& id)> onLoginCompleted);
  void LogOut() { service->LogOut(); }
  bool IsLogined() const { return true; }

  void Start() override { service->Activate(); }
  void OnPause(bool paused) override {
    if (!paused) service->Activate();
  }
};
