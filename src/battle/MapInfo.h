#pragma once

#include "engine/math/Color.h"

// The light that goes with the hero.
struct MapInfo {
  engine::Color color;
  float range = 26;
  float intensity = 1.2f;
  float lightPosY = 9;  // above the hero
};
