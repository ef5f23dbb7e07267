#pragma once

#include <boost/multiprecision/cpp_int.hpp>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

using BigInteger = boost::multiprecision::cpp_int;

// Reads an optional sign and decimal digits; anything else gives nothing.
std::optional<BigInteger> ParseBigInteger(std::string_view text);
std::string ToText(const BigInteger& value);

// The nearest value the target can hold; a number that is none (NaN) gives 0. Fractions are cut.
template <class To>
constexpr To SaturateCast(double value) {
  static_assert(std::is_integral_v<To>);
  if (value != value) return 0;
  // The largest value may round up to a power of two that no longer fits, hence >=.
  if (value >= static_cast<double>(std::numeric_limits<To>::max()))
    return std::numeric_limits<To>::max();
  if (value <= static_cast<double>(std::numeric_limits<To>::min()))
    return std::numeric_limits<To>::min();
  return static_cast<To>(value);
}

template <class To>
To SaturateCast(const BigInteger& value) {
  static_assert(std::is_integral_v<To>);
  if (value > std::numeric_limits<To>::max()) return std::numeric_limits<To>::max();
  if (value < std::numeric_limits<To>::min()) return std::numeric_limits<To>::min();
  return static_cast<To>(value);
}

constexpr int32_t ToInt32(double value) { return SaturateCast<int32_t>(value); }
constexpr int64_t ToInt64(double value) { return SaturateCast<int64_t>(value); }
inline int32_t ToInt32(const BigInteger& value) { return SaturateCast<int32_t>(value); }
inline int64_t ToInt64(const BigInteger& value) { return SaturateCast<int64_t>(value); }

// Cuts the fraction; infinities and NaN give 0.
BigInteger ToBigInteger(double value);

}  // namespace engine
