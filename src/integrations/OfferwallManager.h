#pragma once

#include <functional>

#include "foundation/core/GameObjectSingleton.h"

// Offers of other companies that pay jewels. Its buttons show only while one is connected.
class OfferwallManager : public GameObjectSingleton<OfferwallManager> {
 public:
  using Finish = std::function<void(bool)>;
  std::function<void(Finish)> provider;  // shows its offers; the trial has none

  static bool IsConnected() { return Instance() && Instance()->provider; }
  void ShowOfferwall(Finish finishCallback) {
    if (provider) return provider(std::move(finishCallback));
    if (finishCallback) finishCallback(true);
  }
  // What each of its buttons does.
  static void Open();
};
