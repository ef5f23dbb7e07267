/*
 * Neither opens nor queues a dialog: both methods only call NotBuilt, and ShowPop returns null to
 * its caller.
 */
#include "dialogs/liveops/EventComebackAttendancePop.h"

#include "foundation/core/NotBuilt.h"

EventComebackAttendancePop* EventComebackAttendancePop::ShowPop() {
  NotBuilt("shows the days and their rewards");
  return nullptr;
}

void EventComebackAttendancePop::ReservePopup() { NotBuilt("queues the attendance of returning players"); }
