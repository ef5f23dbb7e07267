#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

// An integer of any length. Up to 64 bits it is a plain number; only longer ones cost memory. The
// arithmetic stands in the .cpp, so that including this is cheap.
class BigInteger {
 public:
  BigInteger() = default;
  template <std::integral T>
  BigInteger(T value) {
    if constexpr (std::is_unsigned_v<T> && sizeof(T) == sizeof(int64_t)) {
      if (value > static_cast<T>(std::numeric_limits<int64_t>::max())) {
        SetUnsigned(value);
        return;
      }
    }
    small_ = static_cast<int64_t>(value);
  }
  explicit BigInteger(double value);             // cuts the fraction; infinities and NaN give 0
  explicit BigInteger(std::string_view digits);  // a sign and decimal digits; throws on others
  explicit BigInteger(const std::string& digits) : BigInteger(std::string_view(digits)) {}
  explicit BigInteger(const char* digits) : BigInteger(std::string_view(digits)) {}
  BigInteger(const BigInteger& other) : small_(other.small_) {
    if (other.big_) CopyBig(other);
  }
  BigInteger(BigInteger&& other) noexcept
      : small_(other.small_), big_(std::exchange(other.big_, nullptr)) {}
  BigInteger& operator=(const BigInteger& other) {
    if (!big_ && !other.big_)
      small_ = other.small_;
    else
      *this = BigInteger(other);
    return *this;
  }
  BigInteger& operator=(BigInteger&& other) noexcept {
    std::swap(small_, other.small_);
    std::swap(big_, other.big_);
    return *this;
  }
  ~BigInteger() {
    if (big_) Free();
  }

  BigInteger& operator+=(const BigInteger& other);
  BigInteger& operator-=(const BigInteger& other);
  BigInteger& operator*=(const BigInteger& other);
  BigInteger& operator/=(const BigInteger& other);  // towards zero; by zero throws
  BigInteger& operator%=(const BigInteger& other);
  BigInteger& operator<<=(unsigned bits);
  BigInteger& operator>>=(unsigned bits);
  BigInteger& operator++() { return *this += 1; }
  BigInteger& operator--() { return *this -= 1; }
  BigInteger operator-() const;

  friend BigInteger operator+(BigInteger a, const BigInteger& b) { return std::move(a += b); }
  friend BigInteger operator-(BigInteger a, const BigInteger& b) { return std::move(a -= b); }
  friend BigInteger operator*(BigInteger a, const BigInteger& b) { return std::move(a *= b); }
  friend BigInteger operator/(BigInteger a, const BigInteger& b) { return std::move(a /= b); }
  friend BigInteger operator%(BigInteger a, const BigInteger& b) { return std::move(a %= b); }
  friend BigInteger operator<<(BigInteger a, unsigned bits) { return std::move(a <<= bits); }
  friend BigInteger operator>>(BigInteger a, unsigned bits) { return std::move(a >>= bits); }

  int compare(const BigInteger& other) const {  // below, at or above 0
    if (big_ || other.big_) return CompareBig(other);
    return small_ < other.small_ ? -1 : small_ > other.small_;
  }
  friend bool operator==(const BigInteger& a, const BigInteger& b) { return a.compare(b) == 0; }
  friend std::strong_ordering operator<=>(const BigInteger& a, const BigInteger& b) {
    return a.compare(b) <=> 0;
  }

  bool is_zero() const { return !big_ && small_ == 0; }
  int sign() const { return compare(0); }
  std::string str() const;
  double ToDouble() const;
  // The nearest value that the type can hold.
  template <class T>
  T convert_to() const {
    if constexpr (std::is_floating_point_v<T>)
      return static_cast<T>(ToDouble());
    else if (big_)
      return sign() < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
    else if (std::cmp_greater(small_, std::numeric_limits<T>::max()))
      return std::numeric_limits<T>::max();
    else if (std::cmp_less(small_, std::numeric_limits<T>::min()))
      return std::numeric_limits<T>::min();
    else
      return static_cast<T>(small_);
  }
  template <class T>
  requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) explicit operator T() const {
    return convert_to<T>();
  }
  explicit operator bool() const { return !is_zero(); }

 private:
  struct Big;
  struct Access;
  void SetUnsigned(uint64_t value);
  void CopyBig(const BigInteger& other);
  int CompareBig(const BigInteger& other) const;
  void Free();

  int64_t small_ = 0;   // the value, unless big_ holds it
  Big* big_ = nullptr;  // only for what has no room in small_
};

BigInteger Pow(const BigInteger& base, unsigned exponent);
std::ostream& operator<<(std::ostream& out, const BigInteger& value);

// Reads an optional sign and decimal digits; anything else gives nothing.
std::optional<BigInteger> ParseBigInteger(std::string_view text);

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
  return value.convert_to<To>();
}

constexpr int32_t ToInt32(double value) { return SaturateCast<int32_t>(value); }
constexpr int64_t ToInt64(double value) { return SaturateCast<int64_t>(value); }
inline int32_t ToInt32(const BigInteger& value) { return SaturateCast<int32_t>(value); }
inline int64_t ToInt64(const BigInteger& value) { return SaturateCast<int64_t>(value); }

// Cuts the fraction; infinities and NaN give 0.
BigInteger ToBigInteger(double value);

}  // namespace engine
