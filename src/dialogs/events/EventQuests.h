#pragma once

#include "data/records/progress/QuestData.h"
#include "dialogs/growth/GoalListPop.h"
#include "rules/RewardManager.h"

// The quests of an event, by id. Some open on a later day of it.
std::vector<std::shared_ptr<QuestData>> EventQuests(int setId);
bool HasEventQuestReward(int setId, int day = 1);
Goal GoalOfEvent(const std::shared_ptr<QuestData>& quest, CurrencyLocation location);
