#pragma once

#include <glm/glm.hpp>

#include "engine/scene/Ref.h"

namespace engine {

class GameObject;

// A mouse or a finger; in screen units.
struct PointerEvent {
  int pointer = 0;  // 0 is the mouse or the first finger
  glm::vec2 position{0};
  glm::vec2 delta{0};  // since the last event
  glm::vec2 pressPosition{0};
  bool dragging = false;
  bool clickable = false;   // still ends in a click when it is let go here
  Ref<GameObject> pressed;  // what was pressed
};

// Derive a component from these to be told. An event goes to the nearest object above the touched
// one that has such a component, and there to each of them.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}  // also when the pointer has left it
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}  // let go on the object that was pressed
};

class DragHandler {
 public:
  virtual ~DragHandler() = default;
  // false: a drag that starts that way is for somebody above.
  virtual bool WantsDrag(glm::vec2 /*way*/) const { return true; }
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnEndDrag(const PointerEvent&) {}
  // A wheel or a touchpad; true when it moved something.
  virtual bool OnScroll(glm::vec2 /*amount*/) { return false; }
};

}  // namespace engine
