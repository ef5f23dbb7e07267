#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

constexpr std::int64_t kDay = 86400;

// All in UTC; times are seconds since 1970.
int DateNumber(std::int64_t time);  // 20260305
int Weekday(std::int64_t time);     // Monday is 0
// Of the year; weeks start on Monday and the first full one is 1. The days before it belong to the
// last week of the year before.
int WeekNumber(std::int64_t time);
// The week that a weekly ranking counts as, by the day (Monday is 0) on which it is settled. The
// game and its server must agree on this, or they keep asking each other. The Thursday ranking
// moves on with Friday, all others on Monday.
int RankingWeek(std::int64_t time, int settledOn);
std::int64_t WeekStart(std::int64_t time);  // Monday, 00:00

// Reads "2026-03-05", with "T08:30:00" or " 08:30:00" or without; 0 for anything else.
std::int64_t ParseDate(std::string_view text);
std::string DateText(std::int64_t time);  // 2026-03-05T08:30:00Z

}  // namespace engine
