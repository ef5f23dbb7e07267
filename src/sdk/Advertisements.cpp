/*
 * Supplies a mock advertisement network and a service that joins two networks into one. The mock
 * keeps one placement per type and answers Show inside the call, with success where the type is
 * registered. The combined service keeps a set of registered types that gates Show, LoadAd and
 * CloseAds, so Register has to come before them. An interstitial goes to own_ first when that is
 * available, with other_ as its fallback; the other types go straight to other_.
 */
#include "sdk/Advertisements.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "engine/app/Log.h"
#include "engine/ui/Screen.h"

namespace Orvelle::Ads {

using engine::DateTime;

// Adds the zone's current offset from UTC to the Unix time, so the result reads as local time: at
// 12:00 UTC with an offset of 3600 it reads 13:00. Compare it only with other local times.
DateTime LocalNow() {
  const std::time_t now = std::time(nullptr);
  return DateTime::FromUnixSeconds(now + std::localtime(&now)->tm_gmtoff);
}

bool BannerConditionByResolution::CanShowBanner() const {
  const glm::ivec4 screen = engine::Screen::Viewport();
  // The width is checked first because it is the divisor. With the default limit of 1.5, 1080 by
  // 1920 gives 1.78 and passes, while 1536 by 2048 gives 1.33 and does not.
  return screen.z > 0 && aspectRatio_ < float(screen.w) / float(screen.z);
}

void MockUpAdvertisement::Initialize(Ads::AdType adType, const std::string& adUnit) {
  adType_ = adType;
  adUnit_ = adUnit;
}
void MockUpAdvertisement::Show(ResultCallback result, std::any) {
  if (result) result(true, false, adType_);
}
DateTime MockUpAdvertisement::GetWatchedTime() const { return LocalNow(); }

// The event is emptied before its handlers run, so a second Initialize does not tell them again.
void MockUpAdvertisementService::Initialize() { std::exchange(OnInitializedEvent, {})(); }

void MockUpAdvertisementService::Register(AdType adType, const std::string& adUnit) {
  // The first registration of a type stands; a later one is dropped, even with another ad unit.
  if (adsTable_.contains(adType)) return;
  std::unique_ptr<IAdvertisement> made;
  if (adType == AdType::Interstitial) made = std::make_unique<MockUpInterstitialAdvertisement>();
  if (adType == AdType::Reward) made = std::make_unique<MockUpRewardAdvertisement>();
  if (adType == AdType::Banner) made = std::make_unique<MockUpBannerAdvertisement>();
  if (adType == AdType::MREC) made = std::make_unique<MockUpMRECAdvertisement>();
  if (!made)
    return engine::LogError("There is no type for " + std::string(EnumName(adType)) +
                            "!\nadUnit : " + adUnit);
  made->Initialize(adType, adUnit);
  adsTable_.emplace(adType, std::move(made));
}

void MockUpAdvertisementService::Show(AdType adType, ResultCallback result,
                                      FallbackCallback fallback, std::any adEventData) {
  // Only one branch runs, so the caller gets one answer; for an unregistered type the fallback is
  // preferred to a failed result.
  if (const auto found = adsTable_.find(adType); found != adsTable_.end()) {
    found->second->Show(std::move(result), std::move(adEventData));
  } else if (fallback) {
    fallback();
  } else if (result) {
    result(false, false, adType);
  }
}

void MockUpAdvertisementService::LoadAd(AdType adType) {
  if (const auto found = adsTable_.find(adType); found != adsTable_.end()) found->second->LoadAd();
}
engine::Rect MockUpAdvertisementService::GetBannerSize() const {
  const float y = -0.5f * float(engine::Screen::Viewport().w);
  return {{0, y}, {320, y + 100}};
}
DateTime MockUpAdvertisementService::GetWatchedTime(AdType) const { return LocalNow(); }

CombinedAdvertisementsService::CombinedAdvertisementsService(
    std::shared_ptr<IAdvertisementsService> own, std::shared_ptr<IAdvertisementsService> other)
    : own_(std::move(own)), other_(std::move(other)) {}

void CombinedAdvertisementsService::Initialize() {
  own_->Initialize();
  other_->Initialize();
}
bool CombinedAdvertisementsService::IsAvailable() const {
  return own_->IsAvailable() || other_->IsAvailable();
}
bool CombinedAdvertisementsService::IsAdReady(AdType adType) const {
  return own_->IsAdReady(adType) || other_->IsAdReady(adType);
}
bool CombinedAdvertisementsService::IsAdsShowing(AdType adType) const {
  return own_->IsAdsShowing(adType) || other_->IsAdsShowing(adType);
}

void CombinedAdvertisementsService::Register(AdType adType, const std::string& adUnit) {
  own_->Register(adType, adUnit);
  other_->Register(adType, adUnit);
  // insert reports true only for a new type, so registering again does not load again. The type
  // has to be in the set before LoadAd, which ignores types it does not find there.
  if (adType != AdType::None && !adUnit.empty() && adsTable_.insert(adType).second) LoadAd(adType);
}

void CombinedAdvertisementsService::Show(AdType adType, ResultCallback result,
                                         FallbackCallback fallback, std::any adEventData) {
  if (!IsAvailable() || !adsTable_.contains(adType)) {
    if (fallback)
      fallback();
    else if (result)
      result(false, false, adType);
    return;
  }
  // Holds copies, the pointer to the network among them, so that own_ can call it even after this
  // method has returned. The caller's fallback travels along for when this network has nothing
  // either.
  const auto showOther = [=, other = other_] {
    other->Show(adType, result, fallback, adEventData);
  };
  if (adType == AdType::Interstitial && own_->IsAvailable())
    own_->Show(adType, result, showOther, adEventData);
  else
    showOther();
}

void CombinedAdvertisementsService::LoadAd(AdType adType) {
  if (!adsTable_.contains(adType)) return;
  // Both networks load an interstitial, since Show may pass it from the first to the second.
  if (adType == AdType::Interstitial) own_->LoadAd(adType);
  other_->LoadAd(adType);
}

// What somebody else has opened on the maker's own stays.
void CombinedAdvertisementsService::CloseAds(AdType adType) {
  if (!adsTable_.contains(adType)) return;
  (adType == AdType::Interstitial && own_->IsAdsShowing(adType) ? own_ : other_)->CloseAds(adType);
}

engine::Rect CombinedAdvertisementsService::GetBannerSize() const {
  // own_ is asked first; with no banner showing, the result is a default Rect.
  for (const auto& service : {own_, other_})
    if (service->IsAdsShowing(AdType::Banner)) return service->GetBannerSize();
  return {};
}
DateTime CombinedAdvertisementsService::GetWatchedTime(AdType adType) const {
  return std::max(own_->GetWatchedTime(adType), other_->GetWatchedTime(adType));
}

}  // namespace Orvelle::Ads
