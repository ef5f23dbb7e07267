/*
 * An axis-aligned rectangle held as two corners; its lower edges belong to it and its upper ones
 * don't, so neighbours never share a point.
 */
#pragma once

#include <glm/glm.hpp>

namespace engine {

// y goes up.
struct Rect {
  glm::vec2 min{0}, max{0};

  static Rect FromSize(glm::vec2 corner, glm::vec2 size) { return {corner, corner + size}; }
  float Width() const { return max.x - min.x; }
  float Height() const { return max.y - min.y; }
  glm::vec2 Size() const { return max - min; }
  glm::vec2 Center() const { return (min + max) * 0.5f; }
  bool Empty() const { return max.x <= min.x || max.y <= min.y; }
  bool Contains(glm::vec2 p) const {
    return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y;
  }
  bool Overlaps(const Rect& o) const {
    return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
  }
  // Rectangles that don't overlap give a result with max at or below min on some axis, which Empty
  // reports; its width or height may be negative.
  Rect Common(const Rect& o) const { return {glm::max(min, o.min), glm::min(max, o.max)}; }
  bool operator==(const Rect&) const = default;
};

}  // namespace engine
