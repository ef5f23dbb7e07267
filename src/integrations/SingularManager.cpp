/*
 * Gives moments of the game fixed milestone names and passes them to AppEventManager, while advert
 * revenue goes straight to its sink with details attached. Nothing here remembers what was already
 * reported, so each call is passed on again.
 */
#include "integrations/SingularManager.h"

#include "engine/json/JsonValue.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"

namespace {

// Without an AppEventManager the milestone is dropped, not kept for later.
void Track(const char* milestone) {
  if (auto* events = AppEventManager::Instance()) events->LogMilestone(milestone);
}

}  // namespace

void SingularManager::LoginEvent() { Track("login"); }
void SingularManager::SessionEvent() { Track("session"); }
void SingularManager::ReportLevelUp(int newLevel) {
  // Level 40 is reported as level_40, while 45 and 220 aren't. The text is a temporary that lives
  // only until Track returns.
  if (newLevel % 20 == 0 && newLevel <= 200) Track(("level_" + std::to_string(newLevel)).c_str());
}
void SingularManager::ReportCompleteRewardAd() { Track("reward_ad"); }
void SingularManager::ReportLegendPackShow() { Track("legend_pack"); }
void SingularManager::ReportEvent15() { Track("event_15"); }
void SingularManager::ReportEvent20() { Track("event_20"); }
void SingularManager::ReportEvent30() { Track("event_30"); }
void SingularManager::D1Event() { Track("day_1"); }
void SingularManager::D7Event() { Track("day_7"); }
void SingularManager::CompletedTutorialEvent() { Track("tutorial"); }
void SingularManager::VisitShop() { Track("shop"); }
// Without the player's own values: the service books money by advert, not by player.
void SingularManager::ReportAdRevenue(const AdRevenue& revenue) {
  // The sink may be unset, and then the revenue is dropped. The amount is labelled USD as it
  // stands, without conversion.
  if (AppEventManager::sink)
    AppEventManager::sink("ad_revenue", JsonValue::Object({{"revenue", revenue.amount},
                                                           {"currency", "USD"},
                                                           {"network", revenue.network},
                                                           {"ad_unit", revenue.unit},
                                                           {"placement", revenue.placement}}));
}
