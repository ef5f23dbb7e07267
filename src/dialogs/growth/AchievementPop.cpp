/*
 * Fills a goal list with counters that can be claimed again and again, and drives a second counter
 * for each tab with a slider and a reward of its own. The base list asks GoalsOf for its rows and
 * runs a row's claim closure when it is pressed. That closure reports under the tab's kProgress
 * ID, by which ProgressOf finds the second counter. Both kinds pay through Pay, which only marks
 * what changed and leaves saving to its caller.
 */
#include "dialogs/growth/AchievementPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/progress/AchievementData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// What counts the claims of a tab.
constexpr QuestID kProgress[] = {QuestID::COMBAT_DONE, QuestID::GROWTH_DONE,
                                 QuestID::CHALLENGE_DONE};

// Whole targets reached: 250 of 100 gives 2. A target of 0 gives 0 instead of a division by zero.
int64_t Laps(const AchievementData& achievement) {
  return achievement.Max() > 0 ? achievement.current / achievement.Max() : 0;
}

std::shared_ptr<RewardData> RewardOf(const AchievementData& achievement, int64_t laps) {
  const AchievementMetaData& row = *achievement.metaData;
  return std::make_shared<RewardData>(row.reward_type, row.reward_key,
                                      laps * int64_t{row.reward_count});
}

// Tab is an index into kProgress, so it must be 0 to 2. Null means that the tab has no such
// counter, and callers have to check for it.
std::shared_ptr<AchievementData> ProgressOf(int tab) {
  for (const auto& achievement : Data().achievements)
    if (achievement->metaData->qid == kProgress[tab] && achievement->Max() > 0) return achievement;
  return nullptr;
}

// Takes off only the laps paid, so the surplus counts towards the next one: 250 of 100 with 2 laps
// leaves 50.
RewardList Pay(AchievementData& achievement, int64_t laps, DataType& changed) {
  achievement.current -= laps * achievement.Max();
  auto rewards = RewardManager::GetReward(RewardOf(achievement, laps));
  changed |= RewardManager::SaveRewards(rewards, CurrencyLocation::Achievement);
  return rewards;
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
  for (const auto& achievement : Data().achievements)
    if (ToInt(achievement->metaData->term) == tab && achievement->Max() > 0 &&
        achievement->metaData->type == AchievementType::QUEST)
      listed.push_back(achievement);
  // Nearest to done, or furthest past it, comes first; the stable sort keeps equal rates in data
  // order.
  std::stable_sort(listed.begin(), listed.end(),
                   [](const auto& a, const auto& b) { return a->Rate() > b->Rate(); });
  std::vector<Goal> goals;
  for (const auto& achievement : listed) {
    const int64_t laps = Laps(*achievement);
    Goal goal;
    // A goal still running shows the reward of one lap rather than an amount of zero.
    goal.reward = RewardOf(*achievement, std::max<int64_t>(laps, 1));
    goal.title = achievement->metaData->GetName();
    goal.desc = StringUtil::Format(achievement->metaData->GetDesc(),
                                   StringUtil::Grouped(achievement->Max()));
    goal.current = achievement->current;
    goal.target = achievement->Max();
    goal.state = laps > 0 ? Goal::Claimable : Goal::Running;
    // Laps are counted again at the press, since the counter may have moved on after the row was
    // built. The captured pointer keeps the record alive for as long as the closure.
    goal.claim = [achievement, tab](DataType& changed) {
      const int64_t count = Laps(*achievement);
      QuestManager::ReportQuest(kProgress[tab], count, false, true);
      MissionManager::ReportMission(GuideMissionType::GET_ACHIEVEMNET_REWARD, 1);
      return Pay(*achievement, count, changed);
    };
    goals.push_back(std::move(goal));
  }
  return goals;
}

// The base sets each red dot from the tab's goals. This may then only turn dots on, so it has to
// run second.
void AchievementPop::Refresh() {
  GoalListPop::Refresh();
  for (size_t tab = 0; tab < redDots.size(); ++tab)
    if (const auto progress = ProgressOf(int(tab)); progress && progress->IsDone())
      redDots[tab]->SetActive(true);
  const auto progress = ProgressOf(curTab);
  progressSlider->object->Parent()->SetActive(progress != nullptr);
  if (!progress) return;
  progressSlider->value = std::min(1.0f, progress->Rate());
  progressText->text = StringUtil::Percent(progress->Rate() * 100);
  progressRewardUI->SetData(RewardOf(*progress, 1));  // what one press pays
  progressOn->SetActive(progress->IsDone());
  progressOff->SetActive(!progress->IsDone());
}

// Pays one lap a press, unlike the rows, which pay all at once: 25 of 10 leaves 15.
void AchievementPop::OnClickGetProgress() {
  PlayClick();
  const auto progress = ProgressOf(curTab);
  if (!progress || !progress->IsDone()) return;
  DataType changed = DataType::Quest;
  const auto rewards = Pay(*progress, 1, changed);
  Data().SaveData(changed);
  GameManager::RefreshUI();
  Tell(rewards, *progressRewardUI, false);
  Refresh();
}

bool AchievementPop::IsHinted() const {
  const auto* missions = MissionManager::Instance();
  return missions && missions->CurGuideMission == GuideMissionType::GET_ACHIEVEMNET_REWARD;
}

UI_CLASS(AchievementPop, GoalListPop) {
  BIND_FIELDS(progressSlider, progressText, progressRewardUI, progressOn, progressOff)
  BIND_HANDLERS(OnClickGetProgress)
}
