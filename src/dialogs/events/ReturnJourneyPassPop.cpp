/*
 * Shows the returning player's pass, where a step is reached by finishing the journey quest with
 * the same key. QuestOf makes that link, and the reached test, the name and the claim log all go
 * through it.
 */
#include "dialogs/events/ReturnJourneyPassPop.h"

#include "data/records/progress/ComebackEventData.h"
#include "dialogs/events/ReturnJourneyPop.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

ReturnJourneyPassPop* ReturnJourneyPassPop::ShowPop(bool fromAutoShow, OnRefresh onRefresh) {
  const auto& journey = Data().comebackEvent;
  auto* pop =
      journey && journey->metaData ? GetInstantiateComponent<ReturnJourneyPassPop>() : nullptr;
  if (!pop) return nullptr;
  // Set ahead of Open because OnClaimed reads eventData unchecked.
  pop->eventData = journey;
  pop->openFromAuto = fromAutoShow;
  // The first product is none, so the vvip track is the one with something to buy.
  pop->Open({PurchaseProductID::none, PurchaseProductID::gm_comeback_pass_vvip,
             CurrencyLocation::COMEBACK_PASS, CurrencyLocation::COMEBACK_PASS, DataType::Comeback},
            journey, std::move(onRefresh));
  return pop;
}

// The step must have metaData. Null means no journey quest has its key; callers check for that.
std::shared_ptr<QuestData> ReturnJourneyPassPop::QuestOf(const PassRewardData& step) const {
  for (const auto& quest : ReturnJourneyPop::Steps())
    if (quest->metaData->step_key == step.metaData->value) return quest;
  return nullptr;
}

int64_t ReturnJourneyPassPop::Progress() const {
  int64_t done = 0;
  // IsDone adds 0 or 1, so this is the number of finished quests.
  for (const auto& quest : ReturnJourneyPop::Steps()) done += quest->IsDone();
  return done;
}

// Goes by the step's own quest, not by the count. With quests 1 and 3 done, Progress is 2, yet
// step 2 is not reached and step 3 is.
bool ReturnJourneyPassPop::IsReached(const PassRewardData& step) const {
  const auto quest = QuestOf(step);
  return quest && quest->IsDone();
}

std::string ReturnJourneyPassPop::NameOf(const PassRewardData& step) const {
  const auto quest = QuestOf(step);
  return quest ? StringUtil::Format(quest->metaData->GetName(), StringUtil::Grouped(quest->Max()))
               : std::string();
}

// Just logs the claim, and skips it if there is no event manager or quest.
void ReturnJourneyPassPop::OnClaimed(const PassRewardData& step) {
  const auto quest = QuestOf(step);
  if (auto* events = AppEventManager::Instance(); events && quest)
    events->LogGetReturnJourneyPassReward(openFromAuto, quest->id, eventData->vvip);
}

UI_CLASS(ReturnJourneyPassPop, PassPop) {}
