#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/math/BigInteger.h"
#include "engine/math/Random.h"

// Draws by weight. What weighs nothing is never drawn; with nothing to draw, T{} is.
template <class T>
class Weighted {
 public:
  void Add(T item, int weight) {
    if (weight <= 0) return;
    total_ += weight;
    items_.push_back({std::move(item), total_});
  }
  bool Empty() const { return items_.empty(); }

  // Each with its share of 1.
  std::vector<std::pair<T, float>> Shares() const {
    std::vector<std::pair<T, float>> shares;
    int64_t begin = 0;
    for (const Entry& entry : items_)
      shares.emplace_back(entry.item,
                          static_cast<float>(entry.end - std::exchange(begin, entry.end)) /
                              static_cast<float>(total_));
    return shares;
  }

  T Pick() const {
    if (Empty()) return T{};
    const int64_t drawn = engine::Random::Range(0, engine::SaturateCast<int>(double(total_)));
    return std::upper_bound(items_.begin(), items_.end(), drawn,
                            [](int64_t at, const Entry& entry) { return at < entry.end; })
        ->item;
  }

 private:
  struct Entry {
    T item;
    int64_t end;  // of its share, from 0 on
  };
  std::vector<Entry> items_;
  int64_t total_ = 0;
};
