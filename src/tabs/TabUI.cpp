#include "tabs/TabUI.h"

#include "foundation/core/NotBuilt.h"

void TabUI::ShowTabBtnGuide(GameTab) { NotBuilt("points at a tab"); }
bool TabUI::IsInvenShowing() const {
  NotBuilt("whether the inventory is open");
  return false;
}
