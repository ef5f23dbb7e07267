#pragma once

#include <cstdint>

#include "foundation/core/GameObjectSingleton.h"

// Reports what happens in the game to the analytics services.
class AppEventManager : public GameObjectSingleton<AppEventManager> {
 public:
  void LogReturnJourneyQuest(int questID, int64_t playTime, int sleepDay);
};
