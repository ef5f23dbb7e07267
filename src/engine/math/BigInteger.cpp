#include "engine/math/BigInteger.h"

#include <charconv>
#include <cmath>

namespace engine {

std::optional<BigInteger> ParseBigInteger(std::string_view text) {
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  if (text.empty()) return std::nullopt;
  for (char c : text)
    if (c < '0' || c > '9') return std::nullopt;
  BigInteger value;
  if (text.size() <= 18) {
    int64_t small = 0;
    std::from_chars(text.data(), text.data() + text.size(), small);
    value = small;
  } else {
    // A leading zero would be taken for an octal number.
    text.remove_prefix(std::min(text.find_first_not_of('0'), text.size()));
    value = text.empty() ? BigInteger() : BigInteger(std::string(text));
  }
  return negative ? BigInteger(-value) : value;
}

std::string ToText(const BigInteger& value) { return value.str(); }

BigInteger ToBigInteger(double value) {
  if (std::abs(value) < 9e18) return BigInteger(static_cast<int64_t>(value));  // much faster
  return std::isfinite(value) ? BigInteger(std::trunc(value)) : BigInteger();
}

}  // namespace engine
