#pragma once

#include <functional>
#include <memory>
#include <string>

#include "foundation/ui/UEPopup.h"

class OfferPop;
struct TimePackage;

// The offers that are opened where something is missing, or when the main screen is free. All stand
// in the one window of offers.

using OnPackageBought = std::function<void(bool)>;  // told true; the goods are on their way by mail
struct KeyPackagePop {
  static OfferPop* ShowPop(OnPackageBought isBuy = {});
};
struct ScrollPackagePop {
  static OfferPop* ShowPop(OnPackageBought isBuy = {});
};
struct SoulStonePackagePop {
  static OfferPop* ShowPop(OnPackageBought onBuy = {});
};
struct HeroKeyPackagePop {
  static OfferPop* ShowPop(OnPackageBought isBuy = {});
};
struct SweepTicketPackagePop {
  static OfferPop* ShowPop(OnPackageBought isBuy = {});
};
struct TokenPackagePop {  // for the helpers of the camp
  static OfferPop* ShowPop();
};

// Packages around a strong item, after a defeat and for a whole set: whatever the player's list
// holds under that record. Null where nothing can be offered.
struct TimePackagePop {
  static OfferPop* ShowPop(const std::shared_ptr<TimePackage>& data, bool automaticShow);
  static std::string NameOf(const std::shared_ptr<TimePackage>& data);
};

// Memberships that take the place of videos.
struct RoyalClubPop {
  static void ReservePop(int type);  // 0: many videos were watched, 1: the last one has run out
  static OfferPop* ShowPop(bool openInShop);
};

// For how many hours a boost runs.
class RapidPackageEffectPop : public UEPopup {
 public:
  static void ShowPop(int hours);

  Ref<Text> messageText;
};
