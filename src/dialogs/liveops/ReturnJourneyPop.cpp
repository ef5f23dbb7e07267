/*
 * Shows and queues nothing: ReservePop only calls NotBuilt.
 */
#include "dialogs/liveops/ReturnJourneyPop.h"

#include "foundation/core/NotBuilt.h"

void ReturnJourneyPop::ReservePop() { NotBuilt("shows the next step of the journey"); }
