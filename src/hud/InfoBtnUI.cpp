/*
 * A click plays the click sound and opens InfoPop with the bound infoID.
 */
#include "hud/InfoBtnUI.h"

#include "dialogs/InfoPop.h"
#include "engine/ui/template/UiClass.h"
#include "foundation/core/SoundManager.h"

void InfoBtnUI::OnClickInfo() {
  PlayClick();
  InfoPop::ShowPop(infoID);
}

UI_CLASS(InfoBtnUI, Component) {
  BIND_FIELDS(infoID)
  BIND_HANDLERS(OnClickInfo)
}
