/*
 * Shows a level pass as a list of goals: one reward due on purchase and further ones by level.
 * Open sets the product and fills the texts, and GoalsOf builds the goals from the purchase
 * record, the level and the list of rewards already taken. OnClickBuy pays only the points; the
 * jewels are paid by each goal's own claim.
 */
#include "dialogs/shop/LevelPackagePop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/shop/BuyProduct.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "rules/PurchaseManager.h"
#include "rules/store/DataManager.h"

namespace {

using P = PurchaseProductID;

const ShopMetaData& RowOf(P product) {
  // Stands in for a missing shop row, so callers can read the fields without a null check. Being
  // static, it can be returned by reference.
  static const ShopMetaData kNone;
  const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(product));
  return row ? *row : kNone;
}

}  // namespace

void LevelPassPop::Open(P id) {
  // Has to come before GoalListPop::Open, because GoalsOf picks its levels and its taken list by
  // product.
  product = id;
  footRoom = 0;  // there is the price
  const ShopMetaData& row = RowOf(id);
  GoalListPop::Open(true);
  LanguageManager::SetText(titleText.get(), row.GetName());
  LanguageManager::SetText(headText.get(), row.GetDesc());
  vipText->text = "+" + StringUtil::Grouped(row.v_point);
  priceText->text = PurchaseManager::GetProductPrice(id);
  buyBtnObj->SetActive(!Data().HasPurchaseRecord(id));
}

std::vector<Goal> LevelPassPop::GoalsOf(int) const {
  const bool isFirst = product == P::gm_package_char_level_1;
  const ShopMetaData& row = RowOf(product);
  // The list holds the levels whose rewards were claimed, with 0 for the immediate one. It is a
  // reference, so a claim writes straight into the time record.
  auto& taken = isFirst ? Data().time->lvPass1Rewarded : Data().time->lvPass2Rewarded;
  std::vector<int> levels{0};
  const auto& later =
      isFirst ? NumberConst::LEVEL_PACK_1_REWARDS : NumberConst::LEVEL_PACK_2_REWARDS;
  levels.insert(levels.end(), later.begin(), later.end());
  const int level = Data().user->level;
  std::vector<Goal> goals;
  // With later levels 10, 20 and 30 and 500 jewels in the row, 10 and 20 pay 500 each and 30 pays
  // 1500. Level 0 pays total_amount instead.
  for (int need : levels) {
    Goal goal;
    // The last one pays three times as much.
    const int64_t amount =
        need == 0 ? row.total_amount : int64_t{row.jewel} * (need == later.back() ? 3 : 1);
    goal.reward = std::make_shared<RewardData>(RewardType::JEWEL, 0, amount);
    goal.title = need == 0 ? LanguageManager::GetText(LanguageID::COMMON_REWARD_IMMEDIATELY)
                           : StringUtil::Format(
                                 LanguageManager::GetText(LanguageID::COMMON_CHAR_LEVEL), need);
    // The immediate reward counts as 1 of 1, so no target is 0. Progress stops at the target:
    // level 25 shows 20 of 20 for level 20.
    goal.current = std::min(level, std::max(1, need));
    goal.target = std::max(1, need);
    const bool isTaken = std::find(taken.begin(), taken.end(), need) != taken.end();
    // Taken comes first, or a claimed reward would be offered again. Without the purchase a goal
    // stays running, however high the level.
    goal.state = isTaken                                              ? Goal::Finished
                 : Data().HasPurchaseRecord(product) && level >= need ? Goal::Claimable
                                                                      : Goal::Running;
    goal.claim = [&taken, need, reward = goal.reward](DataType& changed) {
      // Marks the reward as taken and adds the changed kinds of data to `changed`, leaving the
      // save to the caller.
      taken.push_back(need);
      changed |=
          DataType::Time | RewardManager::SaveRewards({reward}, CurrencyLocation::LEVEL_PASS);
      return Goal::Rewards{reward};
    };
    goals.push_back(std::move(goal));
  }
  return goals;
}

void LevelPassPop::OnClickBuy() {
  // The id is copied because the dialog may be gone when the store answers; only the button and
  // the list need the dialog itself.
  BuyProduct(product, [open = Ref<LevelPassPop>(this), id = product](PurchaseData&) {
    PayRewards({std::make_shared<RewardData>(RewardType::VPOINT, 0, RowOf(id).v_point)},
               CurrencyLocation::LEVEL_PASS, DataType::User | DataType::Purchase);
    if (!open) return;
    open->buyBtnObj->SetActive(false);
    // Builds the goals again, now with the purchase on record, so those already reached can be
    // claimed.
    open->Refresh();
  });
}

LevelPackagePop* LevelPackagePop::ShowPop() {
  auto* pop = GetInstantiateComponent<LevelPackagePop>();
  if (pop) pop->Open(P::gm_package_char_level_1);
  return pop;
}

UI_CLASS(LevelPassPop, GoalListPop) {
  BIND_FIELDS(headText, vipText, priceText, buyBtnObj)
  BIND_HANDLERS(OnClickBuy)
}
UI_CLASS(LevelPackagePop, LevelPassPop) {}
