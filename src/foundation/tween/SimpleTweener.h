#pragma once

#include <functional>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <optional>

#include "engine/anim/AnimationCurve.h"
#include "engine/json/Enum.h"
#include "engine/math/Color.h"
#include "foundation/tween/EasingObject.h"

ENUM(TweenLoopType, int, Default, Yoyo)

// The easings by number, for templates.
ENUM(EasingType, int, LinearEasing, LinearEasingInOut, QuadEasingIn, QuadEasingOut, QuadEasingInOut,
     CircEasingIn, CircEasingOut, CircEasingInOut, ExpoEasingIn, ExpoEasingOut, ExpoEasingInOut,
     ElasticEasginIn, ElasticEasginOut, ElasticEasginInOut, BackEasginIn, BackEasginOut,
     BackEasginInOut, BounceEasingIn, BounceEasingOut, BounceEasingInOut)

class SimpleTweener;

// Two values and the way between them, as far along as their tweener is.
template <class T>
class TweenLerp {
 public:
  using Lerp = T (*)(const T& start, const T& end, float t);

  TweenLerp() = default;
  TweenLerp(T start, T end, Lerp lerp, const SimpleTweener* tweener)
      : enabled(true), start(start), end(end), lerp(lerp), tweener(tweener) {}

  T Value() const;
  const T& Start() const { return start; }
  const T& End() const { return end; }
  const SimpleTweener* Tweener() const { return tweener; }

  bool enabled = false;

 private:
  T start{}, end{};
  Lerp lerp = nullptr;
  const SimpleTweener* tweener = nullptr;
};

// A small clock. Its owner feeds it the time of each frame and reads values that follow it:
//   if (!tweener.Completed()) { tweener.Update(dt); SetAlpha(alpha.Value()); }
class SimpleTweener {
 public:
  using TweenLoopType = ::TweenLoopType;

  virtual ~SimpleTweener() = default;

  void Reset(float d, EasingObject::EasingPosition easingfn, float overshoot_amplitude = 0,
             float period = 0);
  // From the end value with a fading swing to the start value.
  void Shake(float d, float amplitude, float period);
  // These two go after the reset. A count below 1 has no end.
  void LoopType(TweenLoopType type, int count);
  void Delay(float seconds) { delay = seconds; }

  float Normalized() const { return duration == 0 ? 1 : elapsed / duration; }
  // The first question after the last cycle ends the tween.
  virtual bool Completed();
  bool Playing() const { return duration > 0; }
  virtual void Update(float deltaTime);
  void Kill() { duration = 0; }
  virtual void ForceComplete() { duration = 0; }

  // They go on past the ends, as an overshooting easing asks.
  static float FloatLerp(const float& start, const float& end, float t);
  static int IntLerp(const int& start, const int& end, float t);
  static glm::vec2 Vector2Lerp(const glm::vec2& start, const glm::vec2& end, float t);
  static glm::vec3 Vector3Lerp(const glm::vec3& start, const glm::vec3& end, float t);
  static engine::Color ColorLerp(const engine::Color& start, const engine::Color& end, float t);
  static glm::quat QuaternionLerp(const glm::quat& start, const glm::quat& end, float t);

  template <class T>
  TweenLerp<T> CreateTween(T start, T end, typename TweenLerp<T>::Lerp lerpfn) const {
    return {start, end, lerpfn, this};
  }
  TweenLerp<float> CreateTween(float s, float e) const { return {s, e, FloatLerp, this}; }
  TweenLerp<int> CreateTween(int s, int e) const { return {s, e, IntLerp, this}; }
  TweenLerp<glm::vec2> CreateTween(glm::vec2 s, glm::vec2 e) const {
    return {s, e, Vector2Lerp, this};
  }
  TweenLerp<glm::vec3> CreateTween(glm::vec3 s, glm::vec3 e) const {
    return {s, e, Vector3Lerp, this};
  }
  TweenLerp<engine::Color> CreateTween(engine::Color s, engine::Color e) const {
    return {s, e, ColorLerp, this};
  }
  TweenLerp<glm::quat> CreateTween(glm::quat s, glm::quat e) const {
    return {s, e, QuaternionLerp, this};
  }

