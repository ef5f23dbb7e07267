#pragma once

#include "engine/engine.h"
#include "engine/ui/PointerEvent.h"
#include "foundation/tween/SimpleTweener.h"

// The dark behind a dialog; a tap on it asks the dialog to close.
class UEPopupBackground : public Component, public PointerHandler {
 public:
  float alphaValue = 0.8f;  // when fully shown

  void Show(float tweenDuration);
  void Hide(float tweenDuration);
  void Tick() override;
  void OnPointerClick(const PointerEvent& event) override;

 private:
  void Fade(float from, float to, float tweenDuration, bool blocks);

  SimpleTweenerEx alphaTweener;
  TweenLerp<float> alphaTweenValue;
};
