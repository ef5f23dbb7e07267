#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "rules/store/PassSteps.h"

namespace {

std::shared_ptr<PassEventData> ActivePass(const DataManager& data, PassEventType type) {
  for (const auto& pass : data.passEvents)
    if (pass->metaData && pass->metaData->type == type && PassRuns(*pass->metaData)) return pass;
  return nullptr;
}

// A season may start over every week. What was bought for it stays bought.
template <class Record>
void Restart(DataManager& data, PassEventType type) {
  const auto old = data.passEvents;
  for (const auto& pass : old)
    if (pass->metaData && pass->metaData->type == type && !PassRuns(*pass->metaData)) {
      const RewardList left = TakeLeft(*pass);
      if (left.empty()) continue;
      Append(leftInPasses, left);
      data.SaveData(RewardManager::SaveRewards(left, CurrencyLocation::EVENT_7));
    }
  std::erase_if(data.passEvents,
                [&](const auto& pass) { return pass->metaData && pass->metaData->type == type; });
  for (const auto& row : SpecDataManager::Instance()->PassEvents()) {
    if (row.type != type || !PassRuns(row)) continue;
    const auto pass = NewPass<Record>(row);
    for (const auto& before : old)
      if (before->id == row.id) pass->vip = before->vip, pass->vvip = before->vvip;
    data.passEvents.push_back(pass);
  }
}

// The quests of other passes that run go on.
void RestartQuests(const DataManager& data, PassEventType type) {
  for (const auto& pass : data.passEvents)
    if (pass->metaData && pass->metaData->type == type)
      QuestManager::ResetEventQuests(pass->metaData->set_id);
}

}  // namespace

std::shared_ptr<PassEventData> DataManager::ForestPassData() const {
  return ActivePass(*this, PassEventType::FOREST);
}
std::shared_ptr<PassEventData> DataManager::FrozenPassData() const {
  return ActivePass(*this, PassEventType::FROZEN);
}
std::shared_ptr<PassEventData> DataManager::SpringPassData() const {
  return ActivePass(*this, PassEventType::SPRING);
}
std::shared_ptr<PassEventData> DataManager::RaidPassData() const {
  return ActivePass(*this, PassEventType::RAID);
}

void DataManager::Reset7DayPassEvent() {
  Restart<PassEventData>(*this, PassEventType::EVENT_7);
  RestartQuests(*this, PassEventType::EVENT_7);
  SaveData(DataType::PassEvent | DataType::Quest);
}

void DataManager::ResetForestPassEvent() {
  Restart<::ForestPassData>(*this, PassEventType::FOREST);
  SaveData(DataType::PassEvent | DataType::Hero);
}

void DataManager::ResetFrozenPassEvent() {
  Restart<::ForestPassData>(*this, PassEventType::FROZEN);
  SaveData(DataType::PassEvent | DataType::Hero);
}

void DataManager::ResetSpringPassEvent() {
  Restart<::ForestPassData>(*this, PassEventType::SPRING);
  SaveData(DataType::PassEvent | DataType::Hero);
}

void DataManager::ResetRaidPassEvent() {
  Restart<::ForestPassData>(*this, PassEventType::RAID);
  user->raidAccToken = 0;
  SaveData(DataType::PassEvent | DataType::User);
}

void DataManager::ResetMazePassEvent() {
  Restart<PassEventData>(*this, PassEventType::EVENT_MAZE_S2);
  RestartQuests(*this, PassEventType::EVENT_MAZE_S2);
  user->mazeS2 = 0;
  SaveData(DataType::PassEvent | DataType::Quest | DataType::User);
}
