#pragma once

#include <cstdint>
#include <string>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

// Reports what happens in the game to the analytics services.
class AppEventManager : public GameObjectSingleton<AppEventManager> {
 public:
  void LogCurrencyGetEvent(CurrencyType type, CurrencyLocation location, const BigInteger& value);
  void LogCurrencyUseEvent(CurrencyType type, CurrencyLocation location, const BigInteger& value);
  void LogForestCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogFrozenCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogSpringCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogRaidCurrencyUseEvent(CurrencyType type, CurrencyLocation location, int64_t value);
  void LogEquipmentGetEvent(int eqType, int grade, int id, CurrencyLocation location);
  void LogLvUpEvent(int newLevel);
  void LogGuideMissionCompleteData(int64_t accPlayTime, int missionId);
  void LogFirstPurchaseEvent(int64_t accPlayTime, const std::string& pid);
  void LogReturnJourneyQuest(int questID, int64_t playTime, int sleepDay);
};
