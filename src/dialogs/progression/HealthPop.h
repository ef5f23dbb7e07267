#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// Offers the fallen hero another try.
class HealthPop : public UEPopup {
 public:
  static void ShowPop(std::function<void(bool revived)> onAnswer);
};
