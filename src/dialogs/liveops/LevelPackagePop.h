#pragma once

#include "foundation/ui/UEPopup.h"

// The first package that pays with the levels reached.
class LevelPackagePop : public UEPopup {
 public:
  static LevelPackagePop* ShowPop();
};
