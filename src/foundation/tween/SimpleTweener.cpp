/*
 * Advances a tween's clock and turns it into lastLerp, the progress that every TweenLerp made from
 * the tweener reads. A tween begins with Reset, then LoopType and Delay, then one Update a frame.
 * The end comes in two steps: Update marks the last cycle by a huge elapsed, and the next
 * Completed sets duration to 0. SimpleTweenerEx runs its callback in that second step, so the
 * final value can still be shown first.
 */
#include "foundation/tween/SimpleTweener.h"

#include <algorithm>
#include <limits>

#include "engine/math/BigInteger.h"

// Clears delay, loops and direction too, so those are set afterwards. A duration of 0 counts as
// completed from the outset, with lastLerp left at 0 and no callback from Completed.
void SimpleTweener::Reset(float d, EasingObject::EasingPosition easingfn, float overshoot_amplitude,
                          float period) {
  duration = d;
  elapsed = lastLerp = delay = 0;
  reverse = swapStartEnd = false;
  tweenCount = 1;
  loopType = TweenLoopType::Default;
  easing = easingfn ? easingfn : EasingObject::LinearEasing;
  easing_overshoot_amplitude = overshoot_amplitude;
  easing_period = period;
}

void SimpleTweener::Shake(float d, float amplitude, float period) {
  SimpleTweener::Reset(d, EasingObject::ElasticEasingOut, amplitude, period);
  // Has to follow the reset, which clears it.
  swapStartEnd = true;
}

void SimpleTweener::LoopType(TweenLoopType type, int count) {
  // Endless is really 2147483647 cycles, counted down like any other number.
  tweenCount = count >= 1 ? count : std::numeric_limits<int>::max();
  loopType = type;
}

bool SimpleTweener::Completed() {
  // Update caps elapsed at duration, so it is greater only after the last cycle has been marked.
  if (duration > 0 && elapsed > duration) duration = 0;
  return duration == 0;
}

float SimpleTweener::Ease(float time) const {
  return easing(0, 1, time, duration, easing_overshoot_amplitude, easing_period);
}

void SimpleTweener::Update(float deltaTime) {
  // In SimpleTweenerEx this question may run the callback and start a new tween, which the rest of
  // this update then advances.
  if (Completed()) return;
  if (delay > 0) {
    if (deltaTime < delay) {
      delay -= deltaTime;
      return;
    }
    // Only the time left after the delay counts: a delay of 0.5 with two frames of 0.3 gives the
    // tween about 0.1.
    deltaTime -= delay;
    delay = 0;
  }
  // The cap makes a cycle finish exactly on its end. Time beyond it is dropped, not carried into
  // the next cycle.
  elapsed = std::min(elapsed + deltaTime, duration);
  lastLerp = Ease(reverse ? duration - elapsed : elapsed);
  if (elapsed < duration) return;
  if (--tweenCount == 0) {
    elapsed = std::numeric_limits<float>::max();
    return;
  }
  elapsed = 0;
  // Each direction is a cycle of its own, so a Yoyo there and back needs a count of 2.
  if (loopType == TweenLoopType::Yoyo) reverse = !reverse;
}

float SimpleTweener::FloatLerp(const float& start, const float& end, float t) {
  return (end - start) * t + start;
}
int SimpleTweener::IntLerp(const int& start, const int& end, float t) {
  // The product is a float, so spans above 16777216 can lose single steps.
  return start + engine::ToInt32(static_cast<double>(static_cast<float>(end - start) * t));
}
glm::vec2 SimpleTweener::Vector2Lerp(const glm::vec2& start, const glm::vec2& end, float t) {
  return start + (end - start) * t;
}
glm::vec3 SimpleTweener::Vector3Lerp(const glm::vec3& start, const glm::vec3& end, float t) {
  return start + (end - start) * t;
}
engine::Color SimpleTweener::ColorLerp(const engine::Color& start, const engine::Color& end,
                                       float t) {
  return Lerp(start, end, t);
}
glm::quat SimpleTweener::QuaternionLerp(const glm::quat& start, const glm::quat& end, float t) {
  // Takes the shorter way round, so it can't make a turn of more than 180 degrees.
  return glm::slerp(start, end, t);
}

void SimpleTweenerEx::Reset(float d, EasingObject::EasingPosition fn, EasingComplete comp) {
  auto parameters = EasingObject::DEF_PARAM(fn);
  Reset(d, fn, parameters.overshootAmplitude, parameters.period, std::move(comp));
}

void SimpleTweenerEx::Reset(float d, EasingObject::EasingPosition fn, float overshoot_amplitude,
                            float period, EasingComplete comp) {
  SimpleTweener::Reset(d, fn, overshoot_amplitude, period);
  // Ease prefers a curve whenever there is one, so one left from an earlier tween would hide the
  // new easing.
  animCurve.reset();
  onComplete = std::move(comp);
}

void SimpleTweenerEx::Reset(float d, const engine::AnimationCurve& curve, EasingComplete comp) {
  SimpleTweener::Reset(d, nullptr);
  animCurve = curve;
  onComplete = std::move(comp);
}

void SimpleTweenerEx::Shake(float d, float amplitude, float period, EasingComplete comp) {
  SimpleTweener::Shake(d, amplitude, period);
  animCurve.reset();
  onComplete = std::move(comp);
}

bool SimpleTweenerEx::Completed() {
  if (duration > 0 && elapsed > duration) ForceComplete();
  return SimpleTweener::Completed();
}

void SimpleTweenerEx::ForceComplete() {
  // Comes before the callback, so that a tween started in there keeps its duration and a question
  // asked in there doesn't run the callback again.
  duration = 0;
  if (auto callback = onComplete) callback();  // a copy: it may start the next tween
}

float SimpleTweenerEx::AnimCurveEasing(float, float, float deltaTime, float, float, float) const {
  // Reads the curve over 0 to 1. Update calls this only while duration isn't 0.
  return GetAnimCurveEvaluated(deltaTime / duration);
}

float SimpleTweenerEx::Ease(float time) const {
  return animCurve ? AnimCurveEasing(0, 1, time, duration) : SimpleTweener::Ease(time);
}

EasingObject::EasingPosition EasingOf(EasingType type) {
  // The order has to match EasingType, as its number is the index: QuadEasingOut is 3. Numbers
  // outside the table give the linear easing.
  static const EasingObject::EasingPosition functions[] = {
      EasingObject::LinearEasing,     EasingObject::LinearEasingInOut,
      EasingObject::QuadEasingIn,     EasingObject::QuadEasingOut,
      EasingObject::QuadEasingInOut,  EasingObject::CircEasingIn,
      EasingObject::CircEasingOut,    EasingObject::CircEasingInOut,
      EasingObject::ExpoEasingIn,     EasingObject::ExpoEasingOut,
      EasingObject::ExpoEasingInOut,  EasingObject::ElasticEasingIn,
      EasingObject::ElasticEasingOut, EasingObject::ElasticEasingInOut,
      EasingObject::BackEasingIn,     EasingObject::BackEasingOut,
      EasingObject::BackEasingInOut,  EasingObject::BounceEasingIn,
      EasingObject::BounceEasingOut,  EasingObject::BounceEasingInOut};
  int index = engine::ToInt(type);
  return index >= 0 && index < 20 ? functions[index] : EasingObject::LinearEasing;
}
