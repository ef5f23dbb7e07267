#pragma once

#include <algorithm>

#include "data/records/progress/PassEventData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

// The steps of passes, for whoever makes or completes their records.

inline bool PassRuns(const PassEventMetaData& row) {
  const DateTime now = ServerTime::UtcNow();
  return row.start <= now && now <= row.end;
}

// Appends the set's steps that lie above the highest one there.
inline void AddPassSteps(NullableList<std::shared_ptr<PassRewardData>>& steps, int set_id) {
  bool any = false;
  int top = 0;
  for (const auto& step : steps)
    if (step->metaData) top = std::max(top, step->metaData->value), any = true;
  if (steps.IsNull()) steps = {};
  for (const auto& row : SpecDataManager::Instance()->PassRewards())
    if (row.set_id == set_id && (!any || row.value > top))
      steps.push_back(std::make_shared<PassRewardData>(&row));
}

template <class Record = PassEventData>
std::shared_ptr<Record> NewPass(const PassEventMetaData& row) {
  auto pass = std::make_shared<Record>(&row);
  AddPassSteps(pass->passRewards, row.set_id);
  return pass;
}

// What these passes have reached and nobody took; paid when they end, told at the next quiet
// moment.
inline RewardList leftInPasses;

inline RewardList TakeLeft(PassEventData& pass) {
  RewardList left;
  if (!pass.metaData) return left;
  const auto type = pass.metaData->type;
  if (type != PassEventType::EVENT_7 && type != PassEventType::EVENT_MAZE_S2 &&
      type != PassEventType::RAID)
    return left;
  const int64_t reached = type == PassEventType::RAID ? Data().AccRaidToken() : pass.point;
  const auto take = [&left](bool& taken, RewardType kind, int key, int count) {
    if (std::exchange(taken, true)) return;
    const auto gifts = RewardManager::GetReward(std::make_shared<RewardData>(kind, key, count));
    left.insert(left.end(), gifts.begin(), gifts.end());
  };
  for (const auto& step : pass.passRewards) {
    if (!step->metaData || step->metaData->value > reached) continue;
    const auto& row = *step->metaData;
    take(step->nR, row.n_reward_type, row.n_reward_key, row.n_reward_count);
    if (pass.vip) take(step->vR, row.v_reward_type, row.v_reward_key, row.v_reward_count);
    if (pass.vvip) take(step->vvR, row.vv_reward_type, row.vv_reward_key, row.vv_reward_count);
  }
  return left;
}
