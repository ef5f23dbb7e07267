/*
 * Computes the value between s and e at time t of duration d, with one stateless function for each
 * curve shape. They share one signature, so a tweener can hold whichever it needs as a pointer and
 * call it with start 0 and end 1. The functions don't clamp: t has to stay within 0 to d and d
 * above zero, or the divisions and the square roots of the circle shapes can give NaN. The elastic
 * shapes take their swing from ElasticWave, and the other two bounces are built from
 * BounceEasingOut.
 */
#include "foundation/tween/EasingObject.h"

#include <cmath>

// `x` is the part of the whole time, `u` that of the half.

namespace {

struct Wave {
  float amplitude, shift;
};

// Picks amplitude and shift so that the unfaded swing equals the whole change where the curve
// meets its end. An amplitude smaller than the change can't do this and would push asin out of its
// range, so the change itself is used with a quarter period: change 1, amplitude 0.1 and period
// 0.12 give amplitude 1 and shift 0.03.
Wave ElasticWave(float change, float amplitude, float period) {
  if (amplitude == 0 || (change > 0 && change > amplitude) || (change < 0 && -change > amplitude))
    return {change, period * 0.25f};
  return {amplitude, period / EasingObject::TWO_PI * std::asin(change / amplitude)};
}

}  // namespace

// Recognises an easing by its function pointer, so a function not named here gets zeros. With
// 1.70158 a back curve goes about a tenth of the change beyond its end.
EasingObject::Parameters EasingObject::DEF_PARAM(EasingPosition easing) {
  if (easing == ElasticEasingIn || easing == ElasticEasingOut || easing == ElasticEasingInOut)
    return {0.1f, 0.12f};
  if (easing == BackEasingIn || easing == BackEasingOut || easing == BackEasingInOut)
    return {1.70158f, 0};
  return {};
}

float EasingObject::LinearEasing(float s, float e, float t, float d, float, float) {
  return (e - s) * t / d + s;
}

// Reaches e at half the time and is back at s at the end: at three quarters u is 1.5 and the value
// is halfway.
float EasingObject::LinearEasingInOut(float s, float e, float t, float d, float, float) {
  float u = t / (d * 0.5f);
  return s + (e - s) * (u < 1 ? u : 2 - u);
}

float EasingObject::QuadEasingIn(float s, float e, float t, float d, float, float) {
  float x = t / d;
  return s + (e - s) * x * x;
}

float EasingObject::QuadEasingOut(float s, float e, float t, float d, float, float) {
  float x = t / d;
  return s + (s - e) * x * (x - 2);
}

float EasingObject::QuadEasingInOut(float s, float e, float t, float d, float, float) {
  float u = t / (d * 0.5f);
  if (u < 1) return s + ((e - s) * 0.5f) * u * u;
  // Meets the first half at u = 1, where both give half the change; at u = 2 the bracket is -2,
  // which gives e.
  return s + (s - e) * 0.5f * ((u - 1) * (u - 1 - 2) - 1);
}

float EasingObject::CircEasingIn(float s, float e, float t, float d, float, float) {
  float x = t / d;
  return s + (s - e) * (std::sqrt(1 - x * x) - 1);
}

float EasingObject::CircEasingOut(float s, float e, float t, float d, float, float) {
  float y = t / d - 1;
  return s + (e - s) * std::sqrt(1 - y * y);
}

float EasingObject::CircEasingInOut(float s, float e, float t, float d, float, float) {
  float u = t / (d * 0.5f);
  if (u < 1) return s + (s - e) * 0.5f * (std::sqrt(1 - u * u) - 1);
  return s + (e - s) * 0.5f * (std::sqrt(1 - (u - 2) * (u - 2)) + 1);
}

// Starts 1/1024 of the change away from s, as 2 to the power -10 isn't zero, and ends on e.
// ExpoEasingOut is the mirror image and stops that much short of e.
float EasingObject::ExpoEasingIn(float s, float e, float t, float d, float, float) {
  return s + (e - s) * std::exp2(10 * (t / d - 1));
}

float EasingObject::ExpoEasingOut(float s, float e, float t, float d, float, float) {
  return s + (e - s) * (1 - std::exp2(-10 * t / d));
}

float EasingObject::ExpoEasingInOut(float s, float e, float t, float d, float, float) {
  float u = t / (d * 0.5f);
  if (u < 1) return s + (e - s) * 0.5f * std::exp2(10 * (u - 1));
  return s + (e - s) * 0.5f * (2 - std::exp2(-10 * (u - 1)));
}

