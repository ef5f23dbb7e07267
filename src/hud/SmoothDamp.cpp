/*
 * Moves a value towards its target by a damped spring, whose speed the caller keeps in velocity
 * between calls.
 */
#include "hud/SmoothDamp.h"

#include <algorithm>

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed) {
  const float seconds = smoothTime;  // one frame: what is left after it is the spring's own rest
  if (seconds <= 0) return current;
  const float omega = 2 / smoothTime, x = omega * seconds;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float farthest = maxSpeed * smoothTime;
  const float gap = std::clamp(current - target, -farthest, farthest);
  const float goal = current - gap;
  const float push = (velocity + omega * gap) * seconds;
  velocity = (velocity - omega * push) * decay;
  const float next = goal + (gap + push) * decay;
  // True when the step reached or passed the target from either side, or began there; the spring
  // then stops dead.
  if ((target > current) == (next > target)) {
    velocity = 0;
    return target;
  }
  return next;
}
