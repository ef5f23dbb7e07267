/*
 * Finds the passes that run now, and starts seasons over. Each reset goes through Restart, which
 * pays what the ending passes still owe, drops them and makes new ones from the rows that run
 * today. The payment steps answer with the data types they touched, so that the caller can save
 * everything in one go. RenewPasses is the entry that checks which seasons are over; forest,
 * frozen and spring passes aren't among those it restarts.
 */
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "rules/PassGifts.h"
#include "rules/QuestManager.h"
#include "rules/store/DataManager.h"
#include "rules/store/PassSteps.h"

namespace {

std::shared_ptr<PassEventData> ActivePass(const DataManager& data, PassEventType type) {
  for (const auto& pass : data.passEvents)
    if (pass->metaData && pass->metaData->type == type && PassRuns(*pass->metaData)) return pass;
  return nullptr;
}

// A season may start over every week. What was bought for it stays bought. The caller saves the
// passes, and what this answers.
template <class Record>
DataType Restart(DataManager& data, PassEventType type) {
  // A copy of the list, since the originals are erased below while their vip and vvip are still to
  // be carried over to a new pass with the same id. The payment has to come before the erasing, as
  // it needs the old records.
  const auto old = data.passEvents;
  DataType changed = DataType::PassEvent;
  for (const auto& pass : old)
    if (pass->metaData && pass->metaData->type == type) changed |= data.PayLeft(*pass);
  std::erase_if(data.passEvents,
                [&](const auto& pass) { return pass->metaData && pass->metaData->type == type; });
  for (const auto& row : SpecDataManager::Instance()->PassEvents()) {
    if (row.type != type || !PassRuns(row)) continue;
    const auto pass = NewPass<Record>(row);
    for (const auto& before : old)
      if (before->id == row.id) pass->vip = before->vip, pass->vvip = before->vvip;
    data.passEvents.push_back(pass);
  }
  return changed;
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

// The seasons' own passes are paid with the prize of their week.
DataType DataManager::PayLeft(PassEventData& pass) {
  const bool isRaid = pass.metaData->type == PassEventType::RAID;
  const RewardList left = TakeReached(pass, isRaid ? AccRaidToken() : pass.point);
  if (left.empty()) return {};
  Append(leftInPasses, left);
  return RewardManager::SaveRewards(
      left, isRaid ? CurrencyLocation::EVENT_PASS_Raid : CurrencyLocation::EVENT_7);
}

// The gifts of a return journey that nobody can open any more.
DataType DataManager::PayLeftOfJourney() {
  if (!comebackEvent || !comebackEvent->metaData) return {};
  RewardList left;
  for (const auto& step : comebackEvent->passRewards)
    for (const auto& quest : quests)
      if (step->metaData && quest->metaData && quest->IsDone() &&
          quest->metaData->set_id == comebackEvent->metaData->quest_set_id &&
          quest->metaData->step_key == step->metaData->value)
        Append(left, TakeGifts(*step, false, comebackEvent->vvip));
  if (left.empty()) return {};
  Append(leftInPasses, left);
  return DataType::Comeback | RewardManager::SaveRewards(left, CurrencyLocation::COMEBACK_PASS);
}

// A season is restarted when the list holds a pass of its type that doesn't run now. Since Restart
// puts in running passes alone, further calls leave that type as it is until one ends. A type
// without a pass in the list isn't started here.
void DataManager::RenewPasses() {
  if (comebackEvent && !comebackEvent->IsComebackEvent())
    if (const DataType changed = PayLeftOfJourney(); changed != DataType{}) SaveData(changed);
  const auto isOver = [this](PassEventType type) {
    return std::any_of(passEvents.begin(), passEvents.end(), [type](const auto& pass) {
      return pass->metaData && pass->metaData->type == type && !PassRuns(*pass->metaData);
    });
  };
  if (isOver(PassEventType::EVENT_7)) Reset7DayPassEvent();
  if (isOver(PassEventType::EVENT_MAZE_S2)) ResetMazePassEvent();
  if (isOver(PassEventType::RAID)) ResetRaidPassEvent();
}

void DataManager::Reset7DayPassEvent() {
  const auto changed = Restart<PassEventData>(*this, PassEventType::EVENT_7);
  RestartQuests(*this, PassEventType::EVENT_7);
  SaveData(changed | DataType::Quest);
}

void DataManager::ResetForestPassEvent() {
  SaveData(Restart<::ForestPassData>(*this, PassEventType::FOREST) | DataType::Hero);
}

void DataManager::ResetFrozenPassEvent() {
  SaveData(Restart<::ForestPassData>(*this, PassEventType::FROZEN) | DataType::Hero);
}

void DataManager::ResetSpringPassEvent() {
  SaveData(Restart<::ForestPassData>(*this, PassEventType::SPRING) | DataType::Hero);
}

void DataManager::ResetRaidPassEvent() {
  const auto changed = Restart<::ForestPassData>(*this, PassEventType::RAID);
  // Cleared after Restart, which pays the ending pass by AccRaidToken().
  user->raidAccToken = 0;
  SaveData(changed | DataType::User);
}

void DataManager::ResetMazePassEvent() {
  const auto changed = Restart<PassEventData>(*this, PassEventType::EVENT_MAZE_S2);
  RestartQuests(*this, PassEventType::EVENT_MAZE_S2);
  user->mazeS2 = 0;
  SaveData(changed | DataType::Quest | DataType::User);
}
