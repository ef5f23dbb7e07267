#include "integrations/OwnAdvertisements.h"

#include "network/NetworkManager.h"
#include "rules/GameManager.h"
#include "sdk/CrossPromotionSdk.h"
#include "sdk/DebugToolView.h"
#include "sdk/OrvelleCrossPromotionAdvertisementsService.h"

using namespace Orvelle;

namespace {

constexpr const char* kLiveKey = "gravenmirelive01";
constexpr const char* kDevKey = "gravenmiretest01";

void SetAddresses() {
  CrossPromotion::CrossPromotionSdk::LiveUrl = NetworkManager::host + "/v1";
  CrossPromotion::CrossPromotionSdk::DevUrl = NetworkManager::host + "/test/v1";
  CrossPromotion::CrossPromotionSdk::OpenPage = GameManager::OpenPage;
}

}  // namespace

Ads::IAdvertisementsService& OwnAdvertisements() {
  static const auto service = [] {
    SetAddresses();
    auto made = std::make_unique<Ads::OrvelleCrossPromotionAdvertisementsService>(kLiveKey, false);
    made->Initialize();
    for (const auto type : {Ads::AdType::Banner, Ads::AdType::Interstitial, Ads::AdType::Reward})
      made->Register(type);
    made->LoadAd(Ads::AdType::Banner);
    return made;
  }();
  return *service;
}

void OpenAdvertisementDebugger() {
  SetAddresses();
  CrossPromotion::DebugToolView::Open(kDevKey, kLiveKey);
}