  float duration = 0;  // of one cycle; 0 when nothing runs
  float elapsed = 0;
  bool reverse = false;       // this cycle runs backwards in time
  bool swapStartEnd = false;  // the values trade places
  float lastLerp = 0;
  float delay = 0;

 protected:
  virtual float Ease(float time) const;

 private:
  int tweenCount = 1;  // cycles left, this one included
  TweenLoopType loopType = TweenLoopType::Default;
  EasingObject::EasingPosition easing = nullptr;
  float easing_overshoot_amplitude = 0, easing_period = 0;
};

template <class T>
T TweenLerp<T>::Value() const {
  return tweener->swapStartEnd ? lerp(end, start, tweener->lastLerp)
                               : lerp(start, end, tweener->lastLerp);
}

// Tells when it is done.
class SimpleTweenerEx : public SimpleTweener {
 public:
  using EasingComplete = std::function<void()>;
  using EasingType = ::EasingType;

  void Reset(float d, EasingObject::EasingPosition fn, EasingComplete comp = {});
  void Reset(float d, EasingObject::EasingPosition fn, float overshoot_amplitude, float period,
             EasingComplete comp);
  void Reset(float d, const engine::AnimationCurve& curve, EasingComplete comp = {});
  void Shake(float d, float amplitude, float period, EasingComplete comp = {});

  // The curve in place of an easing: it tells the way by itself, whatever start and end are.
  float AnimCurveEasing(float s, float e, float deltaTime, float d, float = 0, float = 0) const;
  float GetAnimCurveEvaluated(float t) const { return animCurve ? animCurve->Evaluate(t) : 0; }

  // The callback runs inside the first question after the last cycle. It may start a new tween, in
  // which case the answer is no.
  bool Completed() override;
  void ForceComplete() override;

 protected:
  float Ease(float time) const override;

 private:
  EasingComplete onComplete;
  std::optional<engine::AnimationCurve> animCurve;
};

// A tweener with a value of its own, which it hands to a callback at every update.
template <class T>
class SimpleTween : public SimpleTweener {
 public:
  using OnUpdate = std::function<void(const T&)>;

  explicit SimpleTween(typename TweenLerp<T>::Lerp lerpfn) : lerpfn(lerpfn) {}

  void Tween(float delay, float d, EasingObject::EasingPosition easingfn, T start, T end,
             OnUpdate callback) {
    Tween(delay, d, easingfn, 0, 0, start, end, std::move(callback));
  }
  void Tween(float delay, float d, EasingObject::EasingPosition easingfn, float overshoot_amplitude,
             float period, T start, T end, OnUpdate callback) {
    Reset(d, easingfn, overshoot_amplitude, period);
    Begin(delay, start, end, std::move(callback));
  }
  void Shake(float delay, float d, T start, T end, OnUpdate callback) {
    SimpleTweener::Shake(d, 0.1f, 0.12f);
    Begin(delay, start, end, std::move(callback));
  }

  const T& Start() const { return tweenLerp.Start(); }
  const T& End() const { return tweenLerp.End(); }
  T Value() const { return tweenLerp.Value(); }

  void Update(float deltaTime) override {
    SimpleTweener::Update(deltaTime);
    if (onUpdate) onUpdate(Value());
  }

 private:
  void Begin(float seconds, T start, T end, OnUpdate callback) {
    Delay(seconds);
    tweenLerp = CreateTween(start, end, lerpfn);
    onUpdate = std::move(callback);
  }

  typename TweenLerp<T>::Lerp lerpfn;
  TweenLerp<T> tweenLerp;
  OnUpdate onUpdate;
};

// Linear for a value that names none.
EasingObject::EasingPosition EasingOf(EasingType type);
