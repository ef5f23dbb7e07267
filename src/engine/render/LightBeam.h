#pragma once

#include <glm/glm.hpp>

#include "engine/math/Color.h"
#include "engine/render/Visual.h"

namespace engine {

// A ray of light between two places in the world, with a bright core.
class LightBeam : public Visual {
 public:
  glm::vec3 from{0}, to{0};
  float width = 1.4f;
  Color color;
  bool isOn = false;

  void Draw(View& view) override;
};

}  // namespace engine
