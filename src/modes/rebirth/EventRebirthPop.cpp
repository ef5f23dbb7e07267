/*
 * Lists the quests of one event set as goals, with a countdown to the event's end. The time left
 * decides both whether the event is listed and what the countdown shows, while goals and the
 * reward hint read the same quest set.
 */
#include "modes/rebirth/EventRebirthPop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/events/EventQuests.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kQuestSet = 1004;

int64_t SecondsLeft() {
  // Zero or negative once the end has come, which is what takes the event off the list.
  return Data().time->rEvEndT - static_cast<int64_t>(ServerTime::NowSeconds());
}

}  // namespace

EventRebirthPop* EventRebirthPop::ShowPop() {
  auto* pop = GetInstantiateComponent<EventRebirthPop>();
  if (pop) pop->Open(true);
  return pop;
}

bool EventRebirthPop::IsListed() { return SecondsLeft() > 0; }
bool EventRebirthPop::HasReward() { return HasEventQuestReward(kQuestSet); }

std::vector<Goal> EventRebirthPop::GoalsOf(int) const {
  std::vector<Goal> goals;
  for (const auto& quest : EventQuests(kQuestSet))
    goals.push_back(GoalOfEvent(quest, CurrencyLocation::QUEST));
  return goals;
}

void EventRebirthPop::Tick() {
  GoalListPop::Tick();
  // Held at zero, so a popup still open after the end shows no negative time.
  LanguageManager::SetText(remainTimeText.get(),
                           LanguageManager::GetLeftTimeString(std::max<int64_t>(0, SecondsLeft())));
}

UI_CLASS(EventRebirthPop, GoalListPop) { BIND_FIELDS(remainTimeText) }
