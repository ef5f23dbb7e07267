#pragma once

#include "dialogs/shop/LevelPackagePop.h"

class LevelPackage2Pop : public LevelPassPop {
 public:
  static LevelPackage2Pop* ShowPop();
};
