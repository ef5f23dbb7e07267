#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

// On or off. `mark` is shown while on, `offMark` while off; `onSprite` changes its own picture.
class Toggle : public Selectable {
 public:
  bool isOn = false;  // setting it tells nobody
  Ref<GameObject> mark, offMark;
  std::string onSprite;
  std::string group;  // toggles of one parent with the same group: one at a time is on
  Event<bool> onValueChanged;

  void Set(bool on);  // tells, when it changes
  void OnPointerClick(const PointerEvent& event) override;
  void LateTick() override;

 private:
  std::string offSprite_;
};

}  // namespace engine
