#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/json/Enum.h"
#include "engine/scene/Event.h"

namespace Orvelle::Ads {

ENUM(AdType, int, None, Interstitial, Reward, Banner, MREC)

// Each Show is answered exactly once, by one of the two.
using ResultCallback = std::function<void(bool success, bool canceled, AdType adType)>;
using FallbackCallback = std::function<void()>;

// A network of advertisements.
class IAdvertisementsService {
 public:
  virtual ~IAdvertisementsService() = default;
  virtual void Initialize() = 0;
  virtual bool IsAvailable() const = 0;
  virtual bool IsAdReady(AdType adType) const = 0;
  virtual bool IsAdsShowing(AdType adType) const = 0;
  virtual void Register(AdType adType, const std::string& adUnit) = 0;
  // `fallback` instead of a result when it has nothing of that type to show.
  virtual void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {}) = 0;
  virtual void LoadAd(AdType adType) = 0;
  virtual void CloseAds(AdType adType) = 0;
};

// Shows nothing, and succeeds at once with every type that it knows.
class MockUpAdvertisementService : public IAdvertisementsService {
 public:
  engine::Event<> OnInitializedEvent;

  void Initialize() override;
  bool IsAvailable() const override { return true; }
  bool IsAdReady(AdType) const override { return true; }
  bool IsAdsShowing(AdType) const override { return false; }
  void Register(AdType adType, const std::string& adUnit) override;
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {}) override;
  void LoadAd(AdType) override {}
  void CloseAds(AdType) override {}

 private:
  std::map<AdType, std::string> adsTable_;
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
  void Register(AdType adType, const std::string& adUnit) override;
  void Show(AdType adType, ResultCallback result, FallbackCallback fallback = {}) override;
  void LoadAd(AdType adType) override;
  void CloseAds(AdType adType) override;

 private:
  std::shared_ptr<IAdvertisementsService> own_, other_;
};

}  // namespace Orvelle::Ads
