#pragma once

#include <cmath>
#include <cstdint>

#include "engine/math/BigInteger.h"

namespace engine {

// To the nearest whole number, halves to the even neighbour; out of range gives the limit.
inline float RoundEven(float value) { return std::nearbyint(value); }
inline double RoundEven(double value) { return std::nearbyint(value); }
inline int32_t RoundToInt(double value) { return ToInt32(std::nearbyint(value)); }
inline int64_t RoundToLong(double value) { return ToInt64(std::nearbyint(value)); }

}  // namespace engine
