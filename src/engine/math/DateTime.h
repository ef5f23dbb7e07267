#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/json/Fields.h"

namespace engine {

// A date and time of day in UTC, counted in ticks of 100 ns since 0001-01-01.
struct DateTime {
  static constexpr int64_t kTicksPerSecond = 10'000'000;
  static constexpr int64_t kTicksPerDay = 86'400 * kTicksPerSecond;
  static constexpr int64_t kUnixEpochSeconds = 62'135'596'800;

  int64_t ticks = 0;

  // Parts out of their range carry over: month 13 is the next January, second -1 the minute before.
  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime FromUnixSeconds(int64_t seconds) {
    return FromSeconds(seconds + kUnixEpochSeconds);
  }
  static DateTime FromSeconds(int64_t seconds) { return {seconds * kTicksPerSecond}; }
  // ISO 8601 (a zone is converted, none means UTC), also with slashes, and the older
  // "3/25/2021 4:05:06 PM" (month first).
  static std::optional<DateTime> Parse(std::string_view text);

  int64_t Seconds() const { return ticks / kTicksPerSecond; }  // since 0001-01-01
  int64_t UnixSeconds() const { return Seconds() - kUnixEpochSeconds; }
  int Year() const { return Split().year; }
  int Month() const { return Split().month; }
  int Day() const { return Split().day; }
  int Hour() const { return static_cast<int>(Seconds() / 3600 % 24); }
  int Minute() const { return static_cast<int>(Seconds() / 60 % 60); }
  int Second() const { return static_cast<int>(Seconds() % 60); }
  int DayOfWeek() const { return static_cast<int>((ticks / kTicksPerDay + 1) % 7); }  // 0: Sunday
  int DateNumber() const;                                                             // yyyymmdd
  DateTime Date() const { return {ticks - ticks % kTicksPerDay}; }

  DateTime AddSeconds(double seconds) const;
  DateTime AddDays(double days) const { return AddSeconds(days * 86'400); }

  std::string Text() const;  // "2024-03-25T16:05:06Z"
  // The letters yyyy MM dd HH hh mm ss are replaced, everything else stays.
  std::string Text(std::string_view pattern) const;

  auto operator<=>(const DateTime&) const = default;

 private:
  struct Parts {
    int year, month, day;
  };
  Parts Split() const;
};

// Seconds from `from` to `to`.
inline double operator-(const DateTime& to, const DateTime& from) {
  return static_cast<double>(to.ticks - from.ticks) / DateTime::kTicksPerSecond;
}

template <>
struct FieldType<DateTime> {
  static constexpr TypeInfo info = [] {
    TypeInfo t;
    t.toText = [](const void* value) { return static_cast<const DateTime*>(value)->Text(); };
    t.fromText = [](void* value, std::string_view text) {
      const auto read = DateTime::Parse(text);
      if (read) *static_cast<DateTime*>(value) = *read;
      return read.has_value();
    };
    return t;
  }();
};

}  // namespace engine
