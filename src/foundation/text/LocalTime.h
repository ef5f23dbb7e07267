#pragma once

#include <string>

#include "engine/math/DateTime.h"

// As the player's language writes it: 28.12.2026, or 28.12. without the year.
std::string DateText(const engine::DateTime& moment, bool hasYear = true);
// A moment on the player's own clock.
std::string LocalTime(const engine::DateTime& moment, bool hasDate = true);
