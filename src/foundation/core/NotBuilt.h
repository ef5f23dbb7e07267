#pragma once

#include <source_location>

// The body of what isn't there yet: says once for each place what it will do. The caller then
// answers the way a failure does.
void NotBuilt(const char* what,
              std::source_location place = std::source_location::current());
