#include "integrations/VeskEvent.h"

#include "foundation/core/NotBuilt.h"

void VeskEvent::ReportProgress(int) { NotBuilt("reports the player's progress"); }
