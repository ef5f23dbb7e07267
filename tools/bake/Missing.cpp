// Steps whose own file isn't there yet: the linker prefers the real ones.
#include <cstdio>

#include "Bake.h"

#define MISSING(step)                                                      \
  __attribute__((weak)) int step(const BakeOptions&) {                     \
    std::fprintf(stderr, "bake: " #step " isn't built yet, left out\n"); \
    return 0;                                                              \
  }

MISSING(BakeTables)
MISSING(BakeTexts)
MISSING(BakeFigures)
MISSING(BakeSounds)
MISSING(BakeIcons)
MISSING(BakeBundles)
