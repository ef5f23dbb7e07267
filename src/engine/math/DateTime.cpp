/*
 * Converts between calendar fields, text and a count of ticks. Parse reads and checks the fields,
 * then leaves the arithmetic to Of, which turns them into a day number and seconds. Split goes the
 * other way, from ticks to year, month and day, and feeds both DateNumber and Text. The standard
 * calendar counts days from 1970, so both directions shift by kUnixEpochDays.
 */
#include "engine/math/DateTime.h"

#include <chrono>
#include <cmath>
#include <cstdio>

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr int64_t kUnixEpochDays = DateTime::kUnixEpochSeconds / 86'400;

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
  // Months are counted through from year 0, so a month out of range moves the year: month 0 of
  // 2024 gives 24287, which is December 2023. The division rounds down below zero too, which keeps
  // the remaining month within 1 to 12.
  const int months = year * 12 + month - 1;
  const int wholeYear = months >= 0 ? months / 12 : (months - 11) / 12;
  const year_month_day first{std::chrono::year(wholeYear),
                             std::chrono::month(static_cast<unsigned>(months - wholeYear * 12 + 1)),
                             std::chrono::day(1)};
  const int64_t dayNumber = sys_days(first).time_since_epoch().count() + kUnixEpochDays + day - 1;
  return FromSeconds(dayNumber * 86'400 + hour * 3600LL + minute * 60LL + second);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  const std::string copy(text);
  int a = 0, b = 0, c = 0, used = 0;
  // %n is reached only when the whole date matched, so `used` doubles as the place where the time
  // starts. The copy is there because sscanf needs a terminated string.
  if (std::sscanf(copy.c_str(), " %4d%*1[-/.]%2d%*1[-/.]%4d%n", &a, &b, &c, &used) != 3 || !used)
    return std::nullopt;
  const bool monthFirst = a <= 12 && c > 31;
  const int year = monthFirst ? c : a, month = monthFirst ? a : b, day = monthFirst ? b : c;
  if (year < 1 || month < 1 || month > 12 || day < 1 || day > 31) return std::nullopt;
  // Of would carry 30 February 2024 over to 1 March, so a day the month doesn't have must be
  // turned away here.
  if (!year_month_day{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                      std::chrono::day(static_cast<unsigned>(day))}
           .ok())
    return std::nullopt;

  const char* rest = copy.c_str() + used;
  while (*rest == ' ' || *rest == 'T') ++rest;
  if (!*rest) return Of(year, month, day);
  int hour = 0, minute = 0, second = 0;
  used = 0;
  if (std::sscanf(rest, "%2d:%2d%n", &hour, &minute, &used) != 2 || !used) return std::nullopt;
  rest += used;
  used = 0;
  if (std::sscanf(rest, ":%2d%n", &second, &used) == 1) rest += used;
  DateTime result;
  if (*rest == '.') {
    // Each digit is worth a tenth of the one before: ".5" adds 5'000'000 ticks. After seven digits
    // the unit is 0 and further ones add nothing.
    int64_t unit = kTicksPerSecond / 10;
    for (++rest; *rest >= '0' && *rest <= '9'; ++rest, unit /= 10)
      result.ticks += (*rest - '0') * unit;
  }
  while (*rest == ' ') ++rest;
  if (const std::string_view half(rest); half == "AM" || half == "PM") {
    if (hour < 1 || hour > 12) return std::nullopt;
    // 12 AM becomes 0, 12 PM stays 12 and 4 PM becomes 16.
    hour = hour % 12 + (half == "PM" ? 12 : 0);
    rest += 2;
  }
  int zone = 0;
  if (*rest == 'Z') {
    ++rest;
  } else if (*rest == '+' || *rest == '-') {
    int zoneHour = 0, zoneMinute = 0;
    used = 0;
    if (std::sscanf(rest + 1, "%2d%n", &zoneHour, &used) != 1) return std::nullopt;
    const int sign = *rest == '-' ? -1 : 1;
    rest += 1 + used;
    if (*rest == ':') ++rest;
    used = 0;
    if (std::sscanf(rest, "%2d%n", &zoneMinute, &used) == 1) rest += used;
    zone = sign * (zoneHour * 60 + zoneMinute);
  }
  if (*rest || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
    return std::nullopt;
  // The zone is taken off only after the range check, since it may push the minutes far out:
  // 16:05+09:00 gives minute -535, which Of carries back to 07:05.
  result.ticks += Of(year, month, day, hour, minute - zone, second).ticks;
  return result;
}

DateTime::Parts DateTime::Split() const {
  const year_month_day date{sys_days(days(ticks / kTicksPerDay - kUnixEpochDays))};
  return {int(date.year()), static_cast<int>(unsigned(date.month())),
          static_cast<int>(unsigned(date.day()))};
}

int DateTime::DateNumber() const {
  const Parts parts = Split();
  return parts.year * 10000 + parts.month * 100 + parts.day;
}

DateTime DateTime::AddSeconds(double seconds) const {
  return {ticks + SaturateCast<int64_t>(std::nearbyint(seconds * kTicksPerSecond))};
}

std::string DateTime::Text() const { return Text("yyyy-MM-ddTHH:mm:ss") + "Z"; }

std::string DateTime::Text(std::string_view pattern) const {
  const Parts date = Split();
  // For hh, hour 0 shows as 12 and hour 16 as 4. The number of letters is also the width, filled
  // up with zeros.
  const struct {
    std::string_view letters;
    int value;
  } kParts[] = {{"yyyy", date.year},
                {"MM", date.month},
                {"dd", date.day},
                {"HH", Hour()},
                {"hh", (Hour() + 11) % 12 + 1},
                {"mm", Minute()},
                {"ss", Second()}};
  std::string out;
  while (!pattern.empty()) {
    bool replaced = false;
    for (const auto& part : kParts) {
      if (!pattern.starts_with(part.letters)) continue;
      char buffer[16];
      std::snprintf(buffer, sizeof buffer, "%0*d", static_cast<int>(part.letters.size()),
                    part.value);
      out += buffer;
      pattern.remove_prefix(part.letters.size());
      replaced = true;
      break;
    }
    if (replaced) continue;
    out += pattern.front();
    pattern.remove_prefix(1);
  }
  return out;
}

}  // namespace engine
