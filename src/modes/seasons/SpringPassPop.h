#pragma once

#include "dialogs/shop/PassPop.h"

struct PassEventData;

// The season's pass of the spring.
class SpringPassPop : public PassPop {
 public:
  static SpringPassPop* ShowPop(std::shared_ptr<PassEventData> springPassData,
                                OnRefresh onRefresh = {});

 private:
  int64_t Progress() const override;
};
