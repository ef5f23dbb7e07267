#pragma once

#include <memory>
#include <vector>

#include "data/records/SpecRecord.h"
#include "data/spec/StageRows.h"

struct RewardData;

// What a raid pays.
struct RaidRewardData : SpecRecord<RaidRewardMetaData> {
  explicit RaidRewardData(int id);

  // `remainHpRate`: what the boss was left with.
  std::vector<std::shared_ptr<RewardData>> OpenChestRaidRewards(RaidRewardType mvpType,
                                                                float remainHpRate) const;
};
