/*
 * Opens no dialog: ShowPop calls NotBuilt and returns null to its caller.
 */
#include "dialogs/liveops/LevelPackagePop.h"

#include "foundation/core/NotBuilt.h"

LevelPackagePop* LevelPackagePop::ShowPop() {
  NotBuilt("offers the package");
  return nullptr;
}
