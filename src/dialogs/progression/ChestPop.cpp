#include "dialogs/progression/ChestPop.h"

#include "foundation/core/NotBuilt.h"

ChestPop* ChestPop::ShowPop(bool) {
  NotBuilt("opens chests");
  return nullptr;
}
void ChestPop::Refresh() { NotBuilt("shows the new number of keys"); }
