#include "foundation/core/ServerTime.h"

#include "engine/scene/Clock.h"

using namespace engine;

void ServerTime::SetServerTime(std::int64_t serverTime) {
  gapSecond = serverTime - static_cast<std::int64_t>(Clock::Wall());
}
DateTime ServerTime::UtcNow() {
  const double device = Clock::Wall();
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
