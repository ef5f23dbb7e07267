#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

class Button : public Selectable {
 public:
  Event<> onClick;

  void OnPointerClick(const PointerEvent& event) override;
  // Clicks when it is interactable.
  void Press();
};

}  // namespace engine
