#include "engine/math/Random.h"

#include <random>

namespace engine {

namespace {
// Its numbers are the same on every machine, unlike those of the standard distributions.
std::mt19937_64 source{std::random_device{}()};
}  // namespace

void Random::Seed(uint64_t seed) { source.seed(seed); }

int Random::Range(int min, int max) {
  if (max <= min) return min;
  auto span = static_cast<uint64_t>(static_cast<int64_t>(max) - min);
  return static_cast<int>(min + static_cast<int64_t>((source() >> 32) * span >> 32));
}

float Random::Range(float min, float max) {
  double part = double(source() >> 40) / double((1 << 24) - 1);
  return static_cast<float>(min + (double(max) - min) * part);
}

}  // namespace engine
