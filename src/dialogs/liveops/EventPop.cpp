/*
 * Opens no dialog: ShowPop ignores the event type and calls NotBuilt.
 */
#include "dialogs/liveops/EventPop.h"

#include "foundation/core/NotBuilt.h"

void EventPop::ShowPop(GameEventType) { NotBuilt("open the hub of events"); }
