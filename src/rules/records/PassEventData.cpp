/*
 * Ties a pass and its rewards to their spec rows by id and works out the pass's points.
 */
#include "data/records/progress/PassEventData.h"

#include <algorithm>

#include "data/records/progress/QuestData.h"
#include "data/spec/SpecDataManager.h"
#include "rules/store/DataManager.h"

PassRewardData::PassRewardData(const PassRewardMetaData* row) : id(row->id) { metaData = row; }

void PassRewardData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetPassRewardMetaData(id);
}

PassEventData::PassEventData(const PassEventMetaData* row) : id(row->id) { metaData = row; }

void PassEventData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetPassEventMetaData(id);
  for (auto& reward : passRewards) reward->UpdateSpecData();
  // Has to follow the refresh above, which may leave a reward without a row.
  std::erase_if(passRewards, [](const auto& reward) { return !reward->metaData; });
}

void PassEventData::UpdatePoint() {
  const auto& quests = Data().Quests();
  const auto claimed = std::count_if(quests.begin(), quests.end(), [&](const auto& quest) {
    return quest->rewarded && quest->metaData && quest->metaData->set_id == metaData->set_id;
  });
  // Counted afresh each time, so repeated calls do not add up. With 10 points a quest, 3 claimed
  // and a vip_point of 50, vip alone gives 80.
  point = metaData->quest_point * static_cast<int>(claimed) + (vip ? metaData->vip_point : 0) +
          (vvip ? metaData->vvip_point : 0);
}
