/*
 * Packs big numbers into sortable 64-bit scores and back, scales and divides them without leaving
 * integer range, and converts versions, reward rates and binary texts. The two Record functions
 * are a pair: the layout that one writes is the layout the other takes apart.
 */
#include "foundation/text/NumberUtil.h"

#include <algorithm>
#include <bitset>
#include <charconv>
#include <cmath>

#include "engine/app/Version.h"
#include "foundation/text/StringUtil.h"

using engine::BigInteger;

namespace NumberUtil {

namespace {

// Stops at the first character that is no digit; text without a leading number leaves the 0.
int ParseInt(std::string_view text) {
  int value = 0;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

}  // namespace

// Above 100,000 the score is the unit letter's character code times 1,000,000 plus the leading
// digits down to three decimals. 123456789 has group 2 and three whole digits, so it becomes 66 *
// 1000000 + 123456 = 66123456. For units A to Z, scores therefore sort as the numbers do.
int64_t RecordBigIntToLong(const BigInteger& value) {
  if (value <= 100000) return static_cast<int64_t>(value);
  const std::string digits = value.str();
  const size_t group = (digits.size() - 1) / 3;
  const size_t whole = digits.size() - group * 3;
  return StringUtil::BigNumberUnit(int(group))[0] * 1000000LL +
         ParseInt(digits.substr(0, whole + 3));
}

// 66001234 splits into 1234 and 66, which gives 1.234B. Encoded scores start above 65,000,000, so
// they can't be mistaken for plain ones up to 100,000.
std::string RecordLongToBigIntString(int64_t score) {
  if (score <= 100000) return std::to_string(score);
  std::string text = StringUtil::CalcurateScore(static_cast<int>(score % 1000000), 4);
  text.insert(text.size() - 3, 1, '.');
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text + static_cast<char>(score / 1000000);
}

// Multiplies before it divides, to stay in integers: 7 at a rate of 1.5 is 7 * 1500 / 1000 = 10,
// the rest cut off.
BigInteger BigIntMultiply(const BigInteger& value, float rate) {
  return value * engine::ToBigInteger(double(rate * 1000)) / 1000;
}

BigInteger BigIntMultiply(const BigInteger& value, double rate) {
  return value * engine::ToBigInteger(Quarnel::Utils::RoundDouble(rate, 3) * 1000) / 1000;
}

// Both numbers lose the same count of trailing digits until the longer has five, which fits an int
// and a float: 1234567 / 1000 becomes 12345 / 10 = 1234.5. A divisor that is 0 after this gives 0.
float BigIntDivideByFloat(const BigInteger& a, const BigInteger& b) {
  size_t length = std::max(a.str().size(), b.str().size());
  BigInteger scale = Pow(BigInteger(10), length > 5 ? unsigned(length - 5) : 0u);
  auto top = static_cast<float>(static_cast<int>(a / scale));
  auto bottom = static_cast<float>(static_cast<int>(b / scale));
  return bottom == 0 ? 0 : top / bottom;
}

int GetVersionAsNumber() { return GetVersionAsNumber(engine::kAppVersion); }

int GetVersionAsNumber(std::string_view version) {
  if (std::count(version.begin(), version.end(), '.') != 2) return 0;
  size_t first = version.find('.'), second = version.rfind('.');
  // ParseInt ends at the next point, so the parts need no cutting; the last one counts with two
  // digits at most.
  return ParseInt(version) * 1000 + ParseInt(version.substr(first + 1)) * 100 +
         ParseInt(version.substr(second + 1, 2));
}

float CalRewardRate(int curStage, int bestStage) {
  // Without a best stage there is nothing to divide by, and the full rate applies.
  if (bestStage == 0) return 1.5f;
  return std::min(RoundFloat(static_cast<float>(curStage) / static_cast<float>(bestStage), 2),
                  1.5f);
}

float CalBounsRewardRate(int grade, int lv) {
  return std::min(
      RoundFloat(static_cast<float>(grade) * 0.02f + static_cast<float>(lv - 1) * 0.001f, 2), 2.0f);
}

std::string LongToBinary(int64_t value) {
  const std::string all = std::bitset<64>(static_cast<uint64_t>(value)).to_string();
  // Zero has no 1 to find; the minimum then keeps its last digit, "0". A negative value keeps all
  // 64 digits.
  return all.substr(std::min(all.find('1'), all.size() - 1));
}

// Halves the value without dropping the fraction: 3 gives 1, then 1.5 gives 1, then 0.75 gives 0,
// so the text is 011.
std::string DecimalToBinary(double value) {
  std::string digits;
  for (;; value /= 2) {
    digits.insert(digits.begin(), std::fmod(value, 2) >= 1 ? '1' : '0');
    if (!(value > 1)) return digits;
  }
}

// Shifts unsigned, so 64 digits with a leading 1 come back as the negative number that
// LongToBinary wrote. Characters other than 1 count as 0.
int64_t BinaryToDec(std::string_view binary) {
  uint64_t value = 0;
  for (char digit : binary) value = value << 1 | (digit == '1');
  return static_cast<int64_t>(value);
}

}  // namespace NumberUtil
