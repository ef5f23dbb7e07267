/*
 * Intersects the screen with the windows of an object's own mask and those above it, skipping
 * masks that aren't running.
 */
#include "engine/ui/Mask.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Mask, Component) { BIND_FIELDS(padding) }

Rect Mask::Window() const {
  auto* rect = RectTransform::Of(object);
  if (!rect) return {{0, 0}, Screen::Size()};
  Rect window = rect->WorldRect();
  // The y axis points up, so the bottom padding raises min and the top padding lowers max.
  window.min += glm::vec2(padding.x, padding.w);
  window.max -= glm::vec2(padding.z, padding.y);
  return window;
}

Rect Mask::ClipOf(const GameObject* object) {
  Rect clip{{0, 0}, Screen::Size()};
  for (auto* rect = RectTransform::Of(object); rect; rect = rect->Parent())
    if (auto* mask = rect->GetParts().mask; mask && mask->Running())
      clip = clip.Common(mask->Window());
  return clip;
}

}  // namespace engine
