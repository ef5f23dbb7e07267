#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/math/BigInteger.h"

namespace StringUtil {

// 99,999; from 100,000 on with a unit letter for each thousand: 123.456A, 1.2B, 1ZA.
std::string BigIntToShortString(const engine::BigInteger& value);
std::string DoubleToShortString(double value);
engine::BigInteger ShortStringToBigInt(std::string_view text);
// The unit of the thousand to the power of `group`: 1 is A, 26 Z, 27 ZA.
std::string BigNumberUnit(int group);

// With leading zeros up to `count` characters.
std::string CalcurateScore(int score, int count);

size_t Letters(const std::string& text);   // not bytes
std::string Lower(std::string_view text);  // Latin and Cyrillic letters
std::string Trim(std::string_view text);   // without white space at its ends

std::string Grouped(const engine::BigInteger& value);  // 1,234,567

// Plain text of a number: 2.5, 3, 0.01.
std::string Number(double value);
std::string Number(float value);
// Patterns: "0", "00", "0.##", "0.00", "#,##0", "N0", "N1".
std::string Number(double value, std::string_view pattern);
// 12.5%, in Turkish %12,5.
std::string Percent(double percent, std::string_view pattern = "0.##");

// One argument of Format.
struct Arg {
  std::string text;
  double number = 0;
  bool isNumber = false;

  Arg(std::string value) : text(std::move(value)) {}
  Arg(std::string_view value) : text(value) {}
  Arg(const char* value) : text(value) {}
  Arg(bool value) : text(value ? "True" : "False") {}
  Arg(double value) : text(Number(value)), number(value), isNumber(true) {}
  Arg(float value) : text(Number(value)), number(value), isNumber(true) {}
  template <class I>
  requires(std::is_integral_v<I> && !std::is_same_v<I, bool>) Arg(I value)
      : text(std::to_string(value)), number(double(value)), isNumber(true) {}
  Arg(const engine::BigInteger& value)
      : text(value.str()), number(value.convert_to<double>()), isNumber(true) {}
};

// The language, as in "de", by whose rules numbers are written and words follow them.
void SetLanguage(std::string_view code);

// Fills "{0}" or "{1:0.##}" with the arguments. "{0|hour|hours}" is the word that fits the number,
// "{0:을}" the argument with the Korean particle that fits its end. A place without an argument
// stays as it is, since texts come from outside.
std::string FormatArgs(std::string_view pattern, std::initializer_list<Arg> args);
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  return FormatArgs(pattern, {Arg(args)...});
}

}  // namespace StringUtil
