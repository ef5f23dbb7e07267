/*
 * Adds each frame's real duration to the scaled and unscaled times.
 */
#include "engine/scene/Clock.h"

#include <chrono>

namespace engine {

double Clock::Wall() {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration<double>(now).count() + wallOffset;
}

void Clock::Advance(float realDelta) {
  unscaledDelta = realDelta;
  delta = realDelta * scale;
  // Takes a fifth of the new value: at 0.02, one frame of 0.12 gives 0.04.
  smoothDelta = smoothDelta * 0.8f + delta * 0.2f;
  time += delta;
  unscaledTime += unscaledDelta;
  ++frame;
}

void Clock::Reset() {
  time = unscaledTime = 0;
  wallOffset = 0;
  delta = unscaledDelta = smoothDelta = 0;
  scale = 1;
  frame = 0;
}

}  // namespace engine
