/*
 * Neither opens nor queues an offer: both methods call NotBuilt, and ShowPop returns null.
 */
#include "dialogs/liveops/MembershipIAPPop.h"

#include "foundation/core/NotBuilt.h"

MembershipIAPPop* MembershipIAPPop::ShowPop() {
  NotBuilt("offers the next membership grade");
  return nullptr;
}
void MembershipIAPPop::ReservePopup() { NotBuilt("queues the membership offer"); }
