#pragma once

#include <string>

#include "engine/math/DateTime.h"

// A moment on the player's own clock. The pattern is strftime's.
std::string LocalTime(const engine::DateTime& moment, const char* pattern = "%Y/%m/%d %H:%M");
