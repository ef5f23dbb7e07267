#pragma once

#include "foundation/core/GameObjectSingleton.h"

// Leads a beginner who is stuck to what makes the hero stronger.
class BeginerUI : public GameObjectSingleton<BeginerUI> {
 public:
  static void Show();
};
