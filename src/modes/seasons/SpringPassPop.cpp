#include "modes/seasons/SpringPassPop.h"

#include "data/records/progress/PassEventData.h"
#include "engine/ui/ui.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

SpringPassPop* SpringPassPop::ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh) {
  auto* pop = pass ? GetInstantiateComponent<SpringPassPop>() : nullptr;
  if (pop)
    pop->Open({PurchaseProductID::none, PurchaseProductID::gm_spring_pass_vvip,
               CurrencyLocation::SPRING, CurrencyLocation::EVENT_PASS_SPRING},
              std::move(pass), std::move(onRefresh));
  return pop;
}

int64_t SpringPassPop::Progress() const { return Data().AccSpringSpirit(); }

UI_CLASS(SpringPassPop, PassPop) {}
