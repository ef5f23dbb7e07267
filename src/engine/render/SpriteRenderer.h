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

// A band that follows its object and fades: the way of a blade, the tail of a missile.
class TrailRenderer : public Visual {
 public:
  float seconds = 0.25f;    // how long the tail stays
  glm::vec3 edge{0, 1, 0};  // from the object to the other side of the band, in its space
  Color color;
  float glow = 0.6f;
  int sortingOrder = 0;

  void Clear() { points_.clear(); }
  void OnDisable() override;
  void LateTick() override;
  void Draw(View& view) override;

 private:
  struct Point {
    glm::vec3 a, b;
    double time;
  };
  std::vector<Point> points_;
};

}  // namespace engine
