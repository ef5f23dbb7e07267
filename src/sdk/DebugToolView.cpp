/*
 * Shows a test panel that drives its own CrossPromotionController with interstitials and writes
 * each event on the screen. Open makes the view once and listens to its callbacks, and
 * ResetCrossPromotion then builds a controller for the test or the live service on those same
 * callbacks. The buttons call the controller, its events come back to SetState, and UpdateButtons
 * sets from the controller's state which buttons can be pressed.
 */
#include "sdk/DebugToolView.h"

#include "engine/app/Device.h"
#include "engine/json/Json.h"
#include "engine/ui/ui.h"
#include "sdk/CrossPromotionConfig.h"
#include "sdk/CrossPromotionSdk.h"

namespace Orvelle::CrossPromotion {

DebugToolView* DebugToolView::Open(const std::string& devKey, const std::string& liveKey) {
  static Ref<DebugToolView> open;
  // A second Open shows the same view as it was left; its keys are ignored.
  if (open) {
    open->Show();
    return open.get();
  }
  auto* view = GetInstantiateComponent<DebugToolView>("DebugToolView");
  if (!view) return nullptr;
  open = view;
  view->devKey_ = devKey;
  view->liveKey_ = liveKey;
  // The handlers are added once and before the first controller exists. They belong to the
  // callbacks, so they stay when the server is switched; adding them in ResetCrossPromotion would
  // write each event several times.
  view->Listen();
  view->ResetCrossPromotion(true);
  view->Show();
  return view;
}

void DebugToolView::Listen() {
  callbacks_.OnInitialized.Add([this] {
    initializeStateText->text = "State: SDK Initialized";
    UpdateButtons();
  });
  callbacks_.OnInitializeFailed.Add([this](const AdError&) {
    initializeStateText->text = "State: SDK Initialize failed";
    UpdateButtons();
  });
  auto& events = callbacks_.Interstitial;
  const auto tell = [this](const std::string& what) {
    // Generic because the events carry different records, AdInfo or AdError, and both can be
    // written as JSON. OnFallback carries none and so has its own handler.
    return [this, text = "Interstitial " + what](const auto& record) {
      SetState(text, text + ":\n" + JsonValue::Parse(ToJson(record)).Write(true) + "\n");
    };
  };
  events.OnLoaded.Add(tell("loaded"));
  events.OnLoadFailed.Add(tell("load failed"));
  events.OnDisplayFinished.Add(tell("show finished"));
  events.OnDisplayClosed.Add(tell("show closed"));
  events.OnFallback.Add([this] { SetState("Interstitial fallback", "Interstitial fallback\n"); });
}

void DebugToolView::ResetCrossPromotion(bool debugMode) {
  debugMode_ = debugMode;
  const std::string& key = debugMode ? devKey_ : liveKey_;
  const std::string url = CrossPromotionConfig::GetUrl(debugMode);
  controller_.reset();  // before the new one uses its folder
  controller_ = std::make_unique<CrossPromotionController>(url, key, CrossPromotionSdk::NewUser(),
                                                           callbacks_);
  urlText->text = url;
  // The label names the server that a press leads to, not the one in use, since the button turns
  // debugMode_ round.
  serverText->text = debugMode ? "To the live server" : "To the test server";
  // Only the start of the key is shown: "abcdef" becomes "abc***".
  infoText->text = std::string("SDK ") + CrossPromotionConfig::SdkVersion + ", " + DeviceSystem() +
                   ", key " + key.substr(0, 3) + "***";
  initializeStateText->text = "";
  // Needs the new controller, because UpdateButtons asks it.
  SetState("");
  // Comes last, so that clearing the texts can't wipe out what its events write.
  controller_->Initialize();
}

// Must not be called without a controller. Loading is allowed before the service has answered, but
// showing needs both the answer and a loaded interstitial. Initialize can be pressed until it has
// worked, so a failure can be tried again.
void DebugToolView::UpdateButtons() {
  const bool ready = controller_->IsInitialized(),
             loaded = controller_->IsLoaded(AdType::Interstitial);
  initializeButton->interactable = !ready;
  openInterstitialViewButton->interactable = ready;
  loadButton->interactable = !loaded;
  showButton->interactable = ready && loaded;
  const auto& ratio = controller_->GetAdPlacementRatio();
  // Without ratios the text is empty, which differs from a ratio of 0.
  placementText->text =
      ratio ? "Placement(%): " + std::to_string(ratio->InterstitialRatio) : std::string();
}

void DebugToolView::SetState(const std::string& text, const std::string& details) {
  stateText->text = text.empty() ? "" : "State: " + text;
  logsText->text = details;
  UpdateButtons();
}

void DebugToolView::OnInitializeButtonClicked() { controller_->Initialize(); }
void DebugToolView::OnServerButtonClicked() { ResetCrossPromotion(!debugMode_); }
void DebugToolView::OnOpenInterstitialView() {
  interstitialView->SetActive(true);
  UpdateButtons();
}
void DebugToolView::OnLoadButtonClicked() { controller_->Load(AdType::Interstitial); }
void DebugToolView::OnShowButtonClicked() { controller_->Show(AdType::Interstitial); }

// The object is only switched off, not destroyed, so Open can show it again with its controller
// and texts.
void DebugToolView::OnCompleteHide() {
  completeHide = true;
  object->SetActive(false);
}
// The controller refers to this view's callbacks and must go before them.
void DebugToolView::OnDestroy() { controller_.reset(); }

UI_CLASS(DebugToolView, UEPopup) {
  BIND_FIELDS(initializeStateText, urlText, serverText, infoText, placementText, stateText,
              logsText, initializeButton, openInterstitialViewButton, interstitialView, loadButton,
              showButton)
  BIND_HANDLERS(OnInitializeButtonClicked, OnServerButtonClicked, OnOpenInterstitialView,
                OnLoadButtonClicked, OnShowButtonClicked)
}

}  // namespace Orvelle::CrossPromotion
