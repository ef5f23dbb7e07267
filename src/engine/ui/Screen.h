#pragma once

#include <glm/glm.hpp>

#include "engine/math/Rect.h"

namespace engine {

// The part of the window that the game fills, measured in units: always 720 wide and at least 1280
// high, whatever the window. All places of the UI, and all pointers, are in these units, from the
// lower left corner upwards. A window wider than that keeps bars at its sides.
class Screen {
 public:
  static constexpr float kWidth = 720, kLeastHeight = 1280;

  static float Width() { return kWidth; }
  static float Height() { return size_.y; }
  static glm::vec2 Size() { return size_; }
  static float Scale() { return scale_; }             // pixels to a unit
  static glm::ivec4 Viewport() { return viewport_; }  // x, y (from below), width, height in pixels

  static void SetPixels(glm::ivec2 window);
  static glm::vec2 FromPixels(glm::vec2 pixel);  // of the window, from its upper left corner

 private:
  static inline glm::vec2 size_{kWidth, kLeastHeight};
  static inline glm::ivec2 window_{720, 1280};
  static inline float scale_ = 1;
  static inline glm::ivec4 viewport_{0, 0, 720, 1280};
};

}  // namespace engine
