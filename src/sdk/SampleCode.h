#pragma once

#include "foundation/ui/UEPopup.h"
#include "sdk/CrossPromotionData.h"

namespace engine {
class Text;
}

namespace Orvelle::CrossPromotion {

// How a program puts the maker's advertisements in: each step has a button, and the last event is
// told below.
class SampleCode : public UEPopup {
 public:
  static void Open();

  void Awake() override;
  void OnInitializeClicked();
  void OnLoadBannerClicked();
  void OnShowBannerClicked();
  void OnLoadInterstitialClicked();
  void OnShowInterstitialClicked();
  void OnLoadRewardClicked();
  void OnShowRewardClicked();
  void OnDebuggerClicked();

  Ref<Text> log;
  Ref<GameObject> loadingUI;

 private:
  void Listen(AdType type, const char* loaded);
  void SetLogText(const std::string& text);
};

}  // namespace Orvelle::CrossPromotion
