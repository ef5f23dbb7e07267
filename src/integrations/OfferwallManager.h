#pragma once

#include <functional>

#include "foundation/core/GameObjectSingleton.h"

// Offers of other companies that pay jewels. None is connected: asking for it succeeds and shows
// nothing.
class OfferwallManager : public GameObjectSingleton<OfferwallManager> {
 public:
  void ShowOfferwall(std::function<void(bool)> finishCallback) {
    if (finishCallback) finishCallback(true);
  }
  // What each of its buttons does.
  static void Open();
};
