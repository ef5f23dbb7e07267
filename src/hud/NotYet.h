#pragma once

#include <source_location>

// For buttons whose dialog isn't there yet: tells the player that it is coming.
void NotYet(const char* what, std::source_location place = std::source_location::current());
