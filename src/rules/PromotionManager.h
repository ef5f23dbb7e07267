#pragma once

#include "foundation/core/GameObjectSingleton.h"

// The boosts that run on the player's server now, each as an extra share: 0.5 is half as much
// again.
class PromotionManager : public GameObjectSingleton<PromotionManager> {
 public:
  Event<> UpdatedPromotionDelegate;
  float expPromotion = 0, coinPromotion = 0, stonePromotion = 0;
  float ExpPromotion() const { return expPromotion; }
  float CoinPromotion() const { return coinPromotion; }
  float StonePromotion() const { return stonePromotion; }

  void LoadPromotion();
  void Tick() override;

 private:
  float timeTicker = 0;
};
