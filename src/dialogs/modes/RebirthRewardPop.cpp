/*
 * Shows no dialog, but calls onFinish with true at once, if there is one.
 */
#include "dialogs/modes/RebirthRewardPop.h"

#include "foundation/core/NotBuilt.h"

void RebirthRewardPop::ShowPop(std::shared_ptr<RebirthReward>, std::function<void(bool)> onFinish) {
  NotBuilt("show what a rebirth paid");
  if (onFinish) onFinish(true);
}
