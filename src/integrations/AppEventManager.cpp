#include "integrations/AppEventManager.h"

#include "foundation/core/NotBuilt.h"

void AppEventManager::LogCurrencyGetEvent(CurrencyType, CurrencyLocation, const BigInteger&) {
  NotBuilt("reports a gain");
}
void AppEventManager::LogCurrencyUseEvent(CurrencyType, CurrencyLocation, const BigInteger&) {
  NotBuilt("reports a spending");
}
void AppEventManager::LogForestCurrencyUseEvent(CurrencyType, CurrencyLocation, int64_t) {
  NotBuilt("reports a spending in the forest");
}
void AppEventManager::LogFrozenCurrencyUseEvent(CurrencyType, CurrencyLocation, int64_t) {
  NotBuilt("reports a spending in the frozen valley");
}
void AppEventManager::LogSpringCurrencyUseEvent(CurrencyType, CurrencyLocation, int64_t) {
  NotBuilt("reports a spending in spring");
}
void AppEventManager::LogRaidCurrencyUseEvent(CurrencyType, CurrencyLocation, int64_t) {
  NotBuilt("reports a spending of raid tokens");
}
void AppEventManager::LogEquipmentGetEvent(int, int, int, CurrencyLocation) {
  NotBuilt("reports a rare find");
}
void AppEventManager::LogLvUpEvent(int) { NotBuilt("reports a new level"); }
void AppEventManager::LogFirstPurchaseEvent(int64_t, const std::string&) {
  NotBuilt("reports the first purchase");
}
void AppEventManager::LogReturnJourneyQuest(int, int64_t, int) {
  NotBuilt("reports a step of the returning player's quests");
}
void AppEventManager::LogGuideMissionCompleteData(int64_t, int) {
  NotBuilt("reports a completed guide mission");
}
