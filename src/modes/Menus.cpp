/*
 * Shows or hides both together and skips whichever has no instance.
 */
#include "modes/Menus.h"

#include "hud/GameUI.h"
#include "tabs/TabUI.h"

void ShowMenus(bool show) {
  if (auto* ui = GameUI::Instance()) ui->SetButtonUIActive(show);
  if (auto* tabs = TabUI::Instance()) tabs->object->SetActive(show);
}
