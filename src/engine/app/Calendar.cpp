#include "engine/app/Calendar.h"

#include <chrono>
#include <cstdio>

namespace engine {
namespace {

using namespace std::chrono;

sys_days Day(std::int64_t time) { return floor<days>(sys_seconds(seconds(time))); }

}  // namespace

int DateNumber(std::int64_t time) {
  const year_month_day date(Day(time));
  return int(date.year()) * 10000 + int(unsigned(date.month())) * 100 + int(unsigned(date.day()));
}

int Weekday(std::int64_t time) { return int(weekday(Day(time)).iso_encoding()) - 1; }

int WeekNumber(std::int64_t time) {
  const sys_days day = Day(time);
  const auto firstMonday = [](year y) {
    const sys_days january = y / January / 1;
    return january + (Monday - weekday(january));
  };
  const year thisYear = year_month_day(day).year();
  sys_days start = firstMonday(thisYear);
  if (day < start) start = firstMonday(thisYear - years(1));
  return int((day - start).count() / 7) + 1;
}

int RankingWeek(std::int64_t time, int settledOn) {
  return WeekNumber(settledOn == 3 ? time - 4 * kDay : time);
}

std::int64_t WeekStart(std::int64_t time) {
  return (Day(time).time_since_epoch().count() - Weekday(time)) * kDay;
}

std::int64_t ParseDate(std::string_view text) {
  int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0;
  const int read = std::sscanf(std::string(text).c_str(), "%4d-%2d-%2d%*1[T ]%2d:%2d:%2d", &y, &m,
                               &d, &hour, &minute, &second);
  const year_month_day date = year(y) / month(unsigned(m)) / day(unsigned(d));
  if (read < 3 || !date.ok()) return 0;
  return sys_days(date).time_since_epoch().count() * kDay + hour * 3600 + minute * 60 + second;
}

std::string DateText(std::int64_t time) {
  const int date = DateNumber(time);
  const int second = int(((time % kDay) + kDay) % kDay);
  char text[64];
  std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02dZ", date / 10000, date / 100 % 100,
                date % 100, second / 3600, second / 60 % 60, second % 60);
  return text;
}

}  // namespace engine
