/*
 * Works out weeks from whole UTC days, rounded down so that times before 1970 fit too.
 */
#include "engine/app/Calendar.h"

#include <chrono>

namespace engine {
namespace {

using namespace std::chrono;

sys_days Day(std::int64_t time) { return floor<days>(sys_seconds(seconds(time))); }

}  // namespace

int WeekNumber(std::int64_t time) {
  const sys_days day = Day(time);
  const auto firstMonday = [](year y) {
    const sys_days january = y / January / 1;
    // Weekday differences wrap to 0..6 days: 1 January 2025 is a Wednesday, so 5 days on is Monday
    // the 6th.
    return january + (Monday - weekday(january));
  };
  const year thisYear = year_month_day(day).year();
  sys_days start = firstMonday(thisYear);
  if (day < start) start = firstMonday(thisYear - years(1));
  return int((day - start).count() / 7) + 1;
}

int RankingWeek(std::int64_t time, int settledOn) {
  // Friday less four days is Monday, so the number changes as Friday begins.
  return WeekNumber(settledOn == 3 ? time - 4 * kDay : time);
}

std::int64_t WeekStart(std::int64_t time) {
  return (Day(time) - (weekday(Day(time)) - Monday)).time_since_epoch().count() * kDay;
}

}  // namespace engine
