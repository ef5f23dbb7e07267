#pragma once

#include "foundation/ui/UEPopup.h"

// The player's new level and what it brought.
class LevelUpPop : public UEPopup {
 public:
  static LevelUpPop* ShowPop(int beforeLv, int afterLv, int bonusJewel, int skillBook, int mP);
};
