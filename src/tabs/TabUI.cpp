#include "foundation/core/NotBuilt.h"
#include "ingame/HeroFollower.h"
#include "tabs/TabUI.h"

void TabUI::Init() { NotBuilt("init"); }
void TabUI::Refresh() { NotBuilt("refresh"); }
void TabUI::CloseAllTab() { NotBuilt("close all tab"); }
void TabUI::ResetTab() { NotBuilt("reset tab"); }
void TabUI::ShowForestTabBtn(bool) { NotBuilt("show forest tab btn"); }
void TabUI::ShowFrozenTabBtn(bool) { NotBuilt("show frozen tab btn"); }
void TabUI::ShowSpringTabBtn(bool) { NotBuilt("show spring tab btn"); }
void TabUI::UpdateInvenStat() { NotBuilt("update inven stat"); }
void TabUI::ShowTabBtnGuide(GameTab) { NotBuilt("point at a tab"); }
bool TabUI::IsInvenShowing() const {
  NotBuilt("whether the inventory is open");
  return false;
}
