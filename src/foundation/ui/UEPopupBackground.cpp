/*
 * Fades the dark behind a dialog in and out, and passes taps on it to the UEPopup above it in the
 * hierarchy, which decides whether to close. Show and Hide start a tween that Tick carries on.
 */
#include "foundation/ui/UEPopupBackground.h"

#include "engine/ui/ui.h"
#include "foundation/ui/UEPopup.h"

void UEPopupBackground::Show(float tweenDuration) {
  object->GetOrAdd<CanvasGroup>()->alpha = 0;
  object->SetActive(true);
  Fade(0, alphaValue, tweenDuration, true);
}

void UEPopupBackground::Hide(float tweenDuration) { Fade(alphaValue, 0, tweenDuration, false); }

void UEPopupBackground::Fade(float from, float to, float tweenDuration, bool blocks) {
  // Half the dialog's time, so 0.2 s becomes 0.1 s. Whether it blocks touches changes only at the
  // end of the fade.
  alphaTweener.Reset(tweenDuration * 0.5f, EasingObject::LinearEasing, [this, blocks] {
    auto* group = object->GetOrAdd<CanvasGroup>();
    group->blocksRaycasts = group->interactable = blocks;
  });
  alphaTweenValue = alphaTweener.CreateTween(from, to);
}

void UEPopupBackground::Tick() {
  if (alphaTweener.Completed()) return;
  alphaTweener.Update(Clock::unscaledDelta);
  object->GetOrAdd<CanvasGroup>()->alpha = alphaTweenValue.Value();
}

void UEPopupBackground::OnPointerClick(const PointerEvent&) {
  if (auto* pop = object->GetInParents<UEPopup>()) pop->OnClickDarkBackground();
}

UI_WIDGET(UEPopupBackground, Component) { BIND_FIELDS(alphaValue) }
