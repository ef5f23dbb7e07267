#pragma once

#include "engine/engine.h"
#include "engine/ui/Button.h"
#include "foundation/tween/SimpleTweener.h"

ENUM(UEReactionType, int, None = 0, Jelly = 1, Punch = 11)

// The game's button: it wobbles or grows when pressed, and may repeat its click while held.
class UEButton : public Button {
 public:
  static constexpr float inital_continue_time = 0.5f;    // held before the first repeat
  static constexpr float continue_continue_time = 0.1f;  // the first interval after it

  bool useContinueClick = false;
  UEReactionType reactionType = UEReactionType::None;  // None: only what any button does

  // Clicks once for each press, unless that was called off.
  void ForceClick();

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnMove(glm::vec2 direction) override;
  void OnEnable() override;
  void OnDisable() override;
  void Start() override;
  void Tick() override;

 private:
  void ScaleTo(float seconds, glm::vec2 from, glm::vec2 to);
  void BackToNormal();
  void Cancel();
  Routine JellyTweenStart();

  glm::vec3 localScale{0};  // of the template
  SimpleTweener tweenScale;
  TweenLerp<glm::vec2> tweenScaleValue;
  RoutineHandle jelly;
  bool cancelClick = false;
  bool clickInvoked = false;
  bool buttonPressed = false;
  int continueCount = 0;
  float continueThreshold = 0;
};

// Clicks only while held, faster and faster.
class UEContinuativeButton : public Button {
 public:
  static constexpr float MAX_CLICK_RATE = 12, MIN_CLICK_RATE = 1;  // frames

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent&) override {}
  void Tick() override;

 private:
  float clickRate = MAX_CLICK_RATE, curClickRate = MAX_CLICK_RATE;
};
