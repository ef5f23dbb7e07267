/*
 * Gives a smooth value at a moment from keys that carry a time, a value and two slopes. The
 * constructor puts the keys in order of time, and Evaluate relies on that order for its binary
 * search.
 */
#include "engine/anim/AnimationCurve.h"

#include <algorithm>

namespace engine {

AnimationCurve::AnimationCurve(std::vector<CurveKey> all) : keys(std::move(all)) {
  std::stable_sort(keys.begin(), keys.end(),
                   [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

AnimationCurve AnimationCurve::Linear(float fromTime, float from, float toTime, float to) {
  // Two keys at the same time would divide by zero, so they get level slopes.
  float slope = toTime > fromTime ? (to - from) / (toTime - fromTime) : 0;
  return AnimationCurve({{fromTime, from, slope, slope}, {toTime, to, slope, slope}});
}

float AnimationCurve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  auto next = std::upper_bound(keys.begin(), keys.end(), time,
                               [](float t, const CurveKey& key) { return t < key.time; });
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  const CurveKey &a = next[-1], &b = *next;
  // The span is above zero: a is at or before the moment and b strictly after it, even where
  // several keys share a time.
  float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out +
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.in;
}

}  // namespace engine
