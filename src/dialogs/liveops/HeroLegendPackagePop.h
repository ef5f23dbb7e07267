#pragma once

#include "foundation/ui/UEPopup.h"

// The package with the pieces that a legendary companion still lacks.
class HeroLegendPackagePop : public UEPopup {
 public:
  static void ReservePopup();
};
