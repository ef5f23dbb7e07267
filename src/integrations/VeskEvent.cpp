#include "integrations/VeskEvent.h"

#include "integrations/AppEventManager.h"

void VeskEvent::ReportProgress(int step) {
  if (auto* events = AppEventManager::Instance())
    events->LogMilestone("boot_" + std::to_string(step));
}
