#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Routine.h"

// Lets an action happen later, and is the handle to call it off or to wait for it:
//   auto run = Run::After(0.5, [] { ... });
//   run->Abort();
class Run : public std::enable_shared_from_this<Run> {
 public:
  using Handle = std::shared_ptr<Run>;
  using Action = std::function<void()>;

  explicit Run(std::string calleeName = "") : calleeName(std::move(calleeName)) {}

  // At once and then once a frame.
  static Handle EachFrame(Action action);
  // Times that aren't positive count frames; a count of 0 has no end.
  static Handle Every(float initialDelay, float interval, Action action);
  static Handle Every(float initialDelay, float interval, int count, Action action);
  static Handle After(float delay, Action action);  // game time
  static Handle AfterRealtime(float delay, Action action, std::string calleeName = "");
  static Handle AfterCoroutine(engine::Routine routine, Action action);
  static Handle NextFrame(Action action);  // at the end of this frame, after drawing
  static Handle NextUpdate(Action action) { return NextFrame(std::move(action)); }
  static Handle NextFixedUpdate(Action action);
  // A progress that rises to exactly 1, once a frame.
  static Handle Lerp(float duration, std::function<void(float)> action);
  static Handle Wait(std::function<bool()> predicate, Action action);
  static Handle Coroutine(engine::Routine routine);

  // Suppresses the calls that are still to come; the schedule itself runs to its end.
  void Abort() { abort = true; }
  bool IsDone() const { return isDone; }
  engine::RoutineHandle WaitFor();
  Handle ExecuteWhenDone(Action action);

 private:
  template <class Awaited>
  static engine::Routine OneShot(Handle run, Awaited awaited, Action action);
  static engine::Routine Repeat(Handle run, float initialDelay, float interval, int count,
                                Action action);
  static engine::Routine Sweep(Handle run, float duration, std::function<void(float)> action);
  static engine::Routine AwaitDone(Handle run, Action action);

  template <class Awaited>
  static Handle StartOneShot(Awaited awaited, Action action, std::string calleeName = "");

  std::string calleeName;
  bool isDone = false;
  bool abort = false;
};
