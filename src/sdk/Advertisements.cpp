#include "sdk/Advertisements.h"

#include <utility>

#include "engine/app/Log.h"

namespace Orvelle::Ads {

void MockUpAdvertisementService::Initialize() { std::exchange(OnInitializedEvent, {})(); }

void MockUpAdvertisementService::Register(AdType adType, const std::string& adUnit) {
  if (adType == AdType::None)
    engine::LogError("there is no advertisement of that type: " + adUnit);
  else
    adsTable_.emplace(adType, adUnit);
}

void MockUpAdvertisementService::Show(AdType adType, ResultCallback result,
                                      FallbackCallback fallback) {
  if (adsTable_.contains(adType)) {
    if (result) result(true, false, adType);
  } else if (fallback) {
    fallback();
  } else if (result) {
    result(false, false, adType);
  }
}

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
}

void CombinedAdvertisementsService::Show(AdType adType, ResultCallback result,
                                         FallbackCallback fallback) {
  const auto showOther = [other = other_, adType, result, fallback] {
    other->Show(adType, result, fallback);
  };
  if (adType == AdType::Interstitial && own_->IsAvailable())
    own_->Show(adType, result, showOther);
  else
    showOther();
}

void CombinedAdvertisementsService::LoadAd(AdType adType) {
  if (adType == AdType::Interstitial) own_->LoadAd(adType);
  other_->LoadAd(adType);
}
void CombinedAdvertisementsService::CloseAds(AdType adType) {
  own_->CloseAds(adType);
  other_->CloseAds(adType);
}

}  // namespace Orvelle::Ads
