#pragma once

#include "foundation/core/GameObjectSingleton.h"

// The coins that can be picked up every now and then.
class CoinBonus : public GameObjectSingleton<CoinBonus> {
 public:
  void ShowGuideObj();
};
