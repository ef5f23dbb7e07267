/*
 * Hands the request to NotBuilt with a short description and ignores its arguments.
 */
#include "dialogs/progression/DungeonResultPop.h"

#include "foundation/core/NotBuilt.h"

void DungeonResultPop::ShowPop(DungeonType, const std::vector<std::shared_ptr<RewardData>>&,
                               int64_t, int) {
  NotBuilt("show what a dungeon paid");
}
