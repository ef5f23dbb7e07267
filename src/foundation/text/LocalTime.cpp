#include "foundation/text/LocalTime.h"

#include <ctime>

std::string LocalTime(const engine::DateTime& moment, const char* pattern) {
  const std::time_t seconds = moment.UnixSeconds();
  char text[32];
  return {text, std::strftime(text, sizeof text, pattern, std::localtime(&seconds))};
}
