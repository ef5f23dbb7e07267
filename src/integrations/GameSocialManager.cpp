/*
 * Signs the player in through a LoginService and makes sure that the caller hears back no more
 * than once. For the game service a timer runs against the login, and whichever answers first
 * wins; the social network's login has no such timer.
 */
#include "integrations/GameSocialManager.h"

#include "engine/storage/Hash.h"
#include "foundation/scheduling/Run.h"
#include "network/Device.h"
#include "rules/GameManager.h"

namespace {

class DeviceLogin : public LoginService {
 public:
  explicit DeviceLogin(std::string service) : service_(std::move(service)) {}
  void LogIn(Answer onComplete) override {
    // The secret itself stays here.
    onComplete(service_ + "-" + Sha256(service_ + DeviceId()).substr(0, 20), "");
  }

 private:
  std::string service_;
};

// Hands on the first answer only.
template <class... Args>
std::function<void(Args...)> Once(std::function<void(Args...)> callback) {
  // Shared by all copies of the returned function: the timer and the login hold separate copies
  // but must empty the same slot.
  auto waiting = std::make_shared<std::function<void(Args...)>>(std::move(callback));
  return [waiting](Args... args) {
    // The slot is emptied before the call, so an answer that arrives during the callback finds
    // nothing left to call.
    if (auto answer = std::exchange(*waiting, {})) answer(args...);
  };
}

}  // namespace

std::unique_ptr<LoginService> MakeDeviceLogin(const std::string& service) {
  return std::make_unique<DeviceLogin>(service);
}

void GameSocialManager::LoginToSocial(Answer onComplete) {
  const auto answer = Once(std::move(onComplete));
  Run::AfterRealtime(TIME_OUT_SEC, [answer] { answer("", "", ""); });
  service->LogIn([answer](const std::string& id, const std::string& name) {
    answer(id, name, id.empty() ? "" : "google");
  });
}

void GameSocialManager::ShwoReview() { GameManager::MoveToMarket(); }

void FacebookManager::RequestLogin(std::function<void(const std::string&)> onLoginCompleted) {
  service->LogIn([answer = Once(std::move(onLoginCompleted))](const std::string& id,
                                                              const std::string&) { answer(id); });
}
