#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/spec/PurchaseProductID.h"
#include "foundation/core/GameObjectSingleton.h"
#include "rules/RewardManager.h"

struct PurchaseData;

// The store: prices, buying, and what a bought product contains.
class PurchaseManager : public GameObjectSingleton<PurchaseManager> {
 public:
  static constexpr int MembershipVersion = 2;  // purchases of patrons' chests are counted by it
  static inline Event<PurchaseProductID> LevelPackageBought;

  // Answers exactly once. On success the purchase is on the player's list already; goods that
  // GetPurchaseReward() knows are on their way by mail.
  using Bought = std::function<void(bool success, const std::string& productId,
                                    const std::shared_ptr<PurchaseData>& record)>;
  static void BuyItem(const std::string& productId, Bought onResult);
  static void BuyItem(PurchaseProductID id, Bought onResult);

  static std::string GetProductPrice(const std::string& productId);  // "..." without a price
  static std::string GetProductPrice(PurchaseProductID id);

  static RewardList GetPurchaseReward(int pid);
  static RewardList GetPurchaseReward(PurchaseProductID id) { return GetPurchaseReward(ToInt(id)); }
};
