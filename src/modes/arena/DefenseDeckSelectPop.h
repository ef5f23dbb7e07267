#pragma once

#include "modes/LoadoutPop.h"

// With which presets the hero meets those who attack him in the arena.
class DefenseDeckSelectPop : public LoadoutPop {
 public:
  static inline Ref<DefenseDeckSelectPop> Instance;  // the open one
  static DefenseDeckSelectPop* ShowPop();
  void OnClickConfirm();
};
