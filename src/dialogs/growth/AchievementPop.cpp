#include "dialogs/growth/AchievementPop.h"

#include <algorithm>

#include "data/records/AchievementData.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// What counts the claims of a tab.
constexpr QuestID kProgress[] = {QuestID::COMBAT_DONE, QuestID::GROWTH_DONE,
                                 QuestID::CHALLENGE_DONE};

int64_t Laps(const AchievementData& achievement) {
  return achievement.Max() > 0 ? achievement.current / achievement.Max() : 0;
}

// What has to be done, in the words of the quest that counts the same.
std::string TaskOf(const AchievementData& achievement) {
  for (const auto& quest : SpecDataManager::Instance()->Quests())
    if (quest.qid == achievement.metaData->qid)
      return StringUtil::Format(quest.GetName(), achievement.Max());
  return {};
}

std::shared_ptr<RewardData> RewardOf(const AchievementData& achievement, int64_t laps) {
  const AchievementMetaData& row = *achievement.metaData;
  return std::make_shared<RewardData>(row.reward_type, row.reward_key,
                                      laps * int64_t{row.reward_count});
}

}  // namespace

AchievementPop* AchievementPop::ShowPop() {
  auto* pop = GetInstantiateComponent<AchievementPop>();
  if (!pop) return nullptr;
  instance = pop;
  pop->Open();
  return pop;
}

std::vector<Goal> AchievementPop::GoalsOf(int tab) const {
  std::vector<std::shared_ptr<AchievementData>> listed;
  for (const auto& achievement : DataManager::Instance()->achievements)
    if (ToInt(achievement->metaData->term) == tab && achievement->Max() > 0)
      listed.push_back(achievement);
  const QuestID progress = kProgress[tab];
  std::stable_sort(listed.begin(), listed.end(), [progress](const auto& a, const auto& b) {
    return std::pair(a->metaData->qid == progress, a->Rate()) >
           std::pair(b->metaData->qid == progress, b->Rate());
  });
  std::vector<Goal> goals;
  for (const auto& achievement : listed) {
    const int64_t laps = Laps(*achievement);
    Goal goal;
    goal.reward = RewardOf(*achievement, std::max<int64_t>(laps, 1));
    goal.title = achievement->metaData->GetName();
    goal.desc = TaskOf(*achievement);
    goal.current = achievement->current;
    goal.target = achievement->Max();
    goal.state = laps > 0 ? Goal::Claimable : Goal::Running;
    goal.claim = [achievement, progress](DataType& changed) {
      const int64_t count = Laps(*achievement);
      achievement->current -= count * achievement->Max();
      if (achievement->metaData->qid != progress) {
        QuestManager::ReportQuest(progress, count, false, true);
        MissionManager::ReportMission(GuideMissionType::GET_ACHIEVEMNET_REWARD, 1);
      }
      auto rewards = RewardManager::GetReward(RewardOf(*achievement, count));
      changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::Achievement);
      return rewards;
    };
    goals.push_back(std::move(goal));
  }
  return goals;
}

bool AchievementPop::IsHinted() const {
  const auto* missions = MissionManager::Instance();
  return missions && missions->CurGuideMission == GuideMissionType::GET_ACHIEVEMNET_REWARD;
}

UI_CLASS(AchievementPop, GoalListPop) {}
