/*
 * Pays rewards and saves before showing them, so the window never decides whether they are
 * received. An empty list still saves the other changes but opens no window.
 */
#include "dialogs/growth/PayRewards.h"

#include <algorithm>

#include "dialogs/growth/RewardsPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

void PayRewards(const RewardList& rewards, CurrencyLocation location, DataType changed) {
  Data().SaveData(changed | RewardManager::SaveRewards(rewards, location));
  GameManager::RefreshUI();
  if (rewards.empty()) return;
  RewardList shown;
  AddAlike(shown, rewards);
  RewardsPop::ShowPop(std::move(shown), nullptr);
}

// New entries are copies, so adding amounts leaves the paid rewards untouched: 50 and 30 of the
// same key show as 80. Equipment of different levels stays apart.
void AddAlike(RewardList& shown, const RewardList& more) {
  for (const auto& reward : more) {
    const auto same = std::find_if(shown.begin(), shown.end(), [&](const auto& other) {
      return other->reward_type == reward->reward_type && other->reward_key == reward->reward_key &&
             (!reward->equipment || !other->equipment ||
              reward->equipment->lv == other->equipment->lv);
    });
    if (same == shown.end())
      shown.push_back(std::make_shared<RewardData>(*reward));
    else
      (*same)->reward_amount += reward->reward_amount;
  }
}
