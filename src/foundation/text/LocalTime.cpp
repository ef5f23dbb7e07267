/*
 * Writes a moment as date and clock text; LocalTime shifts it by the system's UTC offset before
 * DateText formats the day.
 */
#include "foundation/text/LocalTime.h"

#include <ctime>

#include "engine/ui/text/Text.h"

std::string DateText(const engine::DateTime& moment, bool hasYear) {
  // A resolved text counts as a date pattern if it holds "dd"; otherwise a fixed pattern steps in.
  const std::string own =
      engine::Text::resolve ? engine::Text::resolve(hasYear ? "3289" : "3290") : "";
  // Before the texts are there.
  return moment.Text(own.find("dd") != own.npos ? own : hasYear ? "yyyy/MM/dd" : "MM/dd");
}

std::string LocalTime(const engine::DateTime& moment, bool hasDate) {
  const std::time_t seconds = moment.UnixSeconds();
  // The offset is the one in force at that moment, so a summer date gets summer time even when
  // read in winter.
  const auto local = moment.AddSeconds(double(std::localtime(&seconds)->tm_gmtoff));
  return (hasDate ? DateText(local) + " " : "") + local.Text("HH:mm");
}
