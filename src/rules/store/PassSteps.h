#pragma once

#include <algorithm>

#include "data/records/progress/PassEventData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"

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
