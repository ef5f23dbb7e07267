#pragma once

#include <cstdint>

struct RuneData;

// How many copies a rune still takes up to its last level. What comes beyond turns into pieces.
int64_t RuneRoom(const RuneData& rune);
