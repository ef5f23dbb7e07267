#pragma once

#include <functional>
#include <string>

#include "engine/engine.h"
#include "sdk/CrossPromotionData.h"

namespace Orvelle::CrossPromotion {

class CrossPromotionBannerUI;
class CrossPromotionFullScreenUI;

struct AdShowing {
  AdInfo ad;
  AdResource resource;
  std::function<void()> onFinished;  // it was seen, or skipped; once
  std::function<void()> onClosed;    // once, whatever ended it
  std::function<void(const std::string&)> log;

  void OpenLanding() const;
};

// What is on the screen: at most one banner, and one advertisement that fills it.
class CrossPromotionUI {
 public:
  bool HasRoom(const AdShowing& showing) const;
  bool Show(const AdShowing& showing);  // false when it couldn't
  bool IsShowing(AdType type) const;
  void Close(AdType type);

 private:
  engine::Ref<CrossPromotionBannerUI> bannerUI_;
  engine::Ref<CrossPromotionFullScreenUI> fullScreenUI_;
};

class CrossPromotionBannerUI : public engine::Component {
 public:
  void ShowAd(const AdShowing& showing);
  void OnScreenClicked();
  void OnDestroy() override;

 private:
  AdShowing showing_;
};

}  // namespace Orvelle::CrossPromotion
