/*
 * Keeps two flags, pressed and inside, and derives the whole look from them in UpdateLook, which
 * runs after each change of theirs. Enabled objects are also kept in one list that All gives out.
 * Button adds a click on top.
 */
#include "engine/ui/Selectable.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/draw/Sprites.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Selectable, Component) {
  BIND_FIELDS(interactable, targetImage, pressedSprite, disabledSprite, pressedShift, disabledAlpha)
}
UI_WIDGET(Button, Selectable) { BIND_FIELDS(onClick) }

namespace {
std::vector<Selectable*> shown;
}

const std::vector<Selectable*>& Selectable::All() { return shown; }

void Selectable::Awake() {
  if (!targetImage) targetImage = object->Get<Image>();
}

void Selectable::OnEnable() {
  shown.push_back(this);
  UpdateLook();
}

void Selectable::OnDisable() {
  std::erase(shown, this);
  pressed_ = inside_ = false;
  UpdateLook();
}

bool Selectable::IsInteractable() const {
  return interactable && Running() && CanvasGroup::Interactable(object);
}

void Selectable::OnPointerDown(const PointerEvent&) {
  if (!IsInteractable()) return;
  pressed_ = inside_ = true;
  last_ = this;
  UpdateLook();
}
void Selectable::OnPointerUp(const PointerEvent&) {
  pressed_ = false;
  UpdateLook();
}
void Selectable::OnPointerEnter(const PointerEvent&) {
  inside_ = true;
  UpdateLook();
}
void Selectable::OnPointerExit(const PointerEvent&) {
  // pressed_ stays set, so a pointer that comes back while held shows the pressed look again.
  inside_ = false;
  UpdateLook();
}

void Selectable::UpdateLook() {
  auto* rect = RectTransform::Of(object);
  if (!rect) return;
  // An object that is not running does not count as off, and being off goes before being held
  // down.
  bool off = Running() && !IsInteractable(), down = !off && IsPressed();
  rect->contentAlpha = off ? disabledAlpha : 1;
  rect->contentShift = {0, down ? -pressedShift : 0};
  if (!targetImage) return;
  // Whoever sets another sprite meanwhile sets the normal one.
  std::string& sprite = targetImage->sprite;
  // Holding "a" may show "a_down", which is then also in shownSprite_, so the normal one stays
  // "a". A "b" set from outside differs from it and becomes the new normal one.
  if (sprite != shownSprite_ || normalSprite_.empty()) normalSprite_ = sprite;
  if (off && !disabledSprite.empty())
    sprite = disabledSprite;
  else if (down && !pressedSprite.empty())
    sprite = pressedSprite;
  else if (down && Sprites::Has(normalSprite_ + "_down"))
    sprite = normalSprite_ + "_down";
  else
    sprite = normalSprite_;
  shownSprite_ = sprite;
}

void Button::OnPointerClick(const PointerEvent&) { Press(); }

void Button::Press() {
  // Tested here and not in the click, since code can call Press too.
  if (IsInteractable()) onClick();
}

}  // namespace engine
