#pragma once

#include "engine/json/Enum.h"
#include "engine/scene/Event.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/RectTransform.h"

namespace engine {

class Slider;

// A window onto a larger content. Without `viewport` its own rectangle is the window (give it a
// Mask); without `content` its first child is what moves.
class ScrollRect : public Component, public DragHandler {
 public:
  bool horizontal = false, vertical = true;
  bool elastic = true;      // may be drawn past its end and comes back
  float elasticity = 0.1f;  // seconds to come back
  bool inertia = true;
  float deceleration = 0.135f;  // part of its speed left after a second
  float wheelStep = 80;
  Ref<RectTransform> viewport, content;
  Ref<RectTransform> thumb;         // a bar that shows where one is, in a track of its own
  Event<glm::vec2> onValueChanged;  // the normalized position

  // 0 is left and bottom, 1 right and top.
  glm::vec2 NormalizedPosition() const;
  float VerticalNormalizedPosition() const { return NormalizedPosition().y; }
  void SetNormalizedPosition(glm::vec2 position);
  void SetVerticalNormalizedPosition(float position);

  // Scrolls as little as needed to show all of it.
  void Reveal(const RectTransform* child);
  void StopMovement() { velocity_ = {0, 0}; }
  RectTransform* Viewport() const;  // the given one or its own

  void Awake() override;
  void OnDisable() override;
  void LateTick() override;
  bool WantsDrag(glm::vec2 way) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  bool OnScroll(glm::vec2 amount) override;

 private:
  glm::vec2 Excess() const;  // how far the content has left its bounds
  void Move(glm::vec2 by);
  glm::vec2 velocity_{0}, last_{1e9f};
  bool dragging_ = false;
};

}  // namespace engine
