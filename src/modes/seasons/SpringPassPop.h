#pragma once

#include "modes/seasons/ForestPassPop.h"

// The season's pass of the spring.
class SpringPassPop : public ForestPassPop {
 public:
  static SpringPassPop* ShowPop(std::shared_ptr<PassEventData> springPassData,
                                OnRefresh onRefresh = {});
};
