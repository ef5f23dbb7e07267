#pragma once

#include <glm/glm.hpp>
#include <memory>

#include "engine/math/Color.h"
#include "engine/render/Visual.h"

namespace engine {

class Texture;

// A picture in the world.
class SpriteRenderer : public Visual {
 public:
  std::shared_ptr<Texture> texture;
  glm::vec4 part{0, 0, 1, 1};  // left, top, right, bottom of what is shown of it
  Color color;
  float pixelsPerUnit = 100;
  glm::vec2 pivot{0.5f, 0.5f};  // from the lower left corner
  bool billboard = false;       // turns to the camera; else it stands as its object does
  float glow = 0;               // 1: adds its light to what is behind
  int sortingOrder = 0;

  void Draw(View& view) override;
};

}  // namespace engine
