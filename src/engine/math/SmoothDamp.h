#pragma once

#include <glm/geometric.hpp>

namespace engine {

// One frame of a gliding value, a number or a place: a critically damped spring that never goes
// past `to`, at most `maxSpeed` a second. Nothing moves while the game stands still.
template <class T>
T SmoothDamp(const T& from, const T& to, T& velocity, float maxSpeed, float seconds) {
  if (seconds <= 0) return from;
  // The spring's time is the frame's own, which leaves these two figures of its curve.
  const float omega = 2 / seconds, decay = 1 / 6.8f;
  T way = from - to;
  const float farthest = maxSpeed * seconds, length = glm::length(way);
  if (length > farthest) way *= farthest / length;
  const T push = (velocity + omega * way) * seconds;
  velocity = (velocity - omega * push) * decay;
  const T next = from - way + (way + push) * decay;
  if (glm::dot(to - from, next - to) < 0) return next;
  velocity = T(0);
  return to;
}

}  // namespace engine
