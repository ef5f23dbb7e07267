#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// The times of the running frame. Everything but the real clock is set by the frame loop alone, so
// a test can play a day in a second.
struct Clock {
  static inline double time = 0;          // game time: scaled, stands still while scale is 0
  static inline double unscaledTime = 0;  // time shown to the player, whatever the scale
  static inline float delta = 0;          // of this frame, scaled
  static inline float unscaledDelta = 0;  // of this frame, unscaled
  static inline float smoothDelta = 0;    // scaled, averaged over the last frames
  static inline float scale = 1;
  static inline float fixedDelta = 0.02f;
  static inline int64_t frame = 0;
  // Added to the device's clock. A test moves it to come back after a week, and a game that runs
  // faster than life takes it along.
  static inline std::atomic<double> wallOffset = 0;

  // Seconds since 1970 on the device's clock, moved by wallOffset. From any thread.
  static double Wall();

  static void Advance(float realDelta);
  static void Reset();
};

}  // namespace engine
