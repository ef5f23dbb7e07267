#include "integrations/SingularManager.h"

#include "foundation/core/NotBuilt.h"

void SingularManager::SessionEvent() {
  NotBuilt("tells the attribution service of an active player");
}

void SingularManager::ReportLevelUp(int) { NotBuilt("tells the attribution service of a level"); }
