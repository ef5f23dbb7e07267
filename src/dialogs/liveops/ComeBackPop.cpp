/*
 * Opens no dialog: ShowPop calls NotBuilt and returns null, which callers must expect.
 */
#include "dialogs/liveops/ComeBackPop.h"

#include "foundation/core/NotBuilt.h"

ComeBackPop* ComeBackPop::ShowPop() {
  NotBuilt("welcomes a returning player");
  return nullptr;
}
