#pragma once

#include <string>

#include "engine/math/Color.h"
#include "engine/render/Visual.h"

// A short outlined text that stands in the battle, always turned to who looks and never hidden by
// the fighters.
class WorldText : public engine::Visual {
 public:
  std::string text;
  engine::Color color;
  float size = 1;  // of a letter, in units
  int order = 10;

  void Draw(engine::View& view) override;
};

// What stands before all fighters: a place moved toward the eye, and how much smaller things must
// be there to look the same.
struct InFront {
  InFront(const engine::View& view, const glm::vec3& place);
  glm::vec3 place;
  float scale;
};
