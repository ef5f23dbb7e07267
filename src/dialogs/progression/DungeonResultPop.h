/*
 * Declares a popup opened through one static call, which takes the dungeon type, rewards, count
 * and jewels.
 */
#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

struct RewardData;

// What a dungeon paid.
class DungeonResultPop : public UEPopup {
 public:
  static void ShowPop(DungeonType type, const std::vector<std::shared_ptr<RewardData>>& rewards,
                      int64_t count, int jewel);
};
