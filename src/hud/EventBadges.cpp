/*
 * Decides from data at hand whether a badge is seen: the server badge gathers the promotions
 * running on its server, the comeback badge asks the player's comeback record. Both inherit the
 * listener that refreshes them through the promotion delegate, and a press opens the matching
 * popup.
 */
#include "hud/EventBadges.h"

#include "data/records/progress/ComebackEventData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/events/ComeBackPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "rules/PromotionManager.h"
#include "rules/store/DataManager.h"

void EventBadge::Awake() {
  if (auto* promotions = PromotionManager::Instance())
    promotions->UpdatedPromotionDelegate.Add(this, [this] { Refresh(); });
}

void ServerEventUI::SetData(int id) {
  serverId = id;
  Refresh();
}

void ServerEventUI::Refresh() {
  bool exp = false, coin = false, stone = false, any = false;
  const DateTime now = ServerTime::UtcNow();
  for (const auto* row : SpecDataManager::Instance()->GetPromotionMetaData(serverId)) {
    // The end is exclusive: a row from 10:00 to 12:00 counts at 10:00 and no longer at 12:00.
    if (row->state != PromotionState::ON || now < row->date_start || now >= row->date_end) continue;
    // A running row shows the badge even if its boost matches none of the three icons.
    any = true;
    exp |= row->boost_type == BoostType::EXP;
    coin |= row->boost_type == BoostType::COIN;
    stone |= row->boost_type == BoostType::STONE;
  }
  expIcon->SetActive(exp);
  goldIcon->SetActive(coin);
  stoneIcon->SetActive(stone);
  object->SetActive(any);
}

void ServerEventUI::OnClick() { ServerEventPop::ShowPop(); }

void ComebackEventUI::Refresh() {
  const auto& record = Data().comebackEvent;
  object->SetActive(record && record->IsComebackBuffEvent());
}

void ComebackEventUI::OnClick() { ComebackEventUIPop::ShowPop(); }

UI_CLASS(EventBadge, Component) { BIND_FIELDS(expIcon, stoneIcon, goldIcon) }
UI_CLASS(ServerEventUI, EventBadge) { BIND_HANDLERS(OnClick) }
UI_CLASS(ComebackEventUI, EventBadge) { BIND_HANDLERS(OnClick) }
