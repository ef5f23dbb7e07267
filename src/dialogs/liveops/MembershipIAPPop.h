#pragma once

#include "foundation/ui/UEPopup.h"

// The offer of the next membership grade.
class MembershipIAPPop : public UEPopup {
 public:
  static MembershipIAPPop* ShowPop();  // null when every grade is bought
  static void ReservePopup();          // the main screen shows it when it is free
};
