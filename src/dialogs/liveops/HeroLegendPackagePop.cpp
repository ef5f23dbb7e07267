/*
 * Queues no dialog: ReservePopup only calls NotBuilt and returns nothing.
 */
#include "dialogs/liveops/HeroLegendPackagePop.h"

#include "foundation/core/NotBuilt.h"

void HeroLegendPackagePop::ReservePopup() { NotBuilt("offers the package"); }