float EasingObject::ElasticEasingIn(float s, float e, float t, float d, float amplitude,
                                    float period) {
  float x = t / d;
  // The exact ends are returned directly, because the fading factor is still 1/1024 at the far
  // side.
  if (t == 0) return s;
  if (x == 1) return e;
  // The period is in the unit of d, not a share of it: 0.12 in a tween of 0.6 makes five swings.
  // Zero would divide by zero below.
  if (period == 0) period = d * 0.3f;
  Wave wave = ElasticWave(e - s, amplitude, period);
  float y = x - 1;
  return s + std::exp2(10 * y) * wave.amplitude * std::sin((y * d - wave.shift) * -TWO_PI / period);
}

float EasingObject::ElasticEasingOut(float s, float e, float t, float d, float amplitude,
                                     float period) {
  float x = t / d;
  if (t == 0) return s;
  if (x == 1) return e;
  if (period == 0) period = d * 0.3f;
  Wave wave = ElasticWave(e - s, amplitude, period);
  return e + std::exp2(-10 * x) * wave.amplitude * std::sin((x * d - wave.shift) * TWO_PI / period);
}

float EasingObject::ElasticEasingInOut(float s, float e, float t, float d, float amplitude,
                                       float period) {
  float u = t / (d * 0.5f);
  if (t == 0) return s;
  if (u == 2) return e;
  if (period == 0) period = d * (0.3f * 1.5f);
  Wave wave = ElasticWave(e - s, amplitude, period);
  float y = u - 1;
  float w = std::sin((y * d - wave.shift) * TWO_PI / period);
  // Both halves meet in the middle: at y = 0 the swing is minus the change, so this gives s plus
  // half of it and the next line e minus half.
  if (u < 1) return s + std::exp2(10 * y) * wave.amplitude * w * -0.5f;
  return e + std::exp2(-10 * y) * wave.amplitude * w * 0.5f;
}

float EasingObject::BackEasingIn(float s, float e, float t, float d, float overshoot, float) {
  float x = t / d;
  return s + (e - s) * x * x * ((overshoot + 1) * x - overshoot);
}

float EasingObject::BackEasingOut(float s, float e, float t, float d, float overshoot, float) {
  float y = t / d - 1;
  return s + (e - s) * (y * y * ((overshoot + 1) * y + overshoot) + 1);
}

float EasingObject::BackEasingInOut(float s, float e, float t, float d, float overshoot, float) {
  float u = t / (d * 0.5f);
  // Each half covers only half the change, so the overshoot is enlarged to keep the dip near a
  // tenth of the whole.
  float o = overshoot * 1.525f;
  if (u < 1) return s + (e - s) * 0.5f * u * u * ((o + 1) * u - o);
  float z = u - 2;
  return s + (e - s) * 0.5f * (z * z * ((o + 1) * z + o) + 2);
}

float EasingObject::BounceEasingOut(float s, float e, float t, float d, float, float) {
  float x = t / d, v;
  // Four pieces of one parabola, each moved to its own low point at 0.75, 0.9375 and 0.984375
  // after the first. They touch 1 at the joins; x = 0.5 falls in the second and gives about 0.766.
  if (x < 1 / 2.75f)
    v = 7.5625f * x * x;
  else if (x < 2 / 2.75f)
    v = 7.5625f * (x - 1.5f / 2.75f) * (x - 1.5f / 2.75f) + 0.75f;
  else if (x < 2.5f / 2.75f)
    v = 7.5625f * (x - 2.25f / 2.75f) * (x - 2.25f / 2.75f) + 0.9375f;
  else
    v = 7.5625f * (x - 2.625f / 2.75f) * (x - 2.625f / 2.75f) + 0.984375f;
  return s + (e - s) * v;
}

float EasingObject::BounceEasingIn(float s, float e, float t, float d, float, float) {
  // The falling bounce played backwards in time and turned upside down.
  return (e - s) - BounceEasingOut(0, e - s, d - t, d) + s;
}

float EasingObject::BounceEasingInOut(float s, float e, float t, float d, float, float) {
  float c = e - s;
  if (t < d * 0.5f) return BounceEasingIn(0, c, 2 * t, d) * 0.5f + s;
  // Second half at double speed and half height: t = 0.75d asks for the bounce at 0.5d and gives
  // about 0.883 of the change.
  return c * 0.5f + BounceEasingOut(0, c, 2 * t - d, d) * 0.5f + s;
}
