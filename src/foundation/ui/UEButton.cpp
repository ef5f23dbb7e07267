/*
 * Pointer events set the flags of a press and start scale tweens; Tick moves the tween on and, for
 * a held button with useContinueClick, repeats the click. Clicks and repeats both go through
 * ForceClick, which cancelClick blocks until the next press or a disable. UEContinuativeButton
 * shares none of this: it builds on Button directly and counts ticks between clicks.
 */
#include "foundation/ui/UEButton.h"

#include <algorithm>

#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"

void UEButton::ScaleTo(float seconds, glm::vec2 from, glm::vec2 to) {
  tweenScale.Reset(seconds, EasingObject::LinearEasing);
  tweenScaleValue = tweenScale.CreateTween(from, to);
}

void UEButton::BackToNormal() { ScaleTo(0.2f, glm::vec2(object->LocalScale()), {1, 1}); }

void UEButton::Cancel() {
  buttonPressed = false;
  cancelClick = true;
  if (reactionType != UEReactionType::None) BackToNormal();
}

void UEButton::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  if (!IsInteractable()) return;
  continueCount = 0;
  continueThreshold = inital_continue_time;
  cancelClick = clickInvoked = false;
  buttonPressed = true;
  if (reactionType == UEReactionType::None) return;
  // A wobble still running from the last release would overwrite the new tween with its next step.
  StopRoutine(jelly);
  if (reactionType == UEReactionType::Jelly)
    ScaleTo(0.15f, {1, 1}, {1.248f, 0.904f});
  else
    ScaleTo(0.15f, {1, 1}, {1.1f, 1.1f});
}

void UEButton::OnPointerUp(const PointerEvent& event) {
  Button::OnPointerUp(event);
  // The pressed flag is cleared in any case. After Cancel there is nothing left to do, as the
  // scale is already on its way back.
  if (!std::exchange(buttonPressed, false) || cancelClick) return;
  if (reactionType == UEReactionType::Punch) BackToNormal();
  if (reactionType == UEReactionType::Jelly) jelly = StartRoutine(JellyTweenStart());
}

void UEButton::OnPointerExit(const PointerEvent& event) {
  Button::OnPointerExit(event);
  // The click that follows is called off by itself; what repeats has to stop now.
  if (buttonPressed && (useContinueClick || reactionType != UEReactionType::None)) Cancel();
}

void UEButton::OnMove(glm::vec2 direction) {
  Button::OnMove(direction);
  if (buttonPressed && reactionType != UEReactionType::None && !useContinueClick) Cancel();
}

void UEButton::OnPointerClick(const PointerEvent&) {
  clickInvoked = false;
  ForceClick();
}

void UEButton::ForceClick() {
  if (cancelClick || clickInvoked) return;
  // Left clear for a repeating button, so that ForceClick can press again during the same hold.
  if (!useContinueClick) clickInvoked = true;
  Press();
}

void UEButton::OnEnable() {
  Button::OnEnable();
  // Zero means that no scale was noted yet; later enables put the noted one back.
  if (localScale == glm::vec3(0))
    localScale = object->LocalScale();
  else
    object->SetLocalScale(localScale);
}

void UEButton::OnDisable() {
  Button::OnDisable();
  // A tween cut off halfway would leave the button deformed, so it is ended before the scale is
  // restored.
  tweenScale.Kill();
  object->SetLocalScale(localScale);
  buttonPressed = cancelClick = false;
}

void UEButton::Start() { localScale = object->LocalScale(); }

void UEButton::Tick() {
  if (!tweenScale.Completed()) {
    tweenScale.Update(Clock::unscaledDelta);
    glm::vec2 scale = tweenScaleValue.Value();
    // Rounded to hundredths: 1.248 is shown as 1.25 and 0.904 as 0.9.
    object->SetLocalScale(
        {RoundEven(scale.x / 0.01f) * 0.01f, RoundEven(scale.y / 0.01f) * 0.01f, 1});
  }
  if (!useContinueClick || !buttonPressed) return;
  if (continueThreshold > 0) {
    continueThreshold -= Clock::delta;
    return;
  }
  // The first repeat comes once 0.5 s have run out, the second after a wait of 0.1 s, and from
  // then on the wait is 0.05 s.
  continueThreshold = std::max(continue_continue_time - 0.05f * float(continueCount++), 0.05f);
  ForceClick();
}

Routine UEButton::JellyTweenStart() {
  struct Step {
    float seconds;
    glm::vec2 from, to;
  };
  static constexpr float kFirstWait = 0.15f;
  const Step steps[] = {{0.1f, {1.248f, 0.904f}, {0.92f, 1.12f}},
                        {0.15f, {0.92f, 1.12f}, {1.112f, 0.888f}},
                        {0.15f, {1.112f, 0.904f}, {0.944f, 1}},
                        {0.2f, {0.944f, 1}, {1.04f, 0.976f}},
                        {0.15f, {1.04f, 0.976f}, {1, 1}}};
  for (auto& step : steps) {
    ScaleTo(step.seconds, step.from, step.to);
    // The 0.1 s step also waits 0.15 s, holding its end shape for the rest. Real seconds match the
    // unscaled time that drives the tween in Tick.
    co_await WaitRealSeconds{std::max(step.seconds, kFirstWait)};
  }
}

void UEContinuativeButton::OnPointerDown(const PointerEvent& event) {
  Button::OnPointerDown(event);
  // Equal values make the first Tick of the press click at once.
  clickRate = curClickRate = MAX_CLICK_RATE;
}

void UEContinuativeButton::Tick() {
  if (!IsPressed()) return;
  if (clickRate != curClickRate) {
    ++curClickRate;
    return;
  }
  // The count to reach falls 10, 8, 6, 4, 2, 1. One more tick does the click, so at the end there
  // is a click every second tick.
  clickRate = std::max(MIN_CLICK_RATE, clickRate - 2);
  curClickRate = 0;
  Press();
}

UI_WIDGET(UEButton, Button) { BIND_FIELDS(useContinueClick, reactionType) }
UI_REPLACE(Button, UEButton)
UI_WIDGET(UEContinuativeButton, Button) {}
