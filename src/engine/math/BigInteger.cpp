/*
 * Does the arithmetic for integers that live in 64 bits as long as they fit and in a
 * heap-allocated cpp_int beyond that. Operators try the plain way first and, on overflow or with a
 * big operand, compute through Access::Value and store through Access::Set. Set moves the result
 * back into 64 bits whenever it fits, and comparison and the zero test rely on that.
 */
#include "engine/math/BigInteger.h"

#include <boost/multiprecision/cpp_int.hpp>
#include <charconv>
#include <cmath>
#include <ostream>
#include <stdexcept>

namespace engine {

using boost::multiprecision::cpp_int;

namespace {

// At least one digit must follow the sign, so "-" and "+-5" are refused.
bool IsInteger(std::string_view text) {
  if (text.starts_with('-') || text.starts_with('+')) text.remove_prefix(1);
  return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

struct BigInteger::Big {
  cpp_int value;
};

struct BigInteger::Access {
  static cpp_int Value(const BigInteger& n) { return n.big_ ? n.big_->value : cpp_int(n.small_); }

  // Keeps the rule that big_ is set only for values outside the int64_t range. The value comes in
  // as a copy, so it may have been computed from n itself.
  static void Set(BigInteger& n, cpp_int value) {
    static const cpp_int least = std::numeric_limits<int64_t>::min();
    static const cpp_int most = std::numeric_limits<int64_t>::max();
    if (value >= least && value <= most) {
      n.small_ = static_cast<int64_t>(value);
      if (n.big_) n.Free();
    } else if (n.big_) {
      n.big_->value = std::move(value);
    } else {
      n.big_ = new Big{std::move(value)};
    }
  }
};

void BigInteger::SetUnsigned(uint64_t value) { Access::Set(*this, cpp_int(value)); }
// Overwrites big_ without freeing it, so it is only for a number that has none yet, as in the copy
// constructor.
void BigInteger::CopyBig(const BigInteger& other) { big_ = new Big(*other.big_); }
// The pointer is cleared along with the delete, so the destructor won't free it again.
void BigInteger::Free() { delete std::exchange(big_, nullptr); }

int BigInteger::CompareBig(const BigInteger& other) const {
  if (big_ && other.big_) return big_->value.compare(other.big_->value);
  // A number that needs the room is beyond every other one, on its side.
  return big_ ? big_->value.sign() : -other.big_->value.sign();
}

BigInteger::BigInteger(double value) {
  if (!std::isfinite(value)) return;
  // Below 2^62 the cast can't overflow, and it cuts the fraction by itself.
  if (std::abs(value) < 0x1p62)
    small_ = static_cast<int64_t>(value);
  else
    Access::Set(*this, cpp_int(std::trunc(value)));
}

BigInteger::BigInteger(std::string_view text) {
  if (!IsInteger(text)) throw std::invalid_argument("no integer: " + std::string(text));
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  // 18 digits always fit, as the largest int64_t has 19.
  if (text.size() <= 18) {
    std::from_chars(text.data(), text.data() + text.size(), small_);
  } else {
    // A leading zero would be taken for an octal number.
    text.remove_prefix(std::min(text.find_first_not_of('0'), text.size() - 1));
    Access::Set(*this, cpp_int(std::string(text)));
  }
  // The sign comes last. For "-9223372036854775808" the digits alone need big_, and negating them
  // brings the value back into small_.
  if (negative) *this = -*this;
}

BigInteger& BigInteger::operator+=(const BigInteger& other) {
  int64_t result;
  // The sum goes to a local first, so small_ is still intact for the wide path when it overflows.
  if (big_ || other.big_ || __builtin_add_overflow(small_, other.small_, &result))
    Access::Set(*this, Access::Value(*this) + Access::Value(other));
  else
    small_ = result;
  return *this;
}
BigInteger& BigInteger::operator-=(const BigInteger& other) {
  int64_t result;
  if (big_ || other.big_ || __builtin_sub_overflow(small_, other.small_, &result))
    Access::Set(*this, Access::Value(*this) - Access::Value(other));
  else
    small_ = result;
  return *this;
}
BigInteger& BigInteger::operator*=(const BigInteger& other) {
  int64_t result;
  if (big_ || other.big_ || __builtin_mul_overflow(small_, other.small_, &result))
    Access::Set(*this, Access::Value(*this) * Access::Value(other));
  else
    small_ = result;
  return *this;
}
BigInteger& BigInteger::operator/=(const BigInteger& other) {
  if (other.is_zero()) throw std::overflow_error("division by zero");
  // The lowest int64_t divided by -1 is 2^63, which doesn't fit, so -1 takes the wide path.
  if (big_ || other.big_ || other.small_ == -1)
    Access::Set(*this, Access::Value(*this) / Access::Value(other));
  else
    small_ /= other.small_;
  return *this;
}
BigInteger& BigInteger::operator%=(const BigInteger& other) {
  if (other.is_zero()) throw std::overflow_error("division by zero");
  // The remainder by -1 is 0, but for the lowest int64_t the plain operator is undefined.
  if (big_ || other.big_ || other.small_ == -1)
    Access::Set(*this, Access::Value(*this) % Access::Value(other));
  else
    small_ %= other.small_;
  return *this;
}
BigInteger& BigInteger::operator<<=(unsigned bits) {
  Access::Set(*this, Access::Value(*this) << bits);
  return *this;
}
BigInteger& BigInteger::operator>>=(unsigned bits) {
  Access::Set(*this, Access::Value(*this) >> bits);
  return *this;
}
// Subtracting from 0 brings in the overflow check, which the lowest int64_t needs.
BigInteger BigInteger::operator-() const { return BigInteger() - *this; }

std::string BigInteger::str() const { return big_ ? big_->value.str() : std::to_string(small_); }
double BigInteger::ToDouble() const {
  return big_ ? static_cast<double>(big_->value) : static_cast<double>(small_);
}

// Squares the base once per bit of the exponent. For 3 to the 5th, binary 101, result becomes 3,
// power goes to 9 and 81, and 3 * 81 gives 243. An exponent of 0 gives 1 for any base.
BigInteger Pow(const BigInteger& base, unsigned exponent) {
  BigInteger result = 1, power = base;
  for (; exponent; exponent >>= 1) {
    if (exponent & 1) result *= power;
    // Skips the squaring after the last bit, which would be the largest and go unused.
    if (exponent > 1) power *= power;
  }
  return result;
}

std::ostream& operator<<(std::ostream& out, const BigInteger& value) { return out << value.str(); }

std::optional<BigInteger> ParseBigInteger(std::string_view text) {
  // Checked first because the constructor throws on such text.
  if (!IsInteger(text)) return std::nullopt;
  return BigInteger(text);
}

BigInteger ToBigInteger(double value) { return BigInteger(value); }

}  // namespace engine
