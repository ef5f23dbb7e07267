/*
 * Checks that DateTime reads several spellings of one moment, turns down impossible or trailing
 * text, and rolls over days, months and years as a calendar does.
 */
#include <gtest/gtest.h>

#include "engine/math/DateTime.h"

namespace engine {
namespace {

TEST(DateTime, ReadsTheFormsInUse) {
  const DateTime moment = DateTime::Of(2024, 2, 29, 16, 5, 6);
  // With its offset taken off, 18:05:06+02:00 is 16:05:06, and so is 4:05:06 PM.
  for (const char* text :
       {"2024-02-29T16:05:06Z", "2024-02-29 16:05:06", "2024/02/29 16:05:06",
        "2024-02-29T18:05:06+02:00", "2/29/2024 4:05:06 PM", "2024-02-29T16:05:06.000"})
    EXPECT_EQ(DateTime::Parse(text), moment) << text;
  EXPECT_EQ(DateTime::Parse("2024-02-29"), moment.Date());
  for (const char* text :
       {"", "soon", "2023-02-29", "2024-13-01", "2024-02-29T25:00", "2024-02-29x"})
    EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
  EXPECT_EQ(moment.Text(), "2024-02-29T16:05:06Z");
  EXPECT_EQ(moment.Text("yyyy/MM/dd hh:mm"), "2024/02/29 04:05");
}

TEST(DateTime, CountsLikeTheCalendar) {
  EXPECT_EQ(DateTime::Of(1, 1, 1).ticks, 0);
  EXPECT_EQ(DateTime::Of(1970, 1, 1).UnixSeconds(), 0);
  const DateTime moment = DateTime::Of(2024, 12, 31, 23, 59, 59);
  EXPECT_EQ(moment.DateNumber(), 20241231);
  // That day was a Tuesday, so Sunday is 0.
  EXPECT_EQ(moment.DayOfWeek(), 2);
  // Month 13 of 2024 is January 2025.
  EXPECT_EQ(moment.AddSeconds(1), DateTime::Of(2024, 13, 1));
  // Differences come in seconds.
  EXPECT_EQ(DateTime::Of(2024, 13, 1) - moment, 1.0);
}

}  // namespace
}  // namespace engine
