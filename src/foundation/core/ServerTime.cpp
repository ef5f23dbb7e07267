#include "foundation/core/ServerTime.h"

#include <time.h>

#include "engine/scene/Clock.h"

using namespace engine;

namespace {

// The device's clock as it was at the program's start, and counted on from there, also while the
// device sleeps: between two answers of the server nobody moves time by setting it.
double Steady() {
  const auto sinceBoot = [] {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
  };
  static const double boot = Clock::Wall() - Clock::wallOffset - sinceBoot();
  return boot + sinceBoot() + Clock::wallOffset;
}

}  // namespace

void ServerTime::SetServerTime(std::int64_t serverTime) {
  gapSecond = serverTime - static_cast<std::int64_t>(Steady());
}
DateTime ServerTime::UtcNow() {
  const double device = Steady();
  const auto whole = static_cast<std::int64_t>(device);
  DateTime now = DateTime::FromUnixSeconds(whole + gapSecond);
  now.ticks += static_cast<std::int64_t>((device - double(whole)) * DateTime::kTicksPerSecond);
  return now;
}
double ServerTime::NowSeconds() { return double(UtcNow().ticks) * 1e-7; }
double ServerTime::NowMilliseconds() { return double(UtcNow().ticks) * 1e-4; }
std::int64_t ServerTime::NowDays() { return UtcNow().ticks / DateTime::kTicksPerDay; }
ServerSeconds ServerTime::ServerNowSeconds() { return {UtcNow().UnixSeconds()}; }
int ServerTime::DateNumber() { return UtcNow().DateNumber(); }
DateTime ServerTime::Tommorrow() { return UtcNow().Date().AddDays(1); }
DateTime ServerTime::NextMonth() {
  const DateTime now = UtcNow();
  return DateTime::Of(now.Year(), now.Month() + 1, 1);
}
DateTime ServerTime::SevenDaysAgo() { return UtcNow().Date().AddDays(-7); }
DateTime ServerTime::ConvertServerTime(ServerSeconds time) {
  return DateTime::FromUnixSeconds(time.value);
}
