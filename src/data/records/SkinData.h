#pragma once

#include "engine/engine.h"
#include "engine/json/Fields.h"

// An owned skin of the hero.
struct SkinData {
  int id = 0;
  int level = 0;
  int count = 0;  // duplicates toward the next level

  FIELDS(SkinData, id, level, count)
};
