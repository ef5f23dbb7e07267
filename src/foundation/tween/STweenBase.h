#pragma once

#include "foundation/tween/STween.h"

// A movement set up in a template and started there or by code. Concrete classes say what a value
// is applied to.
template <class T>
class STweenBase : public STween {
 public:
  // Set by templates.
  TweenLoopType loopType = TweenLoopType::Default;
  int loopCount = 1;  // below 1: until it is stopped
  float duration = 0, delay = 0;
  T start{}, end{};
  EasingType easingType = EasingType::LinearEasing;
  bool restoreBeforeStart = true;
  bool unscaledTime = true;
  bool playOnStart = false;  // each time it is enabled
  bool inActiveOnComplete = false;
  bool useCurve = false;
  engine::AnimationCurve animCurve;
  Event<> onCompleteEvent;
  std::vector<Ref<STween>> beginWith;  // started and restored along with it; no circles

  void Begin() override {
    PlayTween();
    for (auto& other : std::vector(beginWith))
      if (other) other->Begin();
  }
  void Begin(T from, T to, EasingType easing = EasingType::LinearEasing) {
    start = from, end = to, easingType = easing;
    Begin();
  }
  void Restore() override {
    for (auto& other : std::vector(beginWith))
      if (other) other->Restore();
    UpdateValue(start);
  }
  virtual void UpdateValue(const T& value) = 0;
  virtual void PlayTween() {
    if (restoreBeforeStart) Restore();
    pause = false;
    auto done = [this] { OnCompleteTween(); };
    if (useCurve)
      tweener.Reset(duration, animCurve, done);
    else
      tweener.Reset(duration, EasingOf(easingType), done);
    tweener.LoopType(loopType, loopCount);
    tweener.Delay(delay);
    if (startsAtOnce) UpdateValue(start);
    tweenValue = tweener.CreateTween(start, end);
  }
  virtual void OnCompleteTween() {
    onCompleteEvent();
    if (inActiveOnComplete) object->SetActive(false);
  }

  void AddOnComplete(std::function<void()> call) { onCompleteEvent.Add(std::move(call)); }
  // Takes the place of all others, those of the template too.
  void SetOnComplete(std::function<void()> call) {
    onCompleteEvent.Clear();
    AddOnComplete(std::move(call));
  }
  // Ends it where it stands; its completion runs each time.
  void Stop() { tweener.ForceComplete(); }
  void Pause() { pause = true; }
  void Resume() { pause = false; }
  bool isPause() const { return pause; }
  // Runs the completion when it is due.
  bool IsPlaying() { return !tweener.Completed(); }
  T Value() const { return tweenValue.Value(); }

  void OnEnable() override {
    if (playOnStart) PlayTween();
  }
  void Tick() override {
    if (pause || tweener.Completed()) return;
    tweener.Update(unscaledTime ? Clock::unscaledDelta : ScaledDelta());
    UpdateValue(tweenValue.Value());
  }

 protected:
  virtual float ScaledDelta() const { return Clock::delta; }

  bool startsAtOnce = false;  // shows the start value also when it doesn't restore
  SimpleTweenerEx tweener;
  TweenLerp<T> tweenValue;
  bool pause = false;
};
