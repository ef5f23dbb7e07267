#pragma once

#include <memory>
#include <vector>

#include "engine/math/BigInteger.h"

struct RewardData;

// What the stages skipped by a rebirth pay.
struct RebirthReward {
  int64_t exp = 0;
  engine::BigInteger coin = 0;
  int jumpStage = 0;  // stages skipped
  std::vector<std::shared_ptr<RewardData>> equipList;
};
