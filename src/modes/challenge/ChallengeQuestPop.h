/*
 * A goal list narrowed to one challenge, holding the record it filters by and the popup that it
 * updates after a claim.
 */
#pragma once

#include "dialogs/growth/GoalListPop.h"

class ChallengePop;
struct ChallengeData;

// The quests of one challenge.
class ChallengeQuestPop : public GoalListPop {
 public:
  static ChallengeQuestPop* ShowPop(ChallengePop* parent,
                                    const std::shared_ptr<ChallengeData>& data);

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override { return false; }

  Ref<ChallengePop> parent;
  std::shared_ptr<ChallengeData> data;
};
