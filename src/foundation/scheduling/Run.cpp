/*
 * Turns each kind of deferred call into a routine on the CoroutineHelper; most calls hand back the
 * Run whose flags that routine reads and sets. One-shot calls differ only in what they await,
 * while repeats, progress sweeps and waits for another run have loops of their own. Abort merely
 * sets a flag, which is tested right before an action would be called.
 */
#include "foundation/scheduling/Run.h"

#include <algorithm>
#include <limits>

#include "engine/math/Rounding.h"
#include "foundation/scheduling/CoroutineHelper.h"

template <class Awaited>
Routine Run::OneShot(Handle run, Awaited awaited, Action action) {
  co_await std::move(awaited);
  // The flag is read after the wait, so an aborted run still becomes done, but no earlier than it
  // would have.
  if (!run->abort && action) action();
  run->isDone = true;
}

template <class Awaited>
Run::Handle Run::StartOneShot(Awaited awaited, Action action, std::string calleeName) {
  auto run = std::make_shared<Run>(std::move(calleeName));
  CoroutineHelper::Instance()->StartRoutine(OneShot(run, std::move(awaited), std::move(action)));
  return run;
}

Routine Run::Repeat(Handle run, float initialDelay, float interval, int count, Action action) {
  // An initialDelay of -3 waits three frames.
  if (initialDelay > 0)
    co_await WaitSeconds{initialDelay};
  else
    co_await WaitFrames{RoundToInt(-initialDelay)};
  // A negative count makes no call: the run is done once the initial delay is over.
  int remaining = count == 0 ? std::numeric_limits<int>::max() : count;
  for (; remaining >= 1 && !run->abort && action; --remaining) {
    action();
    // The wait also follows the last call, so isDone comes one interval after it. At least one
    // frame passes between calls; without that, an endless repeat with interval 0 would never give
    // control back.
    if (interval > 0)
      co_await WaitSeconds{interval};
    else
      co_await WaitFrames{std::max(1, RoundToInt(-interval))};
  }
  run->isDone = true;
}

Routine Run::Sweep(Handle run, float duration, std::function<void(float)> action) {
  for (float t = 0; t < 1;) {
    // With a duration of 0.5 and frames of 0.2 seconds the action gets 0.4, 0.8 and then 1,
    // clamped from 1.2. A duration of 0 or less gives a single call with 1.
    t = duration > 0 ? std::clamp(t + Clock::delta / duration, 0.0f, 1.0f) : 1;
    if (!run->abort && action) action(t);
    co_await engine::NextFrame();
  }
  run->isDone = true;
}

// Polls once a frame, and goes on at once if the run is done already. An aborted run counts as
// done too, so the action follows it as well.
Routine Run::AwaitDone(Handle run, Action action) {
  while (!run->isDone) co_await engine::NextFrame();
  if (action) action();
}

Run::Handle Run::EachFrame(Action action) { return Every(0, 0, 0, std::move(action)); }

Run::Handle Run::Every(float initialDelay, float interval, Action action) {
  return Every(initialDelay, interval, 0, std::move(action));
}

Run::Handle Run::Every(float initialDelay, float interval, int count, Action action) {
  auto run = std::make_shared<Run>();
  CoroutineHelper::Instance()->StartRoutine(
      Repeat(run, initialDelay, interval, count, std::move(action)));
  return run;
}

Run::Handle Run::After(float delay, Action action) {
  return StartOneShot(WaitSeconds{delay}, std::move(action));
}

Run::Handle Run::AfterRealtime(float delay, Action action, std::string calleeName) {
  return StartOneShot(WaitRealSeconds{delay}, std::move(action), std::move(calleeName));
}

Run::Handle Run::AfterCoroutine(Routine routine, Action action) {
  return StartOneShot(std::move(routine), std::move(action));
}

Run::Handle Run::NextFrame(Action action) {
  return StartOneShot(WaitEndOfFrame{}, std::move(action));
}

Run::Handle Run::NextFixedUpdate(Action action) {
  return StartOneShot(WaitFixedStep{}, std::move(action));
}

Run::Handle Run::Lerp(float duration, std::function<void(float)> action) {
  auto run = std::make_shared<Run>();
  CoroutineHelper::Instance()->StartRoutine(Sweep(run, duration, std::move(action)));
  return run;
}

Run::Handle Run::Wait(std::function<bool()> predicate, Action action) {
  return StartOneShot(WaitUntil{std::move(predicate)}, std::move(action));
}

Run::Handle Run::Coroutine(Routine routine) { return StartOneShot(std::move(routine), {}); }

// The routine holds a shared pointer to this run, which keeps it alive while it is waited for.
RoutineHandle Run::WaitFor() {
  return CoroutineHelper::Instance()->StartRoutine(AwaitDone(shared_from_this(), {}));
}

Run::Handle Run::ExecuteWhenDone(Action action) {
  CoroutineHelper::Instance()->StartRoutine(AwaitDone(shared_from_this(), std::move(action)));
  return std::make_shared<Run>();
}
