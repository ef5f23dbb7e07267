#pragma once

#include "dialogs/shop/LevelPackagePop.h"

// The second package, for the levels after the first one's.
class LevelPackage2Pop : public LevelPassPop {
 public:
  static LevelPackage2Pop* ShowPop();
};
