#pragma once

#include <cstdint>
#include <string>

#include "engine/math/BigInteger.h"
#include "foundation/core/Utils.h"

namespace NumberUtil {

using Quarnel::Utils::CheckProbability;
using Quarnel::Utils::RoundFloat;

// A big number as a ranking score of 64 bits, and what the ranking shows for it. Three digits and
// the first unit letter survive.
int64_t RecordBigIntToLong(const engine::BigInteger& value);
std::string RecordLongToBigIntString(int64_t score);

// Rates act with three decimals.
engine::BigInteger BigIntMultiply(const engine::BigInteger& value, float rate);
engine::BigInteger BigIntMultiply(const engine::BigInteger& value, double rate);
float BigIntDivideByFloat(const engine::BigInteger& a, const engine::BigInteger& b);

// 1.5.23 is 1523; 0 unless there are three parts.
int GetVersionAsNumber();
int GetVersionAsNumber(std::string_view version);

// The share of a reward that a stage pays against the best one, at most 1.5, and what a companion's
// grade and level add, at most 2.
float CalRewardRate(int curStage, int bestStage);
float CalBounsRewardRate(int grade, int lv);

std::string LongToBinary(int64_t value);
int64_t BinaryToDec(std::string_view binary);
std::string DecimalToBinary(double value);  // from 2 on with a leading 0 unless a power of 2

}  // namespace NumberUtil
