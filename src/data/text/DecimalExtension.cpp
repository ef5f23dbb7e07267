/*
 * Shortens large amounts to a few digits and a unit. HasUnit first turns away what the unit tables
 * don't cover, then Split rounds to seven significant digits through printf, and both currency
 * functions read the unit off the power of ten. ToCurrencyString hands over to
 * ToCurrentStringExceptKr unless the language is Korean.
 */
#include "data/text/DecimalExtension.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "data/spec/LanguageManager.h"
#include "foundation/core/Debug.h"
#include "foundation/text/StringUtil.h"

namespace DecimalExtension {

namespace {

// HasUnit's limit of 20 is the length of both tables, so the three must change together.
constexpr const char* kUnits[] = {"",   "K",  "M",  "G",  "T",  "P",  "F",  "E",  "Z",  "Y",
                                  "KK", "MM", "GG", "TT", "PP", "FF", "EE", "ZZ", "YY", "KKK"};
constexpr const char* kUnitsKR[] = {"",   "만", "억", "조", "경", "해", "자", "양", "구", "간",
                                    "정", "재", "극", "항", "아", "나", "불", "무", "홍", "몽"};

// Seven digits of the number and its power of ten.
struct Parts {
  double digits = 0;
  int power = 0;
};
Parts Split(double value) {
  char text[40];
  std::snprintf(text, sizeof text, "%.6e", value);
  char* end = nullptr;
  Parts parts;
  // In "1.234568e+08" the first 8 characters are the digits and the exponent starts at index 9. A
  // minus sign would shift both, so only positive values may come here.
  parts.digits = std::strtod(std::string(text, 8).c_str(), nullptr);
  parts.power = int(std::strtol(text + 9, &end, 10));
  return parts;
}

// False, and a word in the log, for amounts that have no unit: parts of one, and beyond the last.
bool HasUnit(double value, int digitsToUnit) {
  // Zero, negative amounts and NaN end here without a log entry.
  if (!(value > 0)) return false;
  if (value >= 1 && std::isfinite(value) && Split(value).power / digitsToUnit < 20) return true;
  Debug::LogErrorFormat("[X] - ToCurrencyString({0})", value);
  return false;
}

}  // namespace

std::string ToCurrencyString(double value, int blankSize) {
  if (LanguageManager::CurrentLanguage() != Language::KR) return ToCurrentStringExceptKr(value);
  if (!HasUnit(value, 4)) return "0";
  const Parts parts = Split(value);
  if (parts.power < 4) return StringUtil::Number(std::floor(value));
  // In millionths of the unit, so that the seven digits stay exact.
  constexpr long long kWhole = 1000000;
  // 123456789 splits into 1.234568 and 8: all is 1234568, the whole part 1 and rest 234568 * 10000
  // / 1000000 = 2345, giving 1억 2345만.
  long long all = std::llround(parts.digits * kWhole);
  for (int i = 0; i < parts.power % 4; ++i) all *= 10;
  const long long rest = all % kWhole * 10000 / kWhole;
  const int unit = parts.power / 4;
  std::string text = std::to_string(all / kWhole) + kUnitsKR[unit];
  if (rest == 0) return text;
  text += blankSize < 1 ? " " : "<size=" + std::to_string(blankSize) + "> </size>";
  // The power is at least 4 here, so unit is at least 1 and a smaller unit exists.
  return text + std::to_string(rest) + kUnitsKR[unit - 1];
}

std::string ToCurrentStringExceptKr(double value) {
  if (!HasUnit(value, 3)) return "0";
  const Parts parts = Split(value);
  if (parts.power < 3) return StringUtil::Number(std::floor(value));
  // For 123456789 this is 1.234568 * 100 with unit 8 / 3 = 2, so 123.46M.
  return StringUtil::Number(parts.digits * std::pow(10.0, parts.power % 3), "0.##") +
         kUnits[parts.power / 3];
}

std::string ToPriceString(double value) { return StringUtil::Number(value, "#,##0"); }
std::string ToN0String(double value) { return StringUtil::Number(value, "N0"); }

std::string ToDamageString(double value) {
  return value < 10000 ? StringUtil::Number(value) : ToCurrencyString(value);
}

}  // namespace DecimalExtension
