/*
 * Offers cross promotion advertisements by type, on top of the static CrossPromotionSdk. Register
 * makes a Unit for a type and ties it to the SDK's events; Show puts the caller's callbacks into
 * that Unit, and the events later answer them. Each Show leads to at most one call, of either the
 * result or the fallback, because a callback is taken out before it is called.
 */
#include "sdk/OrvelleCrossPromotionAdvertisementsService.h"

#include <utility>

#include "engine/app/Log.h"
#include "sdk/CrossPromotionSdk.h"

namespace Orvelle::Ads {

using CrossPromotion::AdError;
using CrossPromotion::AdInfo;
using CrossPromotion::CrossPromotionSdk;
using Service = OrvelleCrossPromotionAdvertisementsService;

Service::~OrvelleCrossPromotionAdvertisementsService() {
  // The SDK's callbacks outlive this object, and the handlers refer to it and its units, so all
  // have to be taken off here.
  if (initialized_) CrossPromotionSdk::Callbacks().OnInitialized.Remove(initialized_);
  for (auto& [adType, unit] : adsTable_) {
    auto& events = CrossPromotionSdk::Callbacks().Of(unit.type);
    // The numbers follow the order in which Listen fills the array; change both together.
    events.OnLoaded.Remove(unit.handlers[0]);
    events.OnLoadFailed.Remove(unit.handlers[1]);
    events.OnDisplayFinished.Remove(unit.handlers[2]);
    events.OnDisplayClosed.Remove(unit.handlers[3]);
    events.OnFallback.Remove(unit.handlers[4]);
    if (unit.retry) unit.retry->Abort();
  }
}

void Service::Initialize() {
  if (!initialized_)
    initialized_ = CrossPromotionSdk::Callbacks().OnInitialized.Add(
        [this] { std::exchange(OnInitializedEvent, {})(); });
  CrossPromotionSdk::Initialize(sdkKey_, debugMode_, userInformation_);
}
bool Service::IsAvailable() const { return CrossPromotionSdk::IsInitialized(); }

bool Service::IsAdReady(AdType adType) const {
  const auto found = adsTable_.find(adType);
  return found != adsTable_.end() && CrossPromotionSdk::IsLoaded(found->second.type);
}
bool Service::IsAdsShowing(AdType adType) const {
  const auto found = adsTable_.find(adType);
  return found != adsTable_.end() && CrossPromotionSdk::IsShowing(found->second.type);
}

void Service::Register(AdType adType, const std::string&) {
  const auto type = adType == AdType::Banner         ? CrossPromotion::AdType::Banner
                    : adType == AdType::Interstitial ? CrossPromotion::AdType::Interstitial
                    : adType == AdType::Reward       ? CrossPromotion::AdType::Reward
                                                     : CrossPromotion::AdType::None;
  if (type == CrossPromotion::AdType::None) {
    // None is passed over in silence; only a type without a counterpart is an error.
    if (adType != AdType::None)
      engine::LogError("There is no type for " + std::string(EnumName(adType)) + "!");
    return;
  }
  const auto [place, isNew] =
      adsTable_.try_emplace(adType, Unit{.type = type, .watchedTime = LocalNow()});
  // A second registration must not listen again, or each event would be handled twice.
  if (!isNew) return;
  // The handlers keep a reference to this unit, so the table must not move its elements.
  Listen(adType, place->second);
  // Only this type is fetched ahead; the others load when Show finds them not ready.
  if (adType == AdType::Interstitial) LoadAd(adType);
}

void Service::Listen(AdType adType, Unit& unit) {
  const bool isBanner = adType == AdType::Banner;  // has more patience
  const int mostRetries = isBanner ? 3 : 2;
  constexpr float kRetryDelay = 2;  // seconds
  auto& events = CrossPromotionSdk::Callbacks().Of(unit.type);
  unit.handlers = {events.OnLoaded.Add([&unit](const AdInfo&) { unit.retryAttempt = 0; }),
                   events.OnLoadFailed.Add([=, &unit](const AdError&) {
                     // Counts the retries since the last success. A banner gets three, after 2, 4
                     // and 6 seconds, the others two, after 2 seconds each.
                     if (unit.retryAttempt == mostRetries) {
                       unit.retryAttempt = 0;  // until somebody asks again
                       return;
                     }
                     ++unit.retryAttempt;
                     unit.retry = Run::After(kRetryDelay * float(isBanner ? unit.retryAttempt : 1),
                                             [type = unit.type] { CrossPromotionSdk::Load(type); });
                   }),
                   events.OnDisplayFinished.Add([adType, &unit](const AdInfo&) {
                     // An interstitial is answered when it closes, the others as soon as they have
                     // been seen to the end.
                     if (adType != AdType::Interstitial) Answer(adType, unit, true, false);
                   }),
                   events.OnDisplayClosed.Add([adType, &unit](const AdInfo&) {
                     // A reward closed early answers false and canceled. Closed after its end, it
                     // has been answered already, and this does nothing. An interstitial answers
                     // true and canceled.
                     Answer(adType, unit, adType == AdType::Interstitial, true);
                   }),
                   events.OnFallback.Add([adType, &unit] {
                     if (const auto fallback = std::exchange(unit.fallback, {})) {
                       // The fallback takes over the request, so the result is dropped. Both are
                       // cleared before the call, which leaves the unit free for a new Show from
                       // inside it.
                       unit.result = {};
                       fallback();
                     } else {
                       Answer(adType, unit, false, false);
                     }
                   })};
}

void Service::Answer(AdType adType, Unit& unit, bool success, bool canceled) {
  unit.fallback = {};
  // Emptied before the call, so the callback may itself call Show and leave a new result here.
  if (const auto result = std::exchange(unit.result, {})) result(success, canceled, adType);
}

void Service::Show(AdType adType, ResultCallback result, FallbackCallback fallback, std::any) {
  const auto found = adsTable_.find(adType);
  if (!IsAvailable() || found == adsTable_.end()) {
    // The fallback comes first; the result hears of the failure only when there is none.
    if (fallback)
      fallback();
    else if (result)
      result(false, false, adType);
    return;
  }
  Unit& unit = found->second;
  if (CrossPromotionSdk::IsShowing(unit.type)) {
    // Turned away before the unit is touched: it still holds the callbacks of the advertisement on
    // the screen.
    if (result) result(false, false, adType);
    return;
  }
  // Stored before the SDK is called, so that an event raised during its Show finds them.
  unit.result = std::move(result);
  unit.fallback = std::move(fallback);
  // Asked beforehand, since showing may change the answer.
  const bool wasReady = IsAdReady(adType);
  CrossPromotionSdk::Show(unit.type);
  if (CrossPromotionSdk::IsShowing(unit.type)) {
    unit.watchedTime = LocalNow();
    if (adType == AdType::Banner) Tell(GameEvent::ShowBannerEvent());
  }
  if (!wasReady) LoadAd(adType);  // for the next time
}

void Service::LoadAd(AdType adType) {
  const auto found = adsTable_.find(adType);
  if (found != adsTable_.end()) CrossPromotionSdk::Load(found->second.type);
}

void Service::CloseAds(AdType adType) {
  const auto found = adsTable_.find(adType);
  if (found == adsTable_.end()) return;
  // Also asked beforehand: after Close the banner no longer counts as showing. The event is fired
  // only for a banner that was really there.
  const bool hides = adType == AdType::Banner && IsAdsShowing(adType);
  CrossPromotionSdk::Close(found->second.type);
  if (hides) Tell(GameEvent::HideBannerEvent());
}

engine::DateTime Service::GetWatchedTime(AdType adType) const {
  // A banner or an unregistered type gives the present time. The others give the start of their
  // last showing or, before the first one, the time of their registration.
  const auto found = adsTable_.find(adType);
  return adType == AdType::Banner || found == adsTable_.end() ? LocalNow()
                                                              : found->second.watchedTime;
}

}  // namespace Orvelle::Ads
