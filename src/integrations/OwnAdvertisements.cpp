/*
 * Builds the service for the maker's own advertisements at its first use and keeps it for the rest
 * of the run. All three types are registered, but PrepareOwnAdvertisements loads only banners and
 * interstitials.
 */
#include "integrations/OwnAdvertisements.h"

#include "integrations/GameEventManager.h"
#include "sdk/CrossPromotionConfig.h"
#include "sdk/OrvelleCrossPromotionAdvertisementsService.h"

using namespace Orvelle;
using Ads::AdType;

Ads::IAdvertisementsService& OwnAdvertisements() {
  static const auto service = [] {
    // GameEventManager is looked up through a function, so the service holds no pointer to a
    // certain instance.
    auto made = std::make_unique<Ads::OrvelleCrossPromotionAdvertisementsService>(
        CrossPromotion::CrossPromotionConfig::GetSdkKey(false), false,
        [] { return GameEventManager::Instance(); });
    for (const AdType type : {AdType::Banner, AdType::Interstitial, AdType::Reward})
      made->Register(type);
    return made;
  }();
  return *service;
}

void PrepareOwnAdvertisements() {
  auto& ads = OwnAdvertisements();
  if (!ads.IsAvailable()) ads.Initialize();
  for (const AdType type : {AdType::Banner, AdType::Interstitial})
    if (!ads.IsAdReady(type)) ads.LoadAd(type);
}
