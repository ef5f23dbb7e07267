/*
 * Declares a dialog that returns nothing: its caller goes on through onFinish.
 */
#pragma once

#include <functional>
#include <memory>

#include "foundation/ui/UEPopup.h"

struct RebirthReward;

// What a rebirth paid.
class RebirthRewardPop : public UEPopup {
 public:
  // The callback may be empty.
  static void ShowPop(std::shared_ptr<RebirthReward> reward, std::function<void(bool)> onFinish);
};
