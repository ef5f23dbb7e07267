/*
 * Compares two texts letter by letter while keeping a single row of the usual distance table, so
 * memory grows with `b` alone.
 */
#include "engine/math/EditDistance.h"

#include <algorithm>
#include <cctype>
#include <utility>
#include <vector>

namespace engine {

size_t EditDistance(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
  for (size_t i = 1; i <= a.size(); ++i) {
    // row[j] is about to be overwritten, so `corner` keeps the previous row's value at j - 1,
    // which a changed letter builds on.
    size_t corner = std::exchange(row[0], i);
    for (size_t j = 1; j <= b.size(); ++j) {
      bool same = std::tolower(static_cast<unsigned char>(a[i - 1])) ==
                  std::tolower(static_cast<unsigned char>(b[j - 1]));
      size_t best = std::min({row[j] + 1, row[j - 1] + 1, corner + (same ? 0 : 1)});
      corner = std::exchange(row[j], best);
    }
  }
  return row[b.size()];
}

}  // namespace engine
