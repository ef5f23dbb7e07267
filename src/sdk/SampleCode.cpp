/*
 * Drives the advertisement SDK by hand from a popup. Awake subscribes to the SDK's events, the
 * buttons start its steps, and the outcome comes back through those events, which write the latest
 * one into `log`. The handlers share `loadingUI`: a load, or the show of an interstitial or
 * reward, turns it on, and an event that ends the wait turns it off.
 */
#include "sdk/SampleCode.h"

#include "engine/ui/ui.h"
#include "sdk/CrossPromotionConfig.h"
#include "sdk/CrossPromotionSdk.h"

namespace Orvelle::CrossPromotion {

void SampleCode::Open() {
  if (auto* scene = GetInstantiateComponent<SampleCode>("SampleCode")) scene->Show();
}

void SampleCode::Awake() {
  auto& callbacks = CrossPromotionSdk::Callbacks();
  callbacks.OnInitialized.Add(this, [this] { SetLogText("Initialized"); });
  callbacks.OnInitializeFailed.Add(this, [this](auto&) { SetLogText("Initialize failed"); });
  Listen(AdType::Interstitial, "loaded");
  Listen(AdType::Banner, "load");
  Listen(AdType::Reward, "load");
}

void SampleCode::Listen(AdType type, const char* loaded) {
  // Builds a handler that fits an event with any arguments. The text is joined here and copied
  // into the handler, which runs long after this call has returned. `waits` leaves the loading
  // sign alone, because another event is still to come.
  const auto tell = [this, name = std::string(EnumName(type)) + " "](const char* what, bool waits) {
    return [this, text = name + what, waits](const auto&...) {
      SetLogText(text);
      if (!waits) loadingUI->SetActive(false);
    };
  };
  const bool isBanner = type == AdType::Banner;  // nobody waits for its end
  auto& events = CrossPromotionSdk::Callbacks().Of(type);
  events.OnLoaded.Add(this, tell(loaded, false));
  events.OnLoadFailed.Add(this, tell("load failed", false));
  // For an interstitial or a reward, it is the closing that takes the sign down.
  events.OnDisplayFinished.Add(this, tell("show finished", true));
  events.OnDisplayClosed.Add(this, tell("show closed", isBanner));
  events.OnFallback.Add(this, tell("fallback", isBanner));
}

void SampleCode::SetLogText(const std::string& text) {
  log->text = text;
  LogInfo(text);
}

void SampleCode::OnInitializeClicked() {
  CrossPromotionSdk::Initialize(CrossPromotionConfig::GetSdkKey(true), true,
                                CrossPromotionSdk::NewUser());
}
void SampleCode::OnDebuggerClicked() {
  const std::string& key = CrossPromotionConfig::GetSdkKey(true);
  CrossPromotionSdk::OpenDebugger(key, key);
}

// WAIT_AND(Load, Banner) defines OnLoadBannerClicked, which calls
// CrossPromotionSdk::Load(AdType::Banner). The sign goes up before the call, so that an event
// raised inside the call can still take it down.
#define WAIT_AND(Action, Type)                   \
  void SampleCode::On##Action##Type##Clicked() { \
    loadingUI->SetActive(true);                  \
    CrossPromotionSdk::Action(AdType::Type);     \
  }
WAIT_AND(Load, Banner)
WAIT_AND(Load, Interstitial)
WAIT_AND(Show, Interstitial)
WAIT_AND(Load, Reward)
WAIT_AND(Show, Reward)
#undef WAIT_AND
void SampleCode::OnShowBannerClicked() { CrossPromotionSdk::Show(AdType::Banner); }

UI_CLASS(SampleCode, UEPopup) {
  BIND_FIELDS(log, loadingUI)
  BIND_HANDLERS(OnInitializeClicked, OnLoadBannerClicked, OnShowBannerClicked,
                OnLoadInterstitialClicked, OnShowInterstitialClicked, OnLoadRewardClicked,
                OnShowRewardClicked, OnDebuggerClicked)
}

}  // namespace Orvelle::CrossPromotion
