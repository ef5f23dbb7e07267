/*
 * Opens the pass popup with the spring's mode, product and currency places and leaves the rest to
 * ForestPassPop. Without a pass, or if the popup can't be made, the caller gets null.
 */
#include "modes/seasons/SpringPassPop.h"

#include "data/records/progress/PassEventData.h"
#include "engine/ui/ui.h"
#include "rules/SeasonMode.h"

SpringPassPop* SpringPassPop::ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh) {
  auto* pop = pass ? GetInstantiateComponent<SpringPassPop>() : nullptr;
  if (!pop) return nullptr;
  pop->mode = &SeasonMode::Of(GameType::Spring);
  pop->Open({PurchaseProductID::none, PurchaseProductID::gm_spring_pass_vvip,
             CurrencyLocation::SPRING, CurrencyLocation::EVENT_PASS_SPRING},
            std::move(pass), std::move(onRefresh));
  return pop;
}

UI_CLASS(SpringPassPop, ForestPassPop) {}
