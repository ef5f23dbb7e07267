#pragma once

#include "foundation/ui/UEPopup.h"

// The second package that pays with the levels reached.
class LevelPackage2Pop : public UEPopup {
 public:
  static LevelPackage2Pop* ShowPop();
};
