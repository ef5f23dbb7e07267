#pragma once

#include <cstdint>

// What the player has gathered makes every kill worth more, wherever it falls.
class Gains {
 public:
  static float CoinRate(bool isResting = false);
  static float ExpRate();
  static float DropRate();
  static int64_t Exp(int64_t exp);        // with the boosts that run now
  static int64_t Stones(int64_t stones);  // likewise
};
