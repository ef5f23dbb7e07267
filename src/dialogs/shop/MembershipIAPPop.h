#pragma once

class OfferPop;

// The offer of the next grade's special chest.
struct MembershipIAPPop {
  static OfferPop* ShowPop();  // null when every grade is bought
  static void ReservePopup();  // the main screen shows it when it is free
};
