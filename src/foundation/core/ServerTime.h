#pragma once

#include "engine/math/DateTime.h"
#include "foundation/core/ServerSeconds.h"

// The server's clock, in UTC, by which the whole game lives.
struct ServerTime {
  static inline std::int64_t gapSecond = 0;  // server minus device
  static void SetServerTime(std::int64_t serverTime);
  static engine::DateTime UtcNow();
  static double NowSeconds();  // since the year 1, as the player's records count
  static double NowMilliseconds();
  static std::int64_t NowDays();
  static ServerSeconds ServerNowSeconds();  // since 1970, as the server counts
  static int DateNumber();                  // yyyymmdd
  static engine::DateTime Tommorrow();
  static engine::DateTime NextMonth();
  static engine::DateTime SevenDaysAgo();
  static engine::DateTime ConvertServerTime(ServerSeconds time);
};
