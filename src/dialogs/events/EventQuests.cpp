/*
 * Finds the quests of an event by set id and turns each into a Goal that a list can show and
 * claim. The quests are shared with the player's data, not copied, so a claim marks the record
 * itself.
 */
#include "dialogs/events/EventQuests.h"

#include <algorithm>

#include "foundation/text/StringUtil.h"
#include "rules/store/DataManager.h"

std::vector<std::shared_ptr<QuestData>> EventQuests(int setId) {
  std::vector<std::shared_ptr<QuestData>> quests;
  for (const auto& quest : Data().quests)
    if (quest->metaData && quest->metaData->set_id == setId) quests.push_back(quest);
  std::sort(quests.begin(), quests.end(),
            [](const auto& a, const auto& b) { return a->id < b->id; });
  return quests;
}

bool HasEventQuestReward(int setId, int day) {
  const auto quests = EventQuests(setId);
  return std::any_of(quests.begin(), quests.end(), [day](const auto& quest) {
    // target_key is the day a quest opens: on day 3, quests of days 1 to 3 count and one of day 4
    // does not, even if done.
    return quest->IsDone() && !quest->rewarded && quest->metaData->target_key <= day;
  });
}

// The quest must have metaData.
Goal GoalOfEvent(const std::shared_ptr<QuestData>& quest, CurrencyLocation location) {
  const QuestMetaData& row = *quest->metaData;
  Goal goal;
  goal.reward = std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count);
  goal.title = StringUtil::Format(row.GetName(), StringUtil::Grouped(quest->Max()));
  goal.current = std::min(quest->cur, quest->Max());
  goal.target = quest->Max();
  // rewarded is tested first, as a claimed quest may still count as done.
  goal.state = quest->rewarded ? Goal::Finished : quest->IsDone() ? Goal::Claimable : Goal::Running;
  // Holds its own pointers to the quest and reward, so it works after the goal is gone. It doesn't
  // check the state, so run it just for a claimable goal. What was saved is added to the flags
  // already in changed.
  goal.claim = [quest, reward = goal.reward, location](DataType& changed) {
    quest->rewarded = true;
    auto rewards = RewardManager::GetReward(reward);
    changed |= RewardManager::SaveRewards(rewards, location);
    return rewards;
  };
  return goal;
}
