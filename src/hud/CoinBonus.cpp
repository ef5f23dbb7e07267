#include "hud/CoinBonus.h"

#include "foundation/core/NotBuilt.h"

void CoinBonus::ShowGuideObj() { NotBuilt("points at the coin bonus"); }
