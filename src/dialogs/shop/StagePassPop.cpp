/*
 * Opens the pass dialog for the first pass event of type EVENT_ST and tells the base class how far
 * the player has come.
 */
#include "dialogs/shop/StagePassPop.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/records/progress/PassEventData.h"
#include "engine/ui/ui.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

StagePassPop* StagePassPop::ShowPop() {
  for (const auto& pass : Data().passEvents) {
    if (!pass->metaData || pass->metaData->type != PassEventType::EVENT_ST) continue;
    auto* pop = GetInstantiateComponent<StagePassPop>();
    if (!pop) return nullptr;
    // Set before Open, because Progress reads eventData without checking it.
    pop->eventData = pass;
    pop->Open({.vipProduct = PurchaseProductID::gm_stage_pass_vip,
               .vvipProduct = PurchaseProductID::gm_stage_pass_vvip,
               .claim = CurrencyLocation::STAGE_PASS,
               .claimAll = CurrencyLocation::STAGE_PASS,
               .isFirstOnTop = true},
              pass);
    return pop;
  }
  return nullptr;
}

int64_t StagePassPop::Progress() const {
  // The larger value wins: 40 points with a best stage of 55 give 55.
  return std::max(eventData->point, Data().user->GetCheckBestStage());
}

UI_CLASS(StagePassPop, PassPop) {}
