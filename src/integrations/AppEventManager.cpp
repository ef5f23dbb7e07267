#include "integrations/AppEventManager.h"

#include "foundation/core/NotBuilt.h"

void AppEventManager::LogReturnJourneyQuest(int, int64_t, int) {
  NotBuilt("reports a step of the returning player's quests");
}
