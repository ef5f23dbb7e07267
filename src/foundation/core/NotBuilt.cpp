/*
 * Logs a warning the first time a place in the code is reached and stays quiet there afterwards.
 */
#include "foundation/core/NotBuilt.h"

#include <set>
#include <utility>

#include "engine/app/Log.h"

void NotBuilt(const char* what, std::source_location place) {
  static std::set<std::pair<const void*, unsigned>> told;
  // emplace tells whether the pair of file and line is new.
  if (told.emplace(place.file_name(), place.line()).second)
    engine::LogWarning("not built yet: %s (%s)", what, place.function_name());
}
