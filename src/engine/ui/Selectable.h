#pragma once

#include "engine/scene/Event.h"
#include "engine/ui/PointerEvent.h"

namespace engine {

class Image;

// Something to press. It changes its picture: held down to `pressedSprite` (or, when that is empty,
// to the one called like the normal one with "_down"), off to `disabledSprite`.
class Selectable : public Component, public PointerHandler {
 public:
  bool interactable = true;
  Ref<Image> targetImage;  // found on the same object when it is empty
  std::string pressedSprite, disabledSprite;
  float pressedShift = 7;       // how far the face goes down with its content
  float disabledAlpha = 0.55f;  // of the content

  // With the groups above it, and active.
  bool IsInteractable() const;
  bool IsPressed() const { return pressed_ && inside_; }
  static Selectable* Last() { return last_.get(); }  // pressed last: gets the arrow keys

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  // Arrow keys while this was pressed last.
  virtual void OnMove(glm::vec2 /*direction*/) {}

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

  // Shows the present state; the layout pass calls it each frame.
  void UpdateLook();
  static const std::vector<Selectable*>& All();

 protected:
  bool pressed_ = false, inside_ = false;

 private:
  std::string normalSprite_, shownSprite_;
  static inline Ref<Selectable> last_;
};

}  // namespace engine
