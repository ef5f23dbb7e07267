#pragma once

#include "foundation/ui/UEPopup.h"

// How the first companion joined, told when the party is first looked at.
class PartyCutScenePop : public UEPopup {
 public:
  static PartyCutScenePop* ShowPop();
};
