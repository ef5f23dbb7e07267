/*
 * Calls NotBuilt and returns null, so callers must accept a null popup.
 */
#include "dialogs/progression/LevelUpPop.h"

#include "foundation/core/NotBuilt.h"

LevelUpPop* LevelUpPop::ShowPop(int, int, int, int, int) {
  NotBuilt("the new level and what it brought");
  return nullptr;
}
