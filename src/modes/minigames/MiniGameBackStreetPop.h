#pragma once

#include "modes/DrawShopPop.h"

// The black market: soul stones for who knows what.
class MiniGameBackStreetPop : public DrawShopPop {
 public:
  static MiniGameBackStreetPop* ShowPop();
  int64_t Balance() const override;

 private:
  void Use(int64_t amount) override;
  std::vector<std::shared_ptr<RewardData>> Rewards(int count) const override;
  CurrencyLocation Location() const override { return CurrencyLocation::BACK_STREET; }
  void SayTooLittle() const override;
};
