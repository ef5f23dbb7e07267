/*
 * Fits the UI's units into the window: SetPixels works out scale, viewport and height together,
 * and FromPixels uses them to turn window pixels into units.
 */
#include "engine/ui/Screen.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Screen::SetPixels(glm::ivec2 window) {
  if (window == window_ || window.x <= 0 || window.y <= 0) return;
  window_ = window;
  // The smaller ratio wins: 1440 x 1280 gives 1, so 720 pixels are filled and 360 stay free at
  // each side.
  scale_ = std::min(float(window.x) / kWidth, float(window.y) / kLeastHeight);
  int width = std::min(window.x, int(std::lround(kWidth * scale_)));
  viewport_ = {(window.x - width) / 2, 0, width, window.y};
  size_ = {kWidth, float(window.y) / scale_};
}

glm::vec2 Screen::FromPixels(glm::vec2 pixel) {
  return {(pixel.x - float(viewport_.x)) / scale_, size_.y - pixel.y / scale_};
}

}  // namespace engine
