#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

class RectTransform;

// A value between two ends: a gauge, or with a handle something to drag. `fill` is stretched from
// the left, or filled when it is an Image with a fill method; `handle` moves along.
class Slider : public Selectable, public DragHandler {
 public:
  float value = 0;  // setting it tells nobody
  float minValue = 0, maxValue = 1;
  bool wholeNumbers = false;
  bool vertical = false;
  float leastFill = 0;  // units that stay filled above 0, so that round ends keep their shape
  Ref<RectTransform> fill, handle;
  Event<float> onValueChanged;

  void Set(float newValue);  // tells, when it changes
  float NormalizedValue() const;
  void SetNormalizedValue(float part) { Set(minValue + (maxValue - minValue) * part); }

  void OnPointerDown(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void LateTick() override;

 private:
  void Follow(const PointerEvent& event);
};

}  // namespace engine
