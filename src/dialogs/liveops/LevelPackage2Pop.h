/*
 * Declares a dialog that is opened through its static ShowPop, which can return null.
 */
#pragma once

#include "dialogs/liveops/LevelPackagePop.h"

class LevelPackage2Pop : public LevelPassPop {
 public:
  static LevelPackage2Pop* ShowPop();
};
