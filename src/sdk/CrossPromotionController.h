/*
 * Joins the network, resource and screen parts of the promotion service into one client and
 * declares the events by which it answers. The client keeps at most one AdInfo for each AdType and
 * counts as initialized once it holds the placement ratios. Functions that are to be called later
 * go through WhileAlive, which ties them to the life of alive_.
 */
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/scene/Event.h"
#include "sdk/CrossPromotionData.h"
#include "sdk/CrossPromotionNetworks.h"
#include "sdk/CrossPromotionResources.h"
#include "sdk/CrossPromotionUI.h"

namespace Orvelle::CrossPromotion {

// All that a client tells.
struct CrossPromotionCallbacks {
  struct Placement {
    engine::Event<const AdInfo&> OnLoaded, OnDisplayFinished, OnDisplayClosed;
    engine::Event<const AdError&> OnLoadFailed;
    engine::Event<> OnFallback;  // nothing is shown: another network may
  };

  engine::Event<> OnInitialized;
  engine::Event<const AdError&> OnInitializeFailed;
  Placement Banner, Interstitial, Reward;

  // Whatever is neither Banner nor Interstitial gets Reward, None included.
  Placement& Of(AdType type) {
    return type == AdType::Banner ? Banner : type == AdType::Interstitial ? Interstitial : Reward;
  }
};

// A client of the promotion service: one advertisement for each placement, loaded ahead.
class CrossPromotionController {
 public:
  // The callbacks outlive it.
  CrossPromotionController(const std::string& url, const std::string& adKey,
                           std::shared_ptr<const UserId::IUserInformation> userInformation,
                           CrossPromotionCallbacks& callbacks);

  void Initialize();
  // Ratios that are all 0 count too: what matters is that ratio_ holds a value.
  bool IsInitialized() const { return ratio_.has_value(); }
  const std::optional<AdPlacementRatio>& GetAdPlacementRatio() const { return ratio_; }
  void Load(AdType type);
  bool IsLoaded(AdType type) const;
  // Answers by the events, OnFallback included: placements get only their share of shows.
  void Show(AdType type);
  bool IsShowing(AdType type) const;
  void Close(AdType type);

 private:
  template <class F>
  auto WhileAlive(F function) const {
    // The closure has only a weak pointer, so it doesn't prolong alive_, and a late answer is
    // dropped silently. It tests and then calls without holding anything, so it counts on running
    // on the thread that destroys the controller.
    return [alive = std::weak_ptr(alive_), function = std::move(function)](const auto&... values) {
      if (!alive.expired()) function(values...);
    };
  }
  const AdInfo* Find(AdType type) const;
  void OnRequested(AdType type);
  void OnLoadFailed(AdType type, const AdError& error);
  void OnClosed(const AdInfo& ad);
  void Fallback(AdType type);
  void RemoveAdInfo(const AdInfo& ad);
  bool RollDiceToShow(AdType type) const;

  CrossPromotionNetworks networks_;
  CrossPromotionResources resources_;
  CrossPromotionUI ui_;
  CrossPromotionCallbacks& callbacks_;
  std::optional<AdPlacementRatio> ratio_;
  std::map<AdType, AdInfo> adInfoTable_;
  std::set<AdType> loading_;
  bool isAsking_ = false;
  // Only its lifetime matters. A lasting shared_ptr copy elsewhere would keep expired() false
  // after the controller is gone.
  std::shared_ptr<int> alive_ = std::make_shared<int>();
};

}  // namespace Orvelle::CrossPromotion
