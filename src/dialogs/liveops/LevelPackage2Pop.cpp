/*
 * Opens no dialog: ShowPop calls NotBuilt and returns null to its caller.
 */
#include "dialogs/liveops/LevelPackage2Pop.h"

#include "foundation/core/NotBuilt.h"

LevelPackage2Pop* LevelPackage2Pop::ShowPop() {
  NotBuilt("offers the package");
  return nullptr;
}
