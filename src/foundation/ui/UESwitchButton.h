#pragma once

#include "engine/engine.h"
#include "engine/ui/PointerEvent.h"

namespace engine {
class Slider;
}

// On or off, with a picture for each and maybe a knob that slides between them.
class UESwitchButton : public Component, public PointerHandler {
 public:
  Ref<GameObject> enabledObj, disabledObj;
  Ref<Slider> slider;
  Event<bool> onSwitch;
  bool isOn = false;

  bool IsOn() const { return isOn; }
  void SetOnOff(bool onOff);  // tells nobody
  void ChangeOnOff(bool onOff) { SetOnOff(onOff); }

  void OnPointerClick(const PointerEvent& event) override;
  void Start() override { UpdateVisuals(); }

 private:
  void UpdateVisuals();
  Routine Slide(float from, float to);
  RoutineHandle sliding;
};

// One tab of a row. Its owner selects it, told by onTab.
class UETabButton : public Component, public PointerHandler {
 public:
  Ref<GameObject> enabledObj, disabledObj;
  Event<int> onTab;
  int index = 0;
  bool isSelected = false;

  int Index() const { return index; }
  bool IsSelected() const { return isSelected; }
  void SetSelected(bool selected);
  void SetIndex(int newIndex) { index = newIndex; }
  void AddTapClickEvent(std::function<void(int)> evt) { onTab.Add(std::move(evt)); }

  void OnPointerClick(const PointerEvent& event) override;
  void Start() override { SetSelected(isSelected); }
};
