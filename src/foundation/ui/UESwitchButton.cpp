/*
 * Draws a switch and a tab, each as a pair of objects of which one is shown. The switch flips
 * itself on a tap and reports it, while the tab only reports its index and waits for SetSelected.
 */
#include "foundation/ui/UESwitchButton.h"

#include "engine/ui/ui.h"

void UESwitchButton::SetOnOff(bool onOff) {
  if (onOff == isOn) return;
  isOn = onOff;
  UpdateVisuals();
}

void UESwitchButton::OnPointerClick(const PointerEvent&) {
  if (!CanvasGroup::Interactable(object)) return;
  isOn = !isOn;
  // Called after the flip and before drawing, so a listener that sets the switch back with
  // SetOnOff has its value drawn.
  onSwitch(isOn);
  UpdateVisuals();
}

void UESwitchButton::UpdateVisuals() {
  if (enabledObj) enabledObj->SetActive(isOn);
  if (disabledObj) disabledObj->SetActive(!isOn);
  if (!slider) return;
  float target = isOn ? 1 : 0;
  // Two slides at once would both write the slider.
  StopRoutine(sliding);
  // An inactive object gets the end value at once, without a routine.
  if (!object->Active())
    slider->value = target;
  else if (slider->value != target)
    sliding = StartRoutine(Slide(1 - target, target));
}

Routine UESwitchButton::Slide(float from, float to) {
  constexpr float kSeconds = 0.2f;
  for (float time = 0; time < kSeconds && slider; time += Clock::unscaledDelta) {
    slider->value = from + (to - from) * time / kSeconds;
    co_await NextFrame();
  }
  if (slider) slider->value = to;
}

void UETabButton::SetSelected(bool selected) {
  isSelected = selected;
  if (enabledObj) enabledObj->SetActive(selected);
  if (disabledObj) disabledObj->SetActive(!selected);
}

void UETabButton::OnPointerClick(const PointerEvent&) {
  if (CanvasGroup::Interactable(object)) onTab(index);
}

UI_WIDGET(UESwitchButton, Component) {
  BIND_FIELDS(enabledObj, disabledObj, slider, onSwitch, isOn)
}
UI_WIDGET(UETabButton, Component) { BIND_FIELDS(enabledObj, disabledObj, onTab, index, isSelected) }
