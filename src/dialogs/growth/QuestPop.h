#pragma once

#include "dialogs/growth/GoalListPop.h"

struct QuestData;

// The quests of the day and of the week, each begun anew at its end.
class QuestPop : public GoalListPop {
 public:
  static QuestPop* Instance() { return instance.get(); }
  static QuestPop* ShowPop();
  // A quest as any list shows it. `hasBonus`: its reward can be had twice.
  static Goal GoalOf(const std::shared_ptr<QuestData>& quest, bool hasBonus);
  void Tick() override;

  Ref<Text> remainTimeText;

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override;
  static inline Ref<QuestPop> instance;
};
