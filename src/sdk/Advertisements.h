#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/json/Enum.h"
#include "engine/math/DateTime.h"
#include "engine/math/Rect.h"
#include "engine/scene/Event.h"

namespace Orvelle::Ads {

ENUM(AdType, int, None, Interstitial, Reward, Banner, MREC)
ENUM(AdEventType, int, CommonInterstitial, CommonReward, CommonBanner)

// Where a medium rectangle stands.
struct AdMRECData {
  float X = 0, Y = 0;
};

// Banners are for screens that are high enough.
class BannerConditionByResolution {
 public:
  void SetCondition(float aspectRatio) { aspectRatio_ = aspectRatio; }
  bool CanShowBanner() const;

 private:
  float aspectRatio_ = 1.5f;
};

engine::DateTime LocalNow();  // by the clock on the player's wall

// Each Show is answered exactly once, by one of the two.
using ResultCallback = std::function<void(bool success, bool canceled, AdType adType)>;
using FallbackCallback = std::function<void()>;

// One place for advertisements within a network. `adEventData` goes to the network as it is.
class IAdvertisement {
 public:
  virtual ~IAdvertisement() = default;
  virtual Ads::AdType AdType() const = 0;
  virtual const std::string& AdUnitId() const = 0;
  virtual void Initialize(Ads::AdType adType, const std::string& adUnit) = 0;
  virtual void Show(ResultCallback result, std::any adEventData) = 0;
  virtual bool IsAdReady() const = 0;
  virtual void LoadAd() = 0;
  virtual void Close() = 0;
  virtual bool IsRunning() const = 0;
  virtual bool IsShowing() const = 0;
  virtual engine::DateTime GetWatchedTime() const = 0;
};

// A network of advertisements.
class IAdvertisementsService {
 public:
  engine::Event<> OnInitializedEvent;

  virtual ~IAdvertisementsService() = default;
  virtual void Initialize() = 0;
  virtual bool IsAvailable() const = 0;
  virtual bool IsAdReady(AdType adType) const = 0;
  virtual bool IsAdsShowing(AdType adType) const = 0;
  virtual void Register(AdType adType, const std::string& adUnit) = 0;
  // `fallback` instead of a result when it has nothing of that type to show.
  virtual void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {},
                    std::any adEventData = {}) = 0;
  virtual void LoadAd(AdType adType) = 0;
  virtual void CloseAds(AdType adType) = 0;
  virtual engine::Rect GetBannerSize() const = 0;
  virtual engine::DateTime GetWatchedTime(AdType adType) const = 0;  // when the last one was shown
};

// Shows nothing, and succeeds at once.
class MockUpAdvertisement : public IAdvertisement {
 public:
  Ads::AdType AdType() const override { return adType_; }
  const std::string& AdUnitId() const override { return adUnit_; }
  void Initialize(Ads::AdType adType, const std::string& adUnit) override;
  void Show(ResultCallback result, std::any adEventData) override;
  bool IsAdReady() const override { return true; }
  void LoadAd() override {}
  void Close() override {}
  bool IsRunning() const override { return false; }
  bool IsShowing() const override { return false; }
  engine::DateTime GetWatchedTime() const override;

 private:
  Ads::AdType adType_ = Ads::AdType::None;
  std::string adUnit_;
};
class MockUpInterstitialAdvertisement : public MockUpAdvertisement {};
class MockUpRewardAdvertisement : public MockUpAdvertisement {};
class MockUpBannerAdvertisement : public MockUpAdvertisement {};
class MockUpMRECAdvertisement : public MockUpAdvertisement {};

class MockUpAdvertisementService : public IAdvertisementsService {
 public:
  void Initialize() override;
  bool IsAvailable() const override { return true; }
  bool IsAdReady(AdType) const override { return true; }
  bool IsAdsShowing(AdType) const override { return true; }
  void Register(AdType adType, const std::string& adUnit) override;
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {},
            std::any adEventData = {}) override;
  void LoadAd(AdType adType) override;
  void CloseAds(AdType) override {}
  engine::Rect GetBannerSize() const override;
  engine::DateTime GetWatchedTime(AdType adType) const override;

 private:
  std::map<AdType, std::unique_ptr<IAdvertisement>> adsTable_;
};

// Two networks as one: the maker's own is offered each interstitial first, and all that it declines
// goes to the other. The other types are the other's alone.
class CombinedAdvertisementsService : public IAdvertisementsService {
 public:
  CombinedAdvertisementsService(std::shared_ptr<IAdvertisementsService> own,
                                std::shared_ptr<IAdvertisementsService> other);

  void Initialize() override;
  bool IsAvailable() const override;
  bool IsAdReady(AdType adType) const override;
  bool IsAdsShowing(AdType adType) const override;
  void Register(AdType adType, const std::string& adUnit) override;  // and loads the first
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {},
            std::any adEventData = {}) override;
  void LoadAd(AdType adType) override;
  void CloseAds(AdType adType) override;
  engine::Rect GetBannerSize() const override;
  engine::DateTime GetWatchedTime(AdType adType) const override;

 private:
  std::shared_ptr<IAdvertisementsService> own_, other_;
  std::set<AdType> adsTable_;
};

}  // namespace Orvelle::Ads
