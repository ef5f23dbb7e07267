#pragma once

#include <cstdint>

namespace engine {

constexpr std::int64_t kDay = 86400;

// Weeks in UTC; times are seconds since 1970.

// Of the year; weeks start on Monday and the first full one is 1. The days before it belong to the
// last week of the year before.
int WeekNumber(std::int64_t time);
// The week that a weekly ranking counts as, by the day (Monday is 0) on which it is settled. The
// game and its server must agree on this, or they keep asking each other. The Thursday ranking
// moves on with Friday, all others on Monday.
int RankingWeek(std::int64_t time, int settledOn);
std::int64_t WeekStart(std::int64_t time);  // Monday, 00:00

}  // namespace engine
