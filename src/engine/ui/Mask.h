#pragma once

#include <optional>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace engine {

// Shows what lies below it, pictures, particles and models alike, only inside its rectangle, and
// lets pointers touch it only there.
class Mask : public Component {
 public:
  glm::vec4 padding{0};         // left, top, right, bottom: shrinks the window
  engine::Rect Window() const;  // in screen units
  // What all masks above an object leave of the screen.
  static engine::Rect ClipOf(const GameObject* object);
};

using RectMask = Mask;

}  // namespace engine
