/*
 * Declares the draw shop for raid tokens; its private overrides are reached through the base
 * class, so callers need only ShowPop and Balance.
 */
#pragma once

#include "modes/DrawShopPop.h"

// Takes what raids pay.
class RaidShopPop : public DrawShopPop {
 public:
  static RaidShopPop* ShowPop();
  int64_t Balance() const override;

 private:
  void Use(int64_t amount) override;
  std::vector<std::shared_ptr<RewardData>> Rewards(int count) const override;
  CurrencyLocation Location() const override { return CurrencyLocation::RaidShop; }
  void SayTooLittle() const override;
  bool IsLuckySpecial() const override { return true; }
};
