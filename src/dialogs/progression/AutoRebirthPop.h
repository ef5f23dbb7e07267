#pragma once

#include "foundation/ui/UEPopup.h"

// Counts down to a rebirth that the camp's helper begins.
class AutoRebirthPop : public UEPopup {
 public:
  static inline Ref<AutoRebirthPop> Instance;  // the open one
};
