#pragma once

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

// The hub of the running events.
class EventPop : public UEPopup {
 public:
  static void ShowPop(GameEventType newEventType);
};
