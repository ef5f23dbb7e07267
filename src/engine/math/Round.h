#pragma once

#include <cmath>

#include "engine/math/BigInteger.h"

namespace engine {

// To the nearest whole number, halves to the even neighbour.
inline float RoundEven(float value) { return std::nearbyint(value); }
inline double RoundEven(double value) { return std::nearbyint(value); }
inline int RoundToInt(float value) { return ToInt32(double(RoundEven(value))); }
inline int RoundToInt(double value) { return ToInt32(RoundEven(value)); }

}  // namespace engine
