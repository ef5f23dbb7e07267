#pragma once

#include "engine/engine.h"

// Opens the help book at its page.
class InfoBtnUI : public Component {
 public:
  void OnClickInfo();

  int infoID = 0;
};
