/*
 * Turns quest records into the goals that the tabbed list shows, with closures that pay a claim or
 * play a video for a second reward. Milestones are pinned, give no video bonus and don't count for
 * the guide. A claim only adds to the set of changed data, leaving the save to its caller, while
 * the video path saves by itself because it ends later.
 */
#include "dialogs/growth/QuestPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/progress/QuestData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/text/StringUtil.h"
#include "integrations/MaxMediationManager.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

std::shared_ptr<RewardData> RewardOf(const QuestMetaData& row) {
  return std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count);
}

// Quests that belong to a set are left out, as are types other than the two named here.
bool IsListed(const QuestData& quest, QuestTerm term) {
  const QuestMetaData& row = *quest.metaData;
  return row.set_id == 0 && row.term == term &&
         (row.type == QuestType::QUEST || row.type == QuestType::REWARD);
}

// GetReward turns the row's reward into the concrete ones, which are returned for display. The
// caller must still save what was added to changed.
Goal::Rewards Pay(const std::shared_ptr<QuestData>& quest, CurrencyLocation location,
                  DataType& changed) {
  auto rewards = RewardManager::GetReward(RewardOf(*quest->metaData));
  changed |= RewardManager::SaveRewards(rewards, location);
  return rewards;
}

// Once more for a video. It counts whether or not the dialog is still open.
void WatchFor(const std::shared_ptr<QuestData>& quest) {
  WatchRewardVideo(RewardVideoType::QUEST, [quest] {
    // Tests and sets the mark in one step, so a second video for the same quest pays nothing.
    if (std::exchange(quest->rewardedAd, true)) return;
    DataType changed = DataType::Quest | DataType::User;
    auto rewards = Pay(quest, CurrencyLocation::QUEST_AD, changed);
    Data().SaveData(changed);
    RewardsPop::ShowPop(std::move(rewards), nullptr);
    GameManager::RefreshUI();
    if (auto* pop = QuestPop::Instance()) pop->Refresh();
  });
}

}  // namespace

QuestPop* QuestPop::ShowPop() {
  auto* pop = GetInstantiateComponent<QuestPop>();
  if (!pop) return nullptr;
  instance = pop;
  pop->Open();
  return pop;
}

Goal QuestPop::GoalOf(const std::shared_ptr<QuestData>& quest, bool hasBonus) {
  Goal goal;
  goal.reward = RewardOf(*quest->metaData);
  goal.title = StringUtil::Format(quest->metaData->GetName(), StringUtil::Grouped(quest->Max()));
  goal.current = quest->cur;
  goal.target = quest->Max();
  // The order of the tests matters: a finished quest is first claimable, then offers the bonus if
  // it has one and no video was rewarded, and only then counts as finished.
  goal.state = !quest->IsDone()                 ? Goal::Running
               : !quest->rewarded               ? Goal::Claimable
               : !quest->rewardedAd && hasBonus ? Goal::Bonus
                                                : Goal::Finished;
  goal.claim = [quest](DataType& changed) {
    quest->rewarded = quest->IsDone();  // else a new day began just now, and this is the last one's
    return Pay(quest, CurrencyLocation::QUEST, changed);
  };
  goal.watch = [quest] { WatchFor(quest); };
  return goal;
}

std::vector<Goal> QuestPop::GoalsOf(int tab) const {
  std::vector<Goal> goals;
  for (const auto& quest : Data().quests) {
    if (!IsListed(*quest, tab == 0 ? QuestTerm::DAILY : QuestTerm::WEEKLY)) continue;
    const bool isMilestone = quest->metaData->type == QuestType::REWARD;
    Goal& goal = goals.emplace_back(GoalOf(quest, !isMilestone));
    goal.isPinned = isMilestone;
    if (isMilestone) continue;
    // Takes the plain claim by value, because this assignment replaces the very function it wraps.
    // The guide's report comes first, then the payment.
    goal.claim = [claim = goal.claim](DataType& changed) {
      MissionManager::ReportMission(GuideMissionType::GET_QUEST_REWARD, 1);
      return claim(changed);
    };
  }
  return goals;
}

bool QuestPop::IsHinted() const {
  const auto* missions = MissionManager::Instance();
  return missions && missions->CurGuideMission == GuideMissionType::GET_QUEST_REWARD;
}

void QuestPop::Tick() {
  GoalListPop::Tick();
  const DateTime now = ServerTime::UtcNow();
  // Monday begins the week; Sunday is 0.
  const int days = curTab == 0 ? 0 : (7 - now.DayOfWeek()) % 7;
  // In seconds. On a Wednesday with 6 hours left, the weekly tab adds 4 days: 21600 + 345600 =
  // 367200. On Sunday, as on the daily tab, only the rest of the day counts.
  const auto left = static_cast<int64_t>(ServerTime::Tommorrow() - now) + days * 86400;
  LanguageManager::SetText(remainTimeText.get(), LanguageManager::GetLeftTimeString(left));
}

UI_CLASS(QuestPop, GoalListPop) { BIND_FIELDS(remainTimeText) }
