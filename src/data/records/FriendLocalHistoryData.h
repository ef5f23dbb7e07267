#pragma once

#include "data/spec/Kinds.h"
#include "engine/json/Fields.h"

// How often a friend's hero was lent for an event; kept on the device.
struct FriendLocalHistoryData {
  PassEventType eventType{};
  int uid = 0;
  int useCnt = 0;
  bool dailyReset = false;  // forgotten at the day's change

  FIELDS(FriendLocalHistoryData, eventType, uid, useCnt, dailyReset)
};
