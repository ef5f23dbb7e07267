/*
 * Shows the player's uid and passes it to GameManager::SendCSMail on a click. The uid is read from
 * the user data both times, not from the label, so that data has to be loaded first.
 */
#include "dialogs/account/NoticsPop.h"

#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

NoticsPop* NoticsPop::ShowPop() {
  auto* pop = GetInstantiateComponent<NoticsPop>();
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->uidText->text = std::to_string(Data().GetUserData()->uid);
  return pop;
}

void NoticsPop::OnClickCS() {
  SoundManager::Instance()->PlayButtonClick();
  GameManager::SendCSMail(Data().GetUserData()->uid);
  Hide(DEFAULT_TWEEN_DURATION, true);
}

UI_CLASS(NoticsPop, UEPopup) {
  BIND_FIELDS(uidText)
  BIND_HANDLERS(OnClickCS)
}
