/*
 * Shows no dialog, but calls onFinish with true at once if given.
 */
#include "dialogs/modes/TrainingResultPop.h"

#include "foundation/core/NotBuilt.h"

void TrainingResultPop::ShowPop(bool, int, std::function<void(bool)> onFinish) {
  NotBuilt("show the damage that was reached");
  if (onFinish) onFinish(true);
}
