#pragma once

#include <map>
#include <string>

#include "engine/scene/Event.h"
#include "foundation/scheduling/Run.h"
#include "sdk/Advertisements.h"
#include "sdk/CrossPromotionData.h"

namespace Orvelle::Ads {

// The maker's own advertisements, as a network like any other.
class OrvelleCrossPromotionAdvertisementsService : public IAdvertisementsService {
 public:
  OrvelleCrossPromotionAdvertisementsService(std::string sdkKey, bool debugMode)
      : sdkKey_(std::move(sdkKey)), debugMode_(debugMode) {}
  ~OrvelleCrossPromotionAdvertisementsService() override;

  void Initialize() override;
  bool IsAvailable() const override;
  bool IsAdReady(AdType adType) const override;
  bool IsAdsShowing(AdType adType) const override;
  void Register(AdType adType, const std::string& adUnit = "") override;  // it has no units
  // A banner answers when it is shown, an interstitial when it is closed, a reward when it was seen
  // or closed too early.
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {}) override;
  void LoadAd(AdType adType) override;
  void CloseAds(AdType adType) override;

 private:
  struct Unit {
    CrossPromotion::AdType type;
    int retryAttempt = 0;
    Run::Handle retry;
    ResultCallback result;
    FallbackCallback fallback;
    std::vector<int> handlers;
  };
  void Listen(AdType adType, Unit& unit);
  static void Answer(AdType adType, Unit& unit, bool success, bool canceled);

  std::string sdkKey_;
  bool debugMode_;
  std::map<AdType, Unit> adsTable_;
};

}  // namespace Orvelle::Ads
