#pragma once

#include "rules/RewardManager.h"

// Pays concrete rewards, saves them together with whatever else has changed, and shows them.
void PayRewards(const RewardList& rewards, CurrencyLocation location, DataType changed);

// Adds rewards to a list that is only shown: alike ones become one entry.
void AddAlike(RewardList& shown, const RewardList& more);
