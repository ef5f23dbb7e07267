#pragma once

#include <glm/glm.hpp>

#include "engine/json/Enum.h"

namespace engine {

ENUM(TextAlign, int, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// Parts of the free room at the left and below: (0, 1) is the upper left corner.
inline glm::vec2 AlignPart(TextAlign align) {
  return {int(align) % 3 * 0.5f, 1 - int(align) / 3 * 0.5f};
}

}  // namespace engine
