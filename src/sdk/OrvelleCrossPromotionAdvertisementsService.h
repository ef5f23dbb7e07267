#pragma once

#include <map>
#include <string>

#include "engine/scene/Event.h"
#include "foundation/scheduling/Run.h"
#include "sdk/Advertisements.h"
#include "sdk/CrossPromotionData.h"
#include "sdk/GameEventBus.h"
#include "sdk/Identity.h"

namespace Orvelle::Ads {

// The maker's own advertisements, as a network like any other.
class OrvelleCrossPromotionAdvertisementsService : public IAdvertisementsService {
 public:
  // The bus, asked for when it is needed, hears of banners that come and go.
  using GameEvents = std::function<GameEvent::GameEventManager*()>;
  OrvelleCrossPromotionAdvertisementsService(
      std::string sdkKey, bool debugMode, GameEvents gameEvents = {},
      std::shared_ptr<const UserId::IUserInformation> userInformation = {})
      : sdkKey_(std::move(sdkKey)),
        debugMode_(debugMode),
        gameEvents_(std::move(gameEvents)),
        userInformation_(std::move(userInformation)) {}
  ~OrvelleCrossPromotionAdvertisementsService() override;

  void Initialize() override;
  bool IsAvailable() const override;
  bool IsAdReady(AdType adType) const override;
  bool IsAdsShowing(AdType adType) const override;
  void Register(AdType adType, const std::string& adUnit = "") override;  // it has no units
  // A banner answers when it is shown, an interstitial when it is closed, a reward when it was seen
  // or closed too early.
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {},
            std::any adEventData = {}) override;
  void LoadAd(AdType adType) override;
  void CloseAds(AdType adType) override;
  engine::Rect GetBannerSize() const override { return {}; }
  engine::DateTime GetWatchedTime(AdType adType) const override;

 private:
  struct Unit {
    CrossPromotion::AdType type;
    int retryAttempt = 0;
    Run::Handle retry;
    ResultCallback result;
    FallbackCallback fallback;
    std::vector<int> handlers;
    engine::DateTime watchedTime;
  };
  void Listen(AdType adType, Unit& unit);
  template <class T>
  void Tell(const T& event) {
    if (auto* bus = gameEvents_ ? gameEvents_() : nullptr) bus->Fire(event);
  }
  static void Answer(AdType adType, Unit& unit, bool success, bool canceled);

  std::string sdkKey_;
  bool debugMode_;
  GameEvents gameEvents_;
  std::shared_ptr<const UserId::IUserInformation> userInformation_;
  int initialized_ = 0;  // its handler
  std::map<AdType, Unit> adsTable_;
};

}  // namespace Orvelle::Ads
