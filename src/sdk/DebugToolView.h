#pragma once

#include <memory>
#include <string>

#include "foundation/ui/UEPopup.h"
#include "sdk/CrossPromotionController.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace Orvelle::CrossPromotion {

// Tries the client on the test and the live service, apart from the game's own client.
class DebugToolView : public UEPopup {
 public:
  // Closing only hides it.
  static DebugToolView* Open(const std::string& devKey, const std::string& liveKey);

  void OnCompleteHide() override;
  void OnDestroy() override;
  void OnInitializeButtonClicked();
  void OnServerButtonClicked();  // to the other one
  void OnOpenInterstitialView();
  void OnLoadButtonClicked();
  void OnShowButtonClicked();

  Ref<Text> initializeStateText, urlText, serverText, infoText, placementText, stateText, logsText;
  Ref<Button> initializeButton, openInterstitialViewButton, loadButton, showButton;
  Ref<GameObject> interstitialView;

 private:
  void ResetCrossPromotion(bool debugMode);
  void Listen();
  void UpdateButtons();
  void SetState(const std::string& text, const std::string& details = "");

  std::string devKey_, liveKey_;
  bool debugMode_ = true;
  CrossPromotionCallbacks callbacks_;
  std::unique_ptr<CrossPromotionController> controller_;
};

}  // namespace Orvelle::CrossPromotion
