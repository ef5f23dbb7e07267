#pragma once

#include "foundation/ui/UEPopup.h"

// Welcomes a player who was away.
class ComeBackPop : public UEPopup {
 public:
  static ComeBackPop* ShowPop();
};
