#pragma once

#include "foundation/ui/UEPopup.h"

// The returning player's quests.
class ReturnJourneyPop : public UEPopup {
 public:
  static void ReservePop();  // now if it is open, else when the main screen is free
};
