#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// The player's number, and a letter to the support with it.
class NoticsPop : public UEPopup {
 public:
  static NoticsPop* ShowPop();
  void OnClickCS();

  Ref<Text> uidText;
};
