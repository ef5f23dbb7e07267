#include "dialogs/progression/ChestPop.h"

#include "foundation/core/NotBuilt.h"

void ChestPop::Refresh() { NotBuilt("shows the new number of keys"); }
