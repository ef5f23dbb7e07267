/*
 * Keeps a value within its range and shows it. Pointers set it by their place in the handle's
 * track, while LateTick carries it over to the fill and the handle, so a value written directly
 * shows as well.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Slider, Selectable) {
  BIND_FIELDS(value, minValue, maxValue, wholeNumbers, vertical, leastFill, fill, handle,
              onValueChanged)
}

void Slider::Set(float newValue) {
  // The ends are sorted first, for clamp needs them in order and minValue may be the larger one.
  newValue = std::clamp(newValue, std::min(minValue, maxValue), std::max(minValue, maxValue));
  if (wholeNumbers) newValue = std::nearbyint(newValue);
  if (newValue == value) return;
  value = newValue;
  onValueChanged(value);
}

float Slider::NormalizedValue() const {
  // Also works for a reversed range: from 10 to 0, a value of 8 gives 0.2.
  return maxValue == minValue ? 0
                              : std::clamp((value - minValue) / (maxValue - minValue), 0.0f, 1.0f);
}

void Slider::Follow(const PointerEvent& event) {
  if (!handle || !IsInteractable()) return;
  auto* track = handle->Parent();
  Rect room = track->GetRect();
  // On a track from -100 to 100, a pointer at 50 gives 150 / 200 = 0.75.
  glm::vec2 part = (track->ToLocal(event.position) - room.min) / glm::max(room.Size(), 1.0f);
  SetNormalizedValue(vertical ? part.y : part.x);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}
void Slider::OnDrag(const PointerEvent& event) { Follow(event); }

void Slider::LateTick() {
  float part = NormalizedValue();
  int axis = vertical ? 1 : 0;
  if (fill) {
    auto* image = fill->object->Get<Image>();
    if (image && image->fillMethod != FillMethod::None) {
      image->fillAmount = part;
    } else {
      // Its offsets at the other side stay as the template has them.
      auto* track = fill->Parent();
      float room = track ? track->Size()[axis] : 0;
      // A small value still shows leastFill units: with 20 in a room of 200, a part of 0.02 is
      // drawn as 0.1. At 0 the fill is hidden instead.
      float shown = part > 0 && room > 0 ? std::max(part, std::min(leastFill / room, 1.0f)) : part;
      fill->anchorMin[axis] = 0;
      fill->anchorMax[axis] = shown;
      if (fill->object->ActiveSelf() != (part > 0)) fill->object->SetActive(part > 0);
    }
  }
  // Both anchors meet in one point, so the handle's length on this axis is its sizeDelta alone.
  if (handle) handle->anchorMin[axis] = handle->anchorMax[axis] = part;
}

}  // namespace engine
