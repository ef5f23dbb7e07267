#pragma once

#include "foundation/ui/UEPopup.h"

// Darkens the whole screen for a moment and clears it again by itself. Nothing closes it early but
// HidePopup.
class BlackOutPop : public UEPopup {
 public:
  static inline Ref<BlackOutPop> instance;

  static void ShowPopup();  // nothing while one is under way
  static void HidePopup();

  void Tick() override {}  // only the dark fades, and by itself; no key closes it

 private:
  Routine ActionBlackOutPop();
  Routine Clear(float seconds);
};
