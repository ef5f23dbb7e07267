#pragma once

#include "engine/scene/GameObject.h"
#include "engine/scene/Ref.h"

// Shows or hides a part that a template may lack.
inline void SetShown(const engine::Ref<engine::GameObject>& part, bool shown) {
  if (part && part->ActiveSelf() != shown) part->SetActive(shown);
}
inline bool IsShown(const engine::Ref<engine::GameObject>& part) {
  return part && part->ActiveSelf();
}
