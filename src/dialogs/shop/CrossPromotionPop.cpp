/*
 * Gets the player's coupon code from the server and shows it for copying, beside the partner
 * game's page and advertisements. ShopPop decides whether to ask at all, Ask sends the request,
 * and OnReply shows the dialog with the code or gives up. Advertisements run apart from this: Tick
 * polls them and OnDestroy closes the banner.
 */
#include "dialogs/shop/CrossPromotionPop.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_misc.h>

#include "data/spec/LanguageManager.h"
#include "data/spec/StringConst.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "integrations/OwnAdvertisements.h"
#include "network/NetworkManager.h"
#include "network/records/MailRecords.h"
#include "network/records/ProtocolRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

using Orvelle::Ads::AdType;

CrossPromotionPop* CrossPromotionPop::ShopPop() {
  constexpr int kLeastLevel = 30;
  auto* pop = GetInstantiateComponent<CrossPromotionPop>();
  if (!pop) return nullptr;
  PrepareOwnAdvertisements();
  // There is nothing to copy until OnReply has a code.
  pop->copyBtnObj->SetActive(false);
  auto* data = DataManager::Instance();
  // The order matters: the level is read only once the data is known to be loaded. Level 30 itself
  // is enough.
  if (data && data->IsDataLoaded() && data->GetUserData()->level >= kLeastLevel &&
      NetworkManager::Instance()) {
    pop->couponText->text.clear();
    pop->object->SetActive(false);  // until there is a code
    pop->Ask(false);
  } else {
    // With no request to wait for, the dialog opens at once and names the level needed.
    pop->Show(DEFAULT_TWEEN_DURATION, true);
    LanguageManager::SetText(pop->couponText.get(),
                             StringUtil::Format(LanguageManager::GetText(9298), kLeastLevel));
  }
  return pop;
}

void CrossPromotionPop::Ask(bool create) {
  LoadingPop::ShowPop(false);
  // The answer may come after the dialog is gone. The loading popup is hidden in either case, and
  // the dialog is touched only if it still exists.
  auto reply = [self = Ref<CrossPromotionPop>(this), create](NetworkState state, auto response) {
    LoadingPop::HidePop();
    if (self) self->OnReply(state, response ? response->data.get() : nullptr, create);
  };
  auto* network = NetworkManager::Instance();
  if (create)
    network->CreateCrossPromotionCode(StringConst::CrossPromotionreKey, reply);
  else
    network->GetCrossPromotionCode(StringConst::CrossPromotionreKey, reply);
}

void CrossPromotionPop::OnReply(NetworkState state, const CrossPromotionCodeData* data,
                                bool created) {
  // An empty code in a normal answer means the player has none yet, so one is created. `created`
  // keeps this to a single round: a second empty answer counts as a failure.
  if (state == NetworkState::NORMAL && data && data->code.empty() && !created) {
    Ask(true);
  } else if (state != NetworkState::NORMAL || !data || data->code.empty()) {
    ToastPop::ShowPop(LanguageID::MSG_CHECK_NETWORK);
    // The dialog is still inactive here, so the end of hiding is called directly instead of Hide.
    OnCompleteHide();
  } else {
    // The prefix belongs to the code, both as shown and as copied.
    couponCode = StringConst::CrossPromotionrefix + data->code;
    copyBtnObj->SetActive(true);
    LanguageManager::SetText(couponText.get(), couponCode);
    Show(DEFAULT_TWEEN_DURATION, true);
  }
}

void CrossPromotionPop::OnClickCopyCoupon() {
  SDL_SetClipboardText(couponCode.c_str());
  ToastPop::ShowPop("[" + couponCode + "] " + LanguageManager::GetText(LanguageID::MSG_COPIED));
}

void CrossPromotionPop::OnClickPlay() { GameManager::OpenPage(StringConst::PARTNER_GAME_URL); }

// Advertisements arrive when they like, or never.
void CrossPromotionPop::Tick() {
  UEPopup::Tick();
  auto& ads = OwnAdvertisements();
  // Set anew on each tick, so the button goes away again when no advertisement is ready.
  watchBtnObj->SetActive(ads.IsAvailable() && ads.IsAdReady(AdType::Interstitial));
  // One try: the service decides how many of them are shown.
  if (hasAskedForBanner || !Showing() || !ads.IsAvailable() || !ads.IsAdReady(AdType::Banner))
    return;
  // Set before the call, so that later ticks don't ask again, whatever comes of it.
  hasAskedForBanner = true;
  ads.Show(AdType::Banner, {});
}

void CrossPromotionPop::OnClickWatch() {
  OwnAdvertisements().Show(AdType::Interstitial, {},
                           [] { ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER); });
}

// Runs whether or not a banner was asked for.
void CrossPromotionPop::OnDestroy() { OwnAdvertisements().CloseAds(AdType::Banner); }

UI_CLASS(CrossPromotionPop, UEPopup) {
  BIND_FIELDS(couponText, copyBtnObj, watchBtnObj)
  BIND_HANDLERS(OnClickCopyCoupon, OnClickPlay, OnClickWatch)
}
