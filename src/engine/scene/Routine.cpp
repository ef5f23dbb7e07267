/*
 * Runs coroutines step by step on behalf of components. Resume lets a coroutine go on to its next
 * co_await, where await_transform writes the kind of wait into the shared state; Resume then files
 * the routine in the list for that wait. The three Run calls go through their lists and resume
 * what Ready lets pass. A routine that waits for another sits in no list: the other one holds it
 * among its waiters and resumes it when it ends.
 */
#include "engine/scene/Routine.h"

#include "engine/app/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Component.h"
#include "engine/scene/GameObject.h"

namespace engine {

namespace {

std::vector<RoutineHandle> framePass, endOfFrame, fixedStep;

std::vector<RoutineHandle>* ListFor(RoutineState::Wait wait) {
  switch (wait) {
    case RoutineState::Wait::EndOfFrame:
      return &endOfFrame;
    case RoutineState::Wait::FixedStep:
      return &fixedStep;
    case RoutineState::Wait::Child:
      return nullptr;  // the child's end resumes it
    default:
      return &framePass;
  }
}

bool Ready(const RoutineState& routine) {
  // A routine that a Tick starts in frame 10 and that waits one frame has notBefore 11, so the
  // routine pass later in frame 10 puts it back.
  if (Clock::frame < routine.notBefore) return false;
  switch (routine.wait) {
    case RoutineState::Wait::Seconds:
      return Clock::time >= routine.until;
    case RoutineState::Wait::RealSeconds:
      return Clock::unscaledTime >= routine.until;
    case RoutineState::Wait::Until:
      return routine.condition();
    default:
      return true;
  }
}

}  // namespace

RoutineState::~RoutineState() {
  // Frees the frame of a routine that was never started or was dropped midway. Resume and Stop
  // null the handle when they free it, so it isn't freed twice.
  if (handle) handle.destroy();
}

void Routine::promise_type::unhandled_exception() {
  std::string place = state->owner ? state->owner->object->Path() : "no owner";
  try {
    // Rethrown to learn its type. Afterwards the coroutine counts as ended while done stays false,
    // so Resume wakes no waiters.
    throw;
  } catch (const std::exception& error) {
    LogError("routine on %s ended: %s", place.c_str(), error.what());
  } catch (...) {
    LogError("routine on %s ended by an unknown exception", place.c_str());
  }
}

using Suspend = Routine::promise_type::Suspend;

Suspend Routine::promise_type::await_transform(WaitFrames wait) {
  if (wait.count <= 0) return {true};
  state->wait = RoutineState::Wait::Frames;
  state->notBefore = Clock::frame + wait.count;
  return {};
}

Suspend Routine::promise_type::await_transform(WaitSeconds wait) {
  state->wait = RoutineState::Wait::Seconds;
  state->notBefore = Clock::frame + 1;
  state->until = Clock::time + wait.seconds;
  return {};
}

Suspend Routine::promise_type::await_transform(WaitRealSeconds wait) {
  state->wait = RoutineState::Wait::RealSeconds;
  state->notBefore = Clock::frame + 1;
  state->until = Clock::unscaledTime + wait.seconds;
  return {};
}

Suspend Routine::promise_type::await_transform(WaitEndOfFrame) {
  state->wait = RoutineState::Wait::EndOfFrame;
  // Frame 0 has always passed, so the wait can end in the frame in which it began.
  state->notBefore = 0;
  return {};
}

Suspend Routine::promise_type::await_transform(WaitFixedStep) {
  state->wait = RoutineState::Wait::FixedStep;
  // One frame may hold several fixed steps, and each of them may resume the routine.
  state->notBefore = 0;
  return {};
}

Suspend Routine::promise_type::await_transform(WaitUntil wait) {
  if (wait.condition()) return {true};
  state->wait = RoutineState::Wait::Until;
  state->notBefore = Clock::frame + 1;
  state->condition = std::move(wait.condition);
  return {};
}

Suspend Routine::promise_type::await_transform(WaitWhile wait) {
  return await_transform(WaitUntil{[still = std::move(wait.condition)] { return !still(); }});
}

Suspend Routine::promise_type::await_transform(Routine child) {
  return await_transform(Routines::Start(state->owner, std::move(child)));
}

Suspend Routine::promise_type::await_transform(const RoutineHandle& other) {
  // A child that ran to its end in its first step lets the parent go on without suspending.
  if (!other || other->done) return {true};
  state->wait = RoutineState::Wait::Child;
  other->waiters.push_back(state->shared_from_this());
  return {};
}

RoutineHandle Routines::Start(Component* owner, Routine routine) {
  RoutineHandle state = routine.state;
  state->owner = owner;
  // Listed before the first step, because that step may already end the routine, and Resume then
  // takes it out again.
  if (owner) owner->routines_.push_back(state);
  Resume(state);
  return state;
}

void Routines::Resume(const RoutineHandle& held) {
  RoutineHandle routine = held;  // the list that held it may change under the step
  if (routine->stopped || !routine->handle) return;
  routine->running = true;
  routine->handle.resume();
  routine->running = false;
  bool ended = routine->handle.done();
  if (!ended && !routine->stopped) {
    if (auto* list = ListFor(routine->wait)) list->push_back(routine);
    return;
  }
  // The frame goes first, so the routine's locals are destroyed before a waiter goes on.
  routine->handle.destroy();
  routine->handle = nullptr;
  if (routine->owner) std::erase(routine->owner->routines_, routine);
  routine->owner = nullptr;
  auto waiters = std::move(routine->waiters);
  routine->waiters.clear();
  if (routine->done)
    for (auto& waiter : waiters) Resume(waiter);
}

void Routines::Stop(const RoutineHandle& held) {
  if (!held || held->stopped || !held->handle) return;
  // The reference may point into the owner's list, which is changed below; the copy keeps the
  // state alive.
  RoutineHandle routine = held;
  // One of the wait lists may still hold the routine; RunList drops it by this flag.
  routine->stopped = true;
  if (routine->owner) std::erase(routine->owner->routines_, routine);
  routine->owner = nullptr;
  routine->waiters.clear();
  if (routine->running) return;  // stopped from inside: its frame goes once the step returns
  std::exchange(routine->handle, nullptr).destroy();
}

void Routines::RunList(std::vector<RoutineHandle>& list) {
  std::vector<RoutineHandle> now;
  // Routines that wait again land in the emptied list, so none is resumed twice in one pass.
  now.swap(list);
  for (auto& routine : now) {
    if (routine->stopped) continue;
    bool ready = false;
    try {
      // A WaitUntil condition may throw; that ends its own routine and the rest of the pass goes
      // on.
      ready = Ready(*routine);
    } catch (const std::exception& error) {
      LogError("a routine's wait failed: %s", error.what());
      Stop(routine);
      continue;
    }
    if (ready)
      Resume(routine);
    else
      list.push_back(std::move(routine));
  }
}

void Routines::RunFrame() { RunList(framePass); }
void Routines::RunFixedStep() { RunList(fixedStep); }
void Routines::RunEndOfFrame() { RunList(endOfFrame); }
// Routines that wait for another routine are in no list and aren't counted.
size_t Routines::Count() { return framePass.size() + endOfFrame.size() + fixedStep.size(); }

void Routines::Clear() {
  for (auto* list : {&framePass, &endOfFrame, &fixedStep}) {
    auto all = std::move(*list);
    list->clear();
    for (auto& routine : all) Stop(routine);
  }
}

}  // namespace engine
