/*
 * Pins down how numbers, patterns and words turn into text, and how some of them are read back.
 * Most checks are tables of input and exact output. The language is a global setting of
 * StringUtil, so the tests that change it end by going back to English.
 */
#include <gtest/gtest.h>

#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"

using engine::BigInteger;

namespace {

BigInteger Ten(unsigned power) { return Pow(BigInteger(10), power); }

TEST(StringUtil, ShortNumbers) {
  // Below 100,000 the number is written out with commas; from there on each factor of 1000 takes
  // the next letter. Z is the 26th, 10^78, then come pairs: ZA is 10^81 and ZZ 10^156. Digits
  // after the third decimal are cut, not rounded: 1,234,567 gives 1.234B.
  std::pair<BigInteger, const char*> cases[] = {
      {0, "0"},         {99999, "99,999"},    {-1234567, "-1,234,567"},
      {100000, "100A"}, {123456, "123.456A"}, {999999, "999.999A"},
      {1000000, "1B"},  {1234567, "1.234B"},  {1200000, "1.2B"},
      {Ten(75), "1Y"},  {Ten(78), "1Z"},      {Ten(81) * 3 / 2, "1.5ZA"},
      {Ten(156), "1ZZ"}};
  for (auto& [value, text] : cases) EXPECT_EQ(StringUtil::BigIntToShortString(value), text);

  EXPECT_EQ(StringUtil::DoubleToShortString(12.345), "12.34");
  // Unlike the integer version this one rounds: 1.234567 becomes 1.235.
  EXPECT_EQ(StringUtil::DoubleToShortString(1234567), "1.235B");
  EXPECT_EQ(StringUtil::ShortStringToBigInt("1.5ZA"), Ten(81) * 3 / 2);
}

TEST(StringUtil, FormatFillsWhatIsThere) {
  using StringUtil::Format;
  EXPECT_EQ(Format("{0}/{1}", 3, "x"), "3/x");
  // Two zeros are a minimum width: 7 is padded to 07, while 123 keeps its three digits.
  EXPECT_EQ(Format("{1:00}:{0:00}", 7, 123), "123:07");
  EXPECT_EQ(Format("{0:0.##} {0:N1} {0:#,##0}", 12345.678), "12345.68 12,345.7 12,346");
  EXPECT_EQ(Format("{0} {1}", 0.25f, 1.1f), "0.25 1.1");
  // A placeholder without an argument, with an unknown name or without its closing brace is left
  // in the text as it stands.
  EXPECT_EQ(Format("{2} {x} {0", 1), "{2} {x} {0");
}

TEST(StringUtil, PercentagesFollowTheLanguage) {
  for (const auto& [language, text] :
       {std::pair{"en", "12.5% -3%"}, {"de", "12,5% -3%"}, {"tr", "%12,5 -%3"}}) {
    StringUtil::SetLanguage(language);
    EXPECT_EQ(StringUtil::Percent(12.5) + " " + StringUtil::Percent(-3), text);
  }
  StringUtil::SetLanguage("en");
}

TEST(StringUtil, WordsFitTheirNumbers) {
  using StringUtil::Format;
  const struct {
    // The forms follow the plural rules of the language. French counts 0 as singular; Russian uses
    // the first form for 1 and 21, the second for 2 and the third for 0, 5 and 11; Japanese has
    // just one.
    const char *language, *pattern, *texts[6];
  } cases[] = {
      {"en",
       "{0} {0|hour|hours}",
       {"0 hours", "1 hour", "2 hours", "5 hours", "11 hours", "21 hours"}},
      {"fr",
       "{0} {0|heure|heures}",
       {"0 heure", "1 heure", "2 heures", "5 heures", "11 heures", "21 heures"}},
      {"ru",
       "{0} {0|час|часа|часов}",
       {"0 часов", "1 час", "2 часа", "5 часов", "11 часов", "21 час"}},
      {"ja", "{0}{0|時間}", {"0時間", "1時間", "2時間", "5時間", "11時間", "21時間"}},
  };
  constexpr int kAmounts[] = {0, 1, 2, 5, 11, 21};
  for (const auto& wanted : cases) {
    StringUtil::SetLanguage(wanted.language);
    for (size_t i = 0; i < 6; ++i) EXPECT_EQ(Format(wanted.pattern, kAmounts[i]), wanted.texts[i]);
  }
  StringUtil::SetLanguage("en");
  // The count may also be a text with separators: "1,000" takes the plural.
  EXPECT_EQ(Format("{0} {0|coin|coins}", "1,000"), "1,000 coins");

  // The Korean particle depends on how the word ends: a final consonant takes 을, 이 and 으로, a vowel
  // 를, 가 and 로. A final ㄹ is the exception that takes 로 like a vowel, and the digit 2 counts by
  // how it is read aloud.
  for (const auto& [text, with] : {std::pair{"검", "검을 검이 검으로"},
                                   {"방패", "방패를 방패가 방패로"},
                                   {"칼날", "칼날을 칼날이 칼날로"},
                                   {"레벨 2", "레벨 2를 레벨 2가 레벨 2로"}})
    EXPECT_EQ(Format("{0:을} {0:가} {0:로}", text), with);
  // The closing tag is skipped in the search for the last letter, so 검 decides and not the
  // bracket.
  EXPECT_EQ(Format("{0:는}", "<color=#fff>검</color>"), "<color=#fff>검</color>은");
}

TEST(NumberUtil, BinaryTextsGoBothWays) {
  for (auto [value, text] : std::initializer_list<std::pair<int64_t, const char*>>{
           {0, "0"},
           {5, "101"},
           {-1, "1111111111111111111111111111111111111111111111111111111111111111"}}) {
    // Negative numbers appear as their 64 bits in two's complement, positive ones without leading
    // zeros.
    EXPECT_EQ(NumberUtil::LongToBinary(value), text);
    EXPECT_EQ(NumberUtil::BinaryToDec(text), value);
  }
}

TEST(NumberUtil, RankingScores) {
  // Up to 100,000 the score is the value itself. Above, it is the unit's number (65 for A, 66 for
  // B) times a million plus the thousandths of the short form: 1.02B gives 66,000,000 + 1,020.
  // Scores therefore sort like the values, but digits beyond the third decimal would be lost.
  struct {
    int64_t value, score;
    const char* text;
  } cases[] = {
      {100000, 100000, "100000"},  {123456, 65123456, "123.456A"},   {1020000, 66001020, "1.02B"},
      {1200000, 66001200, "1.2B"},  // the better one has the higher score
      {200000, 65200000, "200A"},  {123045000, 66123045, "123.045B"}};
  for (const char* language : {"de", "en"}) {  // players of all languages share a ranking
    StringUtil::SetLanguage(language);
    for (auto& c : cases) {
      EXPECT_EQ(NumberUtil::RecordBigIntToLong(c.value), c.score) << language;
      EXPECT_EQ(NumberUtil::RecordLongToBigIntString(c.score), c.text);
    }
  }
}

TEST(NumberUtil, Rates) {
  EXPECT_EQ(NumberUtil::BigIntMultiply(1000, 1.2345f), 1234);
  EXPECT_EQ(NumberUtil::BigIntMultiply(1000, 0.0004), 0);
  // Both numbers are far beyond the range of a float, so the ratio can't be had by converting them
  // first. A quotient that is itself too large, as in the next check, gives 0.
  EXPECT_FLOAT_EQ(NumberUtil::BigIntDivideByFloat(Ten(80), Ten(80) * 4), 0.25f);
  EXPECT_EQ(NumberUtil::BigIntDivideByFloat(Ten(80), 3), 0);
  // Halves go to the even neighbour.
  EXPECT_EQ(NumberUtil::RoundFloat(2.5f, 0), 2);
  EXPECT_EQ(NumberUtil::RoundFloat(3.5f, 0), 4);
  EXPECT_EQ(NumberUtil::GetVersionAsNumber("1.5.23"), 1523);
  EXPECT_EQ(NumberUtil::GetVersionAsNumber("1.2.345"), 1234);
  EXPECT_EQ(NumberUtil::GetVersionAsNumber("2.1"), 0);
  EXPECT_GT(NumberUtil::GetVersionAsNumber(), 0);
}

TEST(Utils, ShortUnits) {
  EXPECT_EQ(Quarnel::Utils::FormatNumber(1234), "1.23K");
  // The unit is chosen before the rounding, so 999.999 becomes 1000 and not 1K.
  EXPECT_EQ(Quarnel::Utils::FormatNumber(999.999), "1000");
  EXPECT_EQ(Quarnel::Utils::FormatNumber(0.5), "0");
  EXPECT_EQ(Quarnel::Utils::FormatNumber(2e18), "2ab");
}

}  // namespace
