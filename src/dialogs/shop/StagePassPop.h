#pragma once

#include "dialogs/shop/PassPop.h"

struct PassEventData;

// The road pass: its points come with the stages.
class StagePassPop : public PassPop {
 public:
  static StagePassPop* ShowPop();

 private:
  int64_t Progress() const override;
  std::shared_ptr<PassEventData> eventData;
};
