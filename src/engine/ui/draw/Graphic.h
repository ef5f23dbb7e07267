#pragma once

#include <glm/glm.hpp>

#include "engine/math/Color.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Painter;

// Anything that is drawn in a rectangle.
class Graphic : public Component {
 public:
  Color color;
  float rendererAlpha = 1;    // beside the colour's, for fades
  bool raycastTarget = true;  // stops pointers

  void Awake() override;
  // Draws itself into its rectangle; the painter knows place, clip and inherited alpha.
  virtual void Paint(Painter&) {}
  virtual bool Contains(glm::vec2 screen) const { return Rect()->Contains(screen); }
  // What a layout gives it when it can.
  virtual glm::vec2 PreferredSize() { return {0, 0}; }
  // Height it wants when it is that wide.
  virtual float PreferredHeight(float /*width*/) { return PreferredSize().y; }
  RectTransform* Rect() const { return RectTransform::Of(object); }
};

}  // namespace engine
