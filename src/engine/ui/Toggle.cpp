/*
 * Holds an on/off state that clicks and code change through one setter, which switches off the
 * others of its group before it tells its listeners. The pictures follow in the late tick, from
 * the state alone.
 */
#include "engine/ui/Toggle.h"

#include "engine/ui/Image.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Toggle, Selectable) { BIND_FIELDS(isOn, mark, offMark, onSprite, group, onValueChanged) }

void Toggle::Set(bool on) {
  if (isOn == on) return;
  isOn = on;
  // Listeners of the others run inside the loop and may destroy toggles, this one too; the Refs
  // notice that.
  Ref<Toggle> alive(this);
  if (on && !group.empty() && object->Parent()) {
    std::vector<Toggle*> others;
    object->Parent()->CollectInChildren(others);
    std::vector<Ref<Toggle>> held(others.begin(), others.end());
    for (auto& other : held)
      if (other && other.get() != this && other->group == group) other->Set(false);
  }
  if (alive) onValueChanged(isOn);
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (IsInteractable() && (group.empty() || !isOn)) Set(!isOn);
}

void Toggle::LateTick() {
  if (mark && mark->ActiveSelf() != isOn) mark->SetActive(isOn);
  if (offMark && offMark->ActiveSelf() == isOn) offMark->SetActive(!isOn);
  if (onSprite.empty() || !targetImage) return;
  // Its own picture is remembered before it is first replaced.
  if (offSprite_.empty()) offSprite_ = targetImage->sprite;
  targetImage->sprite = isOn ? onSprite : offSprite_;
}

}  // namespace engine
