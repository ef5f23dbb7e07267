#pragma once

#include <cstdint>

namespace engine {

// The one source of chance: every draw of the game goes through it, so that a seed fixes them all.
class Random {
 public:
  static void Seed(uint64_t seed);

  static int Range(int min, int max);        // max excluded; min when there is nothing between
  static float Range(float min, float max);  // both ends included
  static float Value() { return Range(0.0f, 1.0f); }
};

}  // namespace engine
