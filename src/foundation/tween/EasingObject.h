#pragma once

// How a value gets from its start to its end: `deltaTime` runs from 0 to `duration`. The last two
// parameters are the overshoot of the back shapes, and amplitude and period of the elastic ones.
struct EasingObject {
  using EasingPosition = float (*)(float s, float e, float deltaTime, float duration,
                                   float overshoot_amplitude, float period);

  static constexpr float TWO_PI = 6.2831855f;

  // What an easing gets when its caller names no extra parameters.
  struct Parameters {
    float overshootAmplitude = 0, period = 0;
  };
  static Parameters DEF_PARAM(EasingPosition easing);

  static float LinearEasing(float s, float e, float t, float d, float = 0, float = 0);
  static float LinearEasingInOut(float s, float e, float t, float d, float = 0, float = 0);
  static float QuadEasingIn(float s, float e, float t, float d, float = 0, float = 0);
  static float QuadEasingOut(float s, float e, float t, float d, float = 0, float = 0);
  static float QuadEasingInOut(float s, float e, float t, float d, float = 0, float = 0);
  static float CircEasingIn(float s, float e, float t, float d, float = 0, float = 0);
  static float CircEasingOut(float s, float e, float t, float d, float = 0, float = 0);
  static float CircEasingInOut(float s, float e, float t, float d, float = 0, float = 0);
  static float ExpoEasingIn(float s, float e, float t, float d, float = 0, float = 0);
  static float ExpoEasingOut(float s, float e, float t, float d, float = 0, float = 0);
  static float ExpoEasingInOut(float s, float e, float t, float d, float = 0, float = 0);
  static float ElasticEasingIn(float s, float e, float t, float d, float amplitude, float period);
  static float ElasticEasingOut(float s, float e, float t, float d, float amplitude, float period);
  static float ElasticEasingInOut(float s, float e, float t, float d, float amplitude,
                                  float period);
  static float BackEasingIn(float s, float e, float t, float d, float overshoot, float = 0);
  static float BackEasingOut(float s, float e, float t, float d, float overshoot, float = 0);
  static float BackEasingInOut(float s, float e, float t, float d, float overshoot, float = 0);
  static float BounceEasingIn(float s, float e, float t, float d, float = 0, float = 0);
  static float BounceEasingOut(float s, float e, float t, float d, float = 0, float = 0);
  static float BounceEasingInOut(float s, float e, float t, float d, float = 0, float = 0);
};
