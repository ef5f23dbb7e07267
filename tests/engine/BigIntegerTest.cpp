/*
 * Runs BigInteger against Boost's cpp_int over each ordered pair from one list of decimal strings,
 * fixed edge cases joined by forty random numbers, and compares the results as text. Division by
 * zero is left out of the pairs and checked at the end for its exception.
 */
#include <gtest/gtest.h>

#include <boost/multiprecision/cpp_int.hpp>
#include <random>

#include "engine/math/BigInteger.h"

using namespace engine;
using boost::multiprecision::cpp_int;

namespace {

// Values around the edges of 64 bits are where a plain number turns into a long one and back.
TEST(BigIntegerTest, AgreesWithTheLibraryAroundTheEdges) {
  std::vector<std::string> numbers{"0",
                                   "1",
                                   "-1",
                                   "9223372036854775807",
                                   "-9223372036854775808",
                                   "9223372036854775808",
                                   "-9223372036854775809",
                                   "00000000000000000000000000012",
                                   "18446744073709551616"};
  // A fixed seed gives the same numbers on each run, so a failure can be repeated.
  std::mt19937_64 random(1);
  for (int i = 0; i < 40; ++i) {
    std::string digits = random() % 2 ? "-" : "";
    digits += char('1' + random() % 9);
    for (unsigned n = random() % 60; n; --n) digits += char('0' + random() % 10);
    numbers.push_back(digits);
  }
  // cpp_int takes a leading zero for the mark of an octal number, so the zeros are cut off first.
  // For 0 itself the search finds nothing, and the min keeps the last digit.
  auto told = [](const std::string& text) {
    bool negative = text[0] == '-';
    std::string digits = text.substr(negative);
    digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size() - 1));
    return negative ? cpp_int(-cpp_int(digits)) : cpp_int(digits);
  };
  for (auto& left : numbers)
    for (auto& right : numbers) {
      BigInteger a(left), b(right);
      cpp_int x = told(left), y = told(right);
      ASSERT_EQ((a + b).str(), cpp_int(x + y).str()) << left << " + " << right;
      ASSERT_EQ((a - b).str(), cpp_int(x - y).str()) << left << " - " << right;
      ASSERT_EQ((a * b).str(), cpp_int(x * y).str()) << left << " * " << right;
      if (y != 0) {
        ASSERT_EQ((a / b).str(), cpp_int(x / y).str()) << left << " / " << right;
        // Both are to cut towards zero: -7 / 2 is -3 and -7 % 2 is -1.
        ASSERT_EQ((a % b).str(), cpp_int(x % y).str()) << left << " % " << right;
      }
      ASSERT_EQ(a < b, x < y) << left << " < " << right;
      ASSERT_EQ(a == b, x == y) << left << " == " << right;
    }
  EXPECT_THROW(BigInteger(1) / 0, std::overflow_error);
}

}  // namespace
