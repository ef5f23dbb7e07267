#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/core/GameObjectSingleton.h"

// Sends messages to the device while the game is closed. Each call is answered exactly once.
class PushService {
 public:
  virtual ~PushService() = default;
  virtual void Start(std::function<void(const std::string& token)> onStarted) = 0;  // empty: failed
  virtual void Subscribe(const std::string& topic, bool on) = 0;
};

// There is nobody to send anything: it starts, and stays silent.
std::unique_ptr<PushService> MakeSilentPush();

// Brings up push messages, and tells the analytics who plays.
class FirebaseManager : public GameObjectSingleton<FirebaseManager> {
 public:
  std::unique_ptr<PushService> service = MakeSilentPush();

  void Start() override;
  void SubscribeNews(bool on) { service->Subscribe("ALL_TOPIC", on); }
  const std::string& FCMToken() const { return fcmToken; }

 private:
  Routine StartUp();
  std::string fcmToken = "unkown";
};
