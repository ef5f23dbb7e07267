#pragma once

#include "engine/scene/Component.h"

namespace engine {

// What all of an object's tree shares.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool interactable = true;    // false: everything below looks and acts as switched off
  bool blocksRaycasts = true;  // false: input passes through to what lies behind
  bool ignoreParentGroups = false;

  // With all groups above it.
  static float AlphaOf(const GameObject* object);
  static bool Interactable(const GameObject* object);
};

}  // namespace engine
