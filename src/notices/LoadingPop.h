#pragma once

#include "foundation/ui/UEPopup.h"

// Holds all touches off while the game waits for an answer. Not counted: one HidePop ends it,
// whoever showed it.
class LoadingPop : public UEPopup {
 public:
  // `isLock` holds back the periodic refresh too, so that it can't run into a purchase.
  static void ShowPop(bool isLock = false);
  static void HidePop();
  static bool IsShown() { return static_cast<bool>(instance); }

  void OnEnable() override {}
  void OnDisable() override {}

 private:
  static inline Ref<LoadingPop> instance;
};
