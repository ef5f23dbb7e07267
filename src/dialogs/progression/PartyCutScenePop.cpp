#include "dialogs/progression/PartyCutScenePop.h"

#include "foundation/core/NotBuilt.h"

PartyCutScenePop* PartyCutScenePop::ShowPop() {
  NotBuilt("tells how the first companion joined");
  return nullptr;
}
