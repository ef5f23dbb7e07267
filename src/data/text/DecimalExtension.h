#pragma once

#include <string>

// Amounts as words: in Korean with a unit for every four digits (1억 2345만), else with one letter
// for every three (123.46M).
namespace DecimalExtension {

// `blankSize` above 0 is the width of the gap between both parts, for rich text.
std::string ToCurrencyString(double value, int blankSize = 0);
std::string ToCurrentStringExceptKr(double value);
std::string ToPriceString(double value);   // 1,234,567
std::string ToN0String(double value);      // the same, for amounts that may be 0
std::string ToDamageString(double value);  // short from 10,000 on

}  // namespace DecimalExtension
