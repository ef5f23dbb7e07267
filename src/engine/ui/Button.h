#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable {
 public:
  Event<> onClick;
  // Every click of any button, before its own: for the click sound.
  static inline Event<Button*> onAnyClick;

  void OnPointerClick(const PointerEvent& event) override;
  // Clicks when it is interactable.
  void Press();
};

}  // namespace engine
