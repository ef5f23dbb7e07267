/*
 * Deletes the account on the server once the typed number equals the UID of the current login. A
 * wrong number stops before any request; a right one puts up LoadingPop until the answer takes it
 * down. Success restarts the game, a failure leaves the dialog open for another try.
 */
#include "dialogs/account/AccountDeletePop.h"

#include <charconv>

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "network/GameSceneManager.h"
#include "network/NetworkManager.h"
#include "notices/LoadingPop.h"

AccountDeletePop* AccountDeletePop::ShowPop() {
  auto* pop = GetInstantiateComponent<AccountDeletePop>();
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->numberText->text = "UID " + std::to_string(NetworkManager::Instance()->UID());
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void AccountDeletePop::OnClickDelete() {
  SoundManager::Instance()->PlayButtonClick();
  const std::string typed = StringUtil::Trim(uidText->text);
  int uid = 0;
  // The whole text has to be a number that fits an int: "12a" stops at the a, an empty field or an
  // overflow sets ec, and each of them counts as a wrong UID.
  const auto read = std::from_chars(typed.data(), typed.data() + typed.size(), uid);
  if (read.ec != std::errc() || read.ptr != typed.data() + typed.size() ||
      uid != NetworkManager::Instance()->UID()) {
    LanguageManager::SetText(msgText.get(), LanguageID::COMMON_DIFFRENT_UID);
    return;
  }
  LoadingPop::ShowPop(false);
  NetworkManager::Instance()->AccountDelete(
      [self = Ref<AccountDeletePop>(this)](NetworkState, bool deleted) {
        LoadingPop::HidePop();
        if (deleted) {
          // Both ids are overwritten before the restart. This branch doesn't touch the dialog, so
          // it works without self.
          Preference::SavePreference(Pref::SOCIAL_ID, "");
          Preference::SavePreference(Pref::FB_ID, "");
          GameSceneManager::Restart();
        } else if (self) {
          LanguageManager::SetText(self->msgText.get(), LanguageID::MSG_TRY_AGAIN_LATER);
        }
      });
}

UI_CLASS(AccountDeletePop, UEPopup) {
  BIND_FIELDS(uidText, msgText, numberText)
  BIND_HANDLERS(OnClickDelete)
}
