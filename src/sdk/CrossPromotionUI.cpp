/*
 * Puts an advertisement on the screen, as a banner or through the full-screen popup, and answers
 * what is showing. HasRoom is to be asked before Show, since a banner's picture is used without
 * another test. Both kinds tell onFinished and onClosed themselves, the latter from their
 * OnDestroy.
 */
#include "sdk/CrossPromotionUI.h"

#include "engine/render/Gpu.h"
#include "engine/ui/ui.h"
#include "foundation/ui/PopupLayer.h"
#include "sdk/CrossPromotionFullScreenUI.h"
#include "sdk/CrossPromotionSdk.h"

namespace Orvelle::CrossPromotion {

using namespace engine;

// The address comes from elsewhere, so it may open nothing but a page.
void AdShowing::OpenLanding() const {
  const std::string& address = ad.LadingDestination;
  if (address.starts_with("https://") || address.starts_with("http://"))
    CrossPromotionSdk::OpenPage(address);
}

// A banner can draw only a picture, so one with a film has no room. Interstitial and Reward share
// the one full screen, so either keeps the other out.
bool CrossPromotionUI::HasRoom(const AdShowing& showing) const {
  return showing.ad.PlacementType == AdType::Banner ? bool(showing.resource.picture)
                                                    : !fullScreenUI_;
}

// When it answers false, no callback of the showing has been called.
bool CrossPromotionUI::Show(const AdShowing& showing) {
  if (showing.ad.PlacementType != AdType::Banner) {
    fullScreenUI_ = CrossPromotionFullScreenUI::ShowPop(showing);
    return bool(fullScreenUI_);
  }
  // Below whatever opens after it.
  auto* banner = Template::Instantiate<CrossPromotionBannerUI>("CrossPromotionBannerUI",
                                                               PopupLayer::Of(PopupLayer::Dialogs));
  if (!banner) return false;
  // Set before ShowAd, which calls onFinished at once, so that IsShowing already answers true
  // there.
  bannerUI_ = banner;
  banner->ShowAd(showing);
  return true;
}

bool CrossPromotionUI::IsShowing(AdType type) const {
  if (type == AdType::Banner) return bool(bannerUI_);
  return fullScreenUI_ && fullScreenUI_->PlacementType() == type;
}

void CrossPromotionUI::Close(AdType type) {
  // Also guards the references used below. Asking to close a Reward while an interstitial is up
  // does nothing.
  if (!IsShowing(type)) return;
  if (type == AdType::Banner)
    Destroy(bannerUI_->object);
  else
    fullScreenUI_->CloseAd();
}

void CrossPromotionBannerUI::ShowAd(const AdShowing& showing) {
  showing_ = showing;
  Get<RawImage>()->texture = std::make_shared<Texture>(*showing.resource.picture);
  // A banner counts as seen as soon as it is there.
  showing_.onFinished();
}
void CrossPromotionBannerUI::OnScreenClicked() { showing_.OpenLanding(); }
void CrossPromotionBannerUI::OnDestroy() {
  if (showing_.onClosed) showing_.onClosed();
}

UI_CLASS(CrossPromotionBannerUI, Component) { BIND_HANDLERS(OnScreenClicked) }

}  // namespace Orvelle::CrossPromotion
