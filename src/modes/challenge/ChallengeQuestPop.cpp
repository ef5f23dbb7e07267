/*
 * Builds the goal list of one challenge from the player's daily quests, and wraps each claim so
 * that the challenge popup behind is updated too.
 */
#include "modes/challenge/ChallengeQuestPop.h"

#include <algorithm>

#include "data/records/progress/ChallengeData.h"
#include "data/records/progress/QuestData.h"
#include "dialogs/growth/QuestPop.h"
#include "engine/ui/ui.h"
#include "modes/challenge/ChallengePop.h"
#include "rules/store/DataManager.h"

ChallengeQuestPop* ChallengeQuestPop::ShowPop(ChallengePop* parent,
                                              const std::shared_ptr<ChallengeData>& data) {
  auto* pop = GetInstantiateComponent<ChallengeQuestPop>();
  if (!pop) return nullptr;
  pop->parent = parent;
  pop->data = data;
  pop->Open();
  return pop;
}

std::vector<Goal> ChallengeQuestPop::GoalsOf(int) const {
  std::vector<Goal> goals;
  for (const auto& quest : Data().quests) {
    if (quest->metaData->term != QuestTerm::DAILY || quest->metaData->set_id != data->id) continue;
    Goal& goal = goals.emplace_back(QuestPop::GoalOf(quest, false));
    // The init capture copies the old claim before the assignment replaces it, so the wrapper
    // calls the original and not itself. The parent is tested only when the claim runs.
    goal.claim = [claim = goal.claim, parent = parent](DataType& changed) {
      auto rewards = claim(changed);
      if (parent) parent->UpdateData();
      return rewards;
    };
  }
  // The nearest to its end on top.
  std::stable_sort(goals.begin(), goals.end(), [](const Goal& a, const Goal& b) {
    // Compares current/target by cross-multiplying, without dividing: 2 of 5 beats 3 of 10, as
    // 2*10 = 20 > 3*5 = 15. Ties keep their quest order.
    return double(a.current) * double(b.target) > double(b.current) * double(a.target);
  });
  return goals;
}

UI_CLASS(ChallengeQuestPop, GoalListPop) {}
