#pragma once

#include <array>
#include <utility>
#include <vector>

struct MimicMetaData;

// What a chest of one level gives, as shares of 1.
struct MimicOdds {
  explicit MimicOdds(const MimicMetaData& chest);

  std::array<float, 3> grades{};            // the plain ones, from 1
  std::vector<std::pair<int, float>> sets;  // a piece of each of them
};

// How often a companion drawn is of each grade.
std::vector<std::pair<int, float>> CompanionOdds();
