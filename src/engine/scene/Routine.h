#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Component;
class Routine;

struct WaitFrames {
  int count = 1;
};  // 1: the next frame's routine pass
struct WaitSeconds {
  double seconds;
};  // game time
struct WaitRealSeconds {
  double seconds;
};                         // unscaled time: goes on while the game stands still
struct WaitEndOfFrame {};  // after drawing
struct WaitFixedStep {};
// Never write a lambda that captures inside a co_await, neither here nor as an argument: g++ 12
// destroys what it holds twice. Give it a name first:
//   const auto closed = [popup] { return !popup; };
//   co_await WaitUntil(closed);
struct WaitUntil {  // tested once a frame, first at once
  std::function<bool()> condition;
  WaitUntil(std::function<bool()> condition) : condition(std::move(condition)) {}
};
struct WaitWhile {
  std::function<bool()> condition;
  WaitWhile(std::function<bool()> condition) : condition(std::move(condition)) {}
};

inline WaitFrames NextFrame() { return {1}; }

// What runs or has run; others can wait for it and its owner can stop it.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
  enum class Wait { None, Frames, Seconds, RealSeconds, Until, Child, EndOfFrame, FixedStep };

  std::coroutine_handle<> handle;
  Component* owner = nullptr;
  Wait wait = Wait::None;
  int64_t notBefore = 0;  // the first frame in which the wait may end
  double until = 0;
  std::function<bool()> condition;
  std::vector<std::shared_ptr<RoutineState>> waiters;
  bool running = false;
  bool stopped = false;
  bool done = false;  // ran to its end; stays false when it was stopped or threw

  ~RoutineState();
};

using RoutineHandle = std::shared_ptr<RoutineState>;

// A step routine: a coroutine that the frame loop advances. Component::StartRoutine runs its first
// step at once; it ends silently with the component. Never write one as a capturing lambda: the
// captures die before the routine does.
class Routine {
 public:
  struct promise_type {
    RoutineState* state = nullptr;  // it owns this frame

    Routine get_return_object() {
      auto made = std::make_shared<RoutineState>();
      made->handle = std::coroutine_handle<promise_type>::from_promise(*this);
      state = made.get();
      return Routine(std::move(made));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() { state->done = true; }
    void unhandled_exception();

    struct Suspend {
      bool ready = false;
      bool await_ready() const noexcept { return ready; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const noexcept {}
    };
    Suspend await_transform(WaitFrames wait);
    Suspend await_transform(WaitSeconds wait);
    Suspend await_transform(WaitRealSeconds wait);
    Suspend await_transform(WaitEndOfFrame);
    Suspend await_transform(WaitFixedStep);
    Suspend await_transform(WaitUntil wait);
    Suspend await_transform(WaitWhile wait);
    Suspend await_transform(Routine child);  // starts it on the same component, waits for its end
    Suspend await_transform(const RoutineHandle& other);
  };

  explicit Routine(RoutineHandle state) : state(std::move(state)) {}

  RoutineHandle state;
};

// Advances every waiting routine; the frame loop calls it.
class Routines {
 public:
  static RoutineHandle Start(Component* owner, Routine routine);
  static void Stop(const RoutineHandle& routine);
  static void RunFrame();
  static void RunFixedStep();
  static void RunEndOfFrame();
  static size_t Count();  // waiting now
  static void Clear();

 private:
  friend struct Routine::promise_type;
  static void Resume(const RoutineHandle& routine);
  static void RunList(std::vector<RoutineHandle>& list);
};

}  // namespace engine
