/*
 * Answers false through the callback at once, without opening a dialog.
 */
#include "dialogs/progression/HealthPop.h"

#include "foundation/core/NotBuilt.h"

void HealthPop::ShowPop(std::function<void(bool)> onAnswer) {
  NotBuilt("offer another try");
  if (onAnswer) onAnswer(false);
}
