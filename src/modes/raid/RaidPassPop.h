/*
 * Declares the raid pass dialog, which adds its own opening and progress to PassPop.
 */
#pragma once

#include "dialogs/shop/PassPop.h"

struct PassEventData;

// The pass of the raids.
class RaidPassPop : public PassPop {
 public:
  static RaidPassPop* ShowPop(std::shared_ptr<PassEventData> raidPassData,
                              OnRefresh onRefresh = {});

 private:
  int64_t Progress() const override;
};
