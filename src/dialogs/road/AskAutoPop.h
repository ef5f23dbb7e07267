#pragma once

#include "foundation/ui/UEPopup.h"

class RewardUI;

// A video brings the dungeon's helper a ticket.
class AskAutoPop : public UEPopup {
 public:
  static AskAutoPop* ShowPop();
  void OnClickShowAd();

  Ref<RewardUI> rewardUI;
};
