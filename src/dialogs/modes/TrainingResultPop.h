#pragma once

#include <functional>

#include "foundation/ui/UEPopup.h"

// The damage a second that the hero reached.
class TrainingResultPop : public UEPopup {
 public:
  static void ShowPop(bool isNew, int ranking, std::function<void(bool)> onFinish);
};
