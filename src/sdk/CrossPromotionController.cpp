/*
 * Opens a session, then takes each placement through request, resource, display, close and the
 * next load. Initialize fetches the ratios that Show rolls against; Load fills adInfoTable_ and
 * the resources; Show needs both, and otherwise calls the fallback. loading_ marks the types with
 * a load under way and isAsking_ an unanswered session, so that neither is started twice. State is
 * updated before listeners are told, because they may call straight back in.
 */
#include "sdk/CrossPromotionController.h"

#include "engine/app/App.h"
#include "engine/math/Random.h"
#include "sdk/CrossPromotionConfig.h"

namespace Orvelle::CrossPromotion {

namespace {

constexpr const char* kName = "[OrvelleCrossPromotion.Controller] ";

void LogEvent(const char* event, AdType type, const std::string& more = "") {
  DebugInfo(std::string(kName) + event + " / AdType: " + std::string(EnumName(type)) + more);
}

}  // namespace

CrossPromotionController::CrossPromotionController(
    const std::string& url, const std::string& adKey,
    std::shared_ptr<const UserId::IUserInformation> userInformation,
    CrossPromotionCallbacks& callbacks)
    : networks_(url, adKey, std::move(userInformation)), callbacks_(callbacks) {}

void CrossPromotionController::Initialize() {
  if (IsInitialized()) return DebugError(std::string(kName) + "Already initialized");
  if (isAsking_) return;
  isAsking_ = true;
  networks_.SendSession(
      WhileAlive([this](const AdPlacementRatio& ratio) {
        isAsking_ = false;
        ratio_ = ratio;
        callbacks_.OnInitialized();
      }),
      // Those who listen now: a later one waits for a later answer.
      WhileAlive([this, told = callbacks_.OnInitializeFailed](const AdError& error) {
        isAsking_ = false;
        told(error);
      }));
}

// The pointer leads into the table and holds only until the entry is erased, so copy the AdInfo
// before anything that may remove it.
const AdInfo* CrossPromotionController::Find(AdType type) const {
  const auto found = adInfoTable_.find(type);
  return found == adInfoTable_.end() ? nullptr : &found->second;
}

bool CrossPromotionController::IsLoaded(AdType type) const {
  const AdInfo* ad = Find(type);
  return ad && resources_.GetResource(*ad);
}

void CrossPromotionController::Load(AdType type) {
  if (type == AdType::None) return;
  if (IsLoaded(type)) {
    LogEvent("InvokeAdLoadedEvent", type);
    return callbacks_.Of(type).OnLoaded(AdInfo(*Find(type)));
  }
  // A second Load while one is under way joins it: the listeners hear its one result.
  if (!loading_.insert(type).second) return;
  networks_.SendRequest(type, WhileAlive([this, type](const std::map<AdType, AdInfo>& ads) {
                          // An answer may carry ads for several placements; they are stored here,
                          // but only the requested type goes on to fetch its resource.
                          for (const auto& [placement, ad] : ads) {
                            // What is on the screen stays the placement's until it is closed.
                            if (!IsShowing(placement)) adInfoTable_[placement] = ad;
                          }
                          OnRequested(type);
                        }),
                        WhileAlive([this, type](const AdError& e) { OnLoadFailed(type, e); }));
}

void CrossPromotionController::OnRequested(AdType type) {
  const AdInfo* found = Find(type);
  if (!found) return OnLoadFailed(type, {AdErrorType::NoAdData, "No advertisement data."});
  const AdInfo ad = *found;
  resources_.LoadResource(ad, WhileAlive([this, type, ad] {
                            loading_.erase(type);
                            networks_.Log("loaded", ad);
                            LogEvent("InvokeAdLoadedEvent", ad.PlacementType);
                            callbacks_.Of(type).OnLoaded(ad);
                          }),
                          WhileAlive([this, type, ad](const AdError& error) {
                            RemoveAdInfo(ad);
                            OnLoadFailed(type, error);
                          }));
}

void CrossPromotionController::OnLoadFailed(AdType type, const AdError& error) {
  // Cleared before the listeners hear of the failure; otherwise Load would turn away a retry made
  // from OnLoadFailed.
  loading_.erase(type);
  LogEvent("InvokeAdLoadFailedEvent", type,
           " / ErrorType: " + std::string(EnumName(error.ErrorType)) +
               " / ErrorMessage: " + error.Message);
  callbacks_.Of(type).OnLoadFailed(error);
}

bool CrossPromotionController::RollDiceToShow(AdType type) const {
  // Without a ratio there has been no session answer yet, so nothing shows. With a ratio of 30, a
  // roll of 29 passes and 30 does not.
  if (!ratio_) return false;
  const int roll = engine::Random::Range(0, 100), ratio = ratio_->Of(type);
  LogEvent("RollDiceToShow", type,
           " / Dice result: " + std::to_string(roll) + " < " + std::to_string(ratio));
  return roll < ratio;
}

void CrossPromotionController::Fallback(AdType type) {
  LogEvent("InvokeAdFallbackEvent", type);
  callbacks_.Of(type).OnFallback();
}

void CrossPromotionController::Show(AdType type) {
  if (type == AdType::None || IsShowing(type)) return;
  if (!RollDiceToShow(type) || !IsLoaded(type)) return Fallback(type);
  const AdInfo ad = *Find(type);
  // The callbacks hold their own copy of the AdInfo, since closing erases the table entry. The
  // resource can be dereferenced because IsLoaded has just found it.
  const AdShowing showing{
      .ad = ad,
      .resource = *resources_.GetResource(ad),
      .onFinished = WhileAlive([this, ad] {
        LogEvent("InvokeAdDisplayFinishedEvent", ad.PlacementType);
        callbacks_.Of(ad.PlacementType).OnDisplayFinished(ad);
      }),
      .onClosed = WhileAlive([this, ad] { OnClosed(ad); }),
      .log = WhileAlive([this, ad](const std::string& what) { networks_.Log(what, ad); })};
  // Asked before the postback and the impression go out, so that an ad without room is not
  // reported as seen.
  if (!ui_.HasRoom(showing)) return Fallback(type);
  if (!ad.ImpressionPostbackUrl.empty())
    CrossPromotionNetworks::LogPostback(ad.ImpressionPostbackUrl);
  networks_.Log("impression", ad);
  if (!ui_.Show(showing)) Fallback(type);
}

bool CrossPromotionController::IsShowing(AdType type) const { return ui_.IsShowing(type); }
void CrossPromotionController::Close(AdType type) { ui_.Close(type); }

void CrossPromotionController::OnClosed(const AdInfo& ad) {
  // The shown ad is dropped first, so that the Load below asks for a new one instead of finding
  // this one ready.
  RemoveAdInfo(ad);
  LogEvent("InvokeAdDisplayClosedEvent", ad.PlacementType);
  callbacks_.Of(ad.PlacementType).OnDisplayClosed(ad);
  if (!engine::App::Quitting()) Load(ad.PlacementType);
}

// The argument must not refer into adInfoTable_: the erase would destroy it before RemoveResource
// reads it. The callers here pass copies.
void CrossPromotionController::RemoveAdInfo(const AdInfo& ad) {
  adInfoTable_.erase(ad.PlacementType);
  resources_.RemoveResource(ad);
}

}  // namespace Orvelle::CrossPromotion
