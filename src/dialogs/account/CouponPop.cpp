/*
 * Sends a typed code to one of two services and reports the result in a toast. Both services share
 * one reply, which takes down LoadingPop, closes the dialog if it is still there and, on success,
 * marks that mail is waiting before the UI is refreshed.
 */
#include "dialogs/account/CouponPop.h"

#include <string_view>

#include "data/spec/LanguageManager.h"
#include "data/spec/StringConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "network/NetworkManager.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"

CouponPop* CouponPop::ShowPop() {
  auto* pop = GetInstantiateComponent<CouponPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  LanguageManager::SetText(pop->titleText.get(), LanguageID::COMMON_COUPON);
  return pop;
}

void CouponPop::OnClickUseCoupon() {
  PlayClick();
  std::string code = couponText->text;
  constexpr const char* kBlanks = " \t\r\n";
  // A field of blanks only is emptied here, since npos erases everything. In the next line npos +
  // 1 is 0, which is valid for an empty string too.
  code.erase(0, code.find_first_not_of(kBlanks));
  code.erase(code.find_last_not_of(kBlanks) + 1);
  auto* network = NetworkManager::Instance();
  if (code.empty() || !network) {
    ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
    Hide(DEFAULT_TWEEN_DURATION, true);
    return;
  }
  LoadingPop::ShowPop(false);
  auto reply = [self = Ref<CouponPop>(this)](NetworkState, bool success) {
    LoadingPop::HidePop();
    if (success && GameManager::Instance()) GameManager::Instance()->ExistsPost = true;
    ToastPop::ShowPop(success ? LanguageID::MSG_CHECK_MAILBOX : LanguageID::MSG_TRY_AGAIN_LATER);
    if (self) self->Hide(DEFAULT_TWEEN_DURATION, true);
    if (success) GameManager::RefreshUI();
  };
  // Codes of the partner game carry its prefix and go to another place.
  constexpr std::string_view kPrefix = StringConst::CrossPromotionrefix;
  // Has to be found out before the loop, which removes the prefix wherever it stands. Each pass
  // searches from the start again, so a prefix formed by joining the remains goes as well. The
  // prefix must not be empty, or the loop would not end.
  bool partner = code.find(kPrefix) != code.npos;
  for (size_t at; (at = code.find(kPrefix)) != code.npos;) code.erase(at, kPrefix.size());
  if (partner)
    network->UseCrossPromotionCode(code, reply);
  else
    network->UseCoupon(code, reply);
}

UI_CLASS(CouponPop, UEPopup) {
  BIND_FIELDS(couponText)
  BIND_HANDLERS(OnClickUseCoupon)
}
