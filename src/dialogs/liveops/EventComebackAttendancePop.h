#pragma once

#include "foundation/ui/UEPopup.h"

// Rewards a returning player day by day.
class EventComebackAttendancePop : public UEPopup {
 public:
  static EventComebackAttendancePop* ShowPop();
  static void ReservePopup();  // queues it on the main screen
};
