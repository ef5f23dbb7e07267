/*
 * Opens the pass dialog of the raids with its product and currency locations, and measures
 * progress by AccRaidToken; PassPop does the rest.
 */
#include "modes/raid/RaidPassPop.h"

#include "data/records/progress/PassEventData.h"
#include "engine/ui/ui.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

RaidPassPop* RaidPassPop::ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh) {
  // Without a pass no dialog is made, and the caller gets null.
  auto* pop = pass ? GetInstantiateComponent<RaidPassPop>() : nullptr;
  if (pop)
    pop->Open({PurchaseProductID::none, PurchaseProductID::gm_raid_pass_vvip,
               CurrencyLocation::Raid, CurrencyLocation::EVENT_PASS_Raid},
              std::move(pass), std::move(onRefresh));
  return pop;
}

int64_t RaidPassPop::Progress() const { return Data().AccRaidToken(); }

UI_CLASS(RaidPassPop, PassPop) {}
