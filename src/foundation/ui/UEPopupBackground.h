#pragma once

#include "engine/engine.h"
#include "foundation/tween/SimpleTweener.h"

// The dark behind a dialog.
class UEPopupBackground : public Component {
 public:
  float alphaValue = 0.8f;  // when fully shown

  void Show(float tweenDuration);
  void Hide(float tweenDuration);
  void Tick() override;

 private:
  void Fade(float from, float to, float tweenDuration, bool blocks);

  SimpleTweenerEx alphaTweener;
  TweenLerp<float> alphaTweenValue;
};
