#pragma once

#include <vector>

#include "engine/json/Fields.h"

namespace engine {

struct CurveKey {
  float time = 0;
  float value = 0;
  float in = 0;   // slope where the curve comes in
  float out = 0;  // slope where it leaves
  FIELDS(CurveKey, time, value, in, out)
};

// A value over time, smooth between its keys. Before the first key and after the last it stands.
class AnimationCurve {
 public:
  AnimationCurve() = default;
  explicit AnimationCurve(std::vector<CurveKey> keys);

  static AnimationCurve Linear(float fromTime, float from, float toTime, float to);

  float Evaluate(float time) const;
  float Length() const { return keys.empty() ? 0 : keys.back().time; }

  std::vector<CurveKey> keys;  // in order of time
  FIELDS(AnimationCurve, keys)
};

}  // namespace engine
