/*
 * Declares the popup that lists a dungeon's pay once it has opened.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "dialogs/growth/RewardsPop.h"

// What a dungeon paid. Closes by itself.
class DungeonResultPop : public RewardListPop {
 public:
  static DungeonResultPop* ShowPop(DungeonType type,
                                   const std::vector<std::shared_ptr<RewardData>>& rewards,
                                   int64_t count, int jewel);
  void OnCompleteShow() override;

 private:
  // Set by ShowPop, read when the opening animation has ended.
  std::vector<std::shared_ptr<RewardData>> rewards;
};
