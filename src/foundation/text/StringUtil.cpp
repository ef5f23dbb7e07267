/*
 * Writes numbers, shortened numbers and filled patterns by the rules of one language, and reads
 * shortened numbers back. The language code is state shared by the whole program: SetLanguage
 * stores it, and Marked, PluralForm and Percent look at it on each call, so text made earlier
 * keeps its old marks. Numbers are built with a point and commas first and pass through Marked
 * last, because the steps before it search for the point. FormatArgs finds the places in a pattern
 * and leaves each to Filled, which picks a word form, a Korean particle or a number pattern.
 */
#include "foundation/text/StringUtil.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "engine/ui/text/Font.h"
#include "foundation/core/Utils.h"

using engine::BigInteger;

namespace StringUtil {

namespace {

// With no kept decimals 1.500 becomes 1.5 and 2.000 becomes 2; with one, 2.000 becomes 2.0.
void DropTrailingZeros(std::string& text, size_t keptDecimals = 0) {
  size_t point = text.find('.');
  // Zeros of a whole number such as 100 carry value and must stay.
  if (point == text.npos) return;
  while (text.size() > point + 1 + keptDecimals && text.back() == '0') text.pop_back();
  if (text.back() == '.') text.pop_back();
}

std::string Fixed(double value, int decimals) {
  // The largest double has 309 digits before the point, hence the size; snprintf cuts off what
  // would not fit.
  char text[400];
  std::snprintf(text, sizeof text, "%.*f", decimals, value);
  return text;
}

// Works from the right, so an insertion doesn't move the places still to come: -1234567 becomes
// -1234,567, then -1,234,567. The sign is skipped, or -123 would turn into -,123.
void Group(std::string& text) {
  size_t first = text.starts_with('-') ? 1 : 0;
  for (size_t at = std::min(text.find('.'), text.size()); at > first + 3;)
    text.insert(at -= 3, 1, ',');
}

// Writes UTF-8 of one to three bytes, enough up to U+FFFF: 0x430 becomes D0 B0. Lower passes no
// letter above its last range.
void AppendLetter(std::string& out, int letter) {
  if (letter < 0x80) return void(out += static_cast<char>(letter));
  if (letter < 0x800) {
    out += static_cast<char>(0xC0 | letter >> 6);
  } else {
    out += static_cast<char>(0xE0 | letter >> 12);
    out += static_cast<char>(0x80 | (letter >> 6 & 0x3F));
  }
  out += static_cast<char>(0x80 | (letter & 0x3F));
}

std::string& LanguageCode() {
  // Created at first use, so numbers written before SetLanguage follow English rules.
  static std::string code = "en";
  return code;
}

// Writes the point and the commas of a number as the language does.
std::string Marked(std::string text) {
  const std::string& code = LanguageCode();
  const bool hasBlanks = code == "fr" || code == "ru";
  // Codes are compared whole, and a language not named here keeps 1,234.5.
  if (!hasBlanks && code != "de" && code != "es" && code != "it" && code != "pt" && code != "id" &&
      code != "tr" && code != "vi")
    return text;
  std::string out;
  // One pass swaps both marks, 1,234.5 to 1.234,5; replacing one after the other would change the
  // new points again.
  for (const char c : text) {
    if (c == ',')
      out += hasBlanks ? "\u00A0" : ".";
    else
      out += c == '.' ? ',' : c;
  }
  return out;
}

// The amount behind an argument, which may be a text such as 1,234 or 1.5A.
double Amount(const Arg& arg) {
  if (arg.isNumber) return arg.number;
  std::string digits = arg.text;
  // Either mark may group digits, depending on the language, so both go, as do the bytes of a
  // no-break space.
  std::erase_if(digits, [](char c) { return c == ',' || c == '.' || (c & 0x80); });
  const bool isPlain = !digits.empty() && digits.find_first_not_of("0123456789") == digits.npos;
  // A text with a unit letter, such as 1.5A, isn't plain digits; 1000 makes it take the word form
  // of a large amount.
  return isPlain ? std::strtod(digits.c_str(), nullptr) : 1000;
}

// Which of a word's forms follows an amount.
size_t PluralForm(double amount) {
  const std::string& code = LanguageCode();
  amount = std::abs(amount);
  // Here everything below 2 is singular, 0 and 1.5 included.
  if (code == "fr" || code == "hi") return amount < 2 ? 0 : 1;
  if (code != "ru") return amount == 1 ? 0 : 1;
  // From here on the language is Russian, where a fraction such as 2.5 takes the second form.
  if (amount != std::floor(amount)) return 1;
  // The last two digits decide: 21 takes form 0, 22 form 1, while 11, 12 and 25 take form 2.
  const int last = static_cast<int>(std::fmod(amount, 100));
  if (last % 10 == 1 && last != 11) return 0;
  return last % 10 >= 2 && last % 10 <= 4 && last / 10 != 1 ? 1 : 2;
}

// Stops at the last form when there are fewer than wanted, so a pattern with a single word still
// yields that word.
std::string Choose(std::string_view forms, size_t wanted) {
  while (wanted-- && forms.find('|') != forms.npos) forms.remove_prefix(forms.find('|') + 1);
  return std::string(forms.substr(0, forms.find('|')));
}

// Korean particles come in pairs, after a consonant and after a vowel.
struct Particle {
  std::string_view afterConsonant, afterVowel;
};
constexpr Particle kParticles[] = {
    {"을", "를"}, {"이", "가"}, {"은", "는"}, {"과", "와"}, {"으로", "로"}};

std::string_view FittingParticle(const Particle& particle, std::string_view text) {
  // Rich text tags and closing brackets aren't spoken, so the letter before them decides. Text
  // that consists of tags alone ends up empty and counts as a vowel.
  while (text.ends_with('>') && text.rfind('<') != text.npos)
    text = text.substr(0, text.rfind('<'));
  while (text.ends_with(']') || text.ends_with(')') || text.ends_with('"')) text.remove_suffix(1);
  // The sound at the end: 0 a vowel, 8 the consonant ㄹ, after which 로 needs no 으.
  int sound = 0;
  // Hangul syllables take three bytes in UTF-8, the first of them starting with 0xE.
  if (text.size() >= 3 && (text[text.size() - 3] & 0xF0) == 0xE0) {
    const auto bits = [&](size_t back) { return text[text.size() - back] & 0x3F; };
    const int letter = (text[text.size() - 3] & 0xF) << 12 | bits(2) << 6 | bits(1);
    // Syllables stand in blocks of 28, one for each final consonant, the first without any. 검 is
    // 0xAC80: 128 % 28 = 16, a consonant, so it takes 을. 칼 leaves 8 and takes 을 but 로.
    if (letter >= 0xAC00 && letter <= 0xD7A3) sound = (letter - 0xAC00) % 28;
  } else if (!text.empty()) {
    // Digits count as they are read in Korean: 1, 7 and 8 end in ㄹ, 0, 3 and 6 in another
    // consonant, the rest in a vowel. Setting bit 32 makes a capital small and leaves digits
    // alone.
    constexpr std::string_view kEnds = "0136mnbpkt";
    const char last = static_cast<char>(text.back() | 32);
    sound = last == '1' || last == '7' || last == '8' || last == 'l'
                ? 8
                : kEnds.find(last) != kEnds.npos;
  }
  const bool isVowel = sound == 0 || (sound == 8 && particle.afterVowel == "로");
  return isVowel ? particle.afterVowel : particle.afterConsonant;
}

// The format still has its leading mark: | starts word forms, : a particle or a number pattern.
// Particles are compared first, and either half of a pair will do. A text argument ignores a
// number pattern.
std::string Filled(const Arg& arg, std::string_view format) {
  if (format.empty()) return arg.text;
  if (format[0] == '|') return Choose(format.substr(1), PluralForm(Amount(arg)));
  format.remove_prefix(1);
  for (const Particle& particle : kParticles)
    if (format == particle.afterConsonant || format == particle.afterVowel)
      return arg.text + std::string(FittingParticle(particle, arg.text));
  return arg.isNumber && !format.empty() ? Number(arg.number, format) : arg.text;
}

}  // namespace

void SetLanguage(std::string_view code) { LanguageCode() = code; }

// Each full 26 is a Z and the rest one more letter: 28 is ZB, 52 ZZ, and 0 has no unit.
std::string BigNumberUnit(int group) {
  std::string unit(static_cast<size_t>(group / 26), 'Z');
  if (group % 26) unit += static_cast<char>('A' + group % 26 - 1);
  return unit;
}

// Takes the digits from the decimal text and cuts instead of rounding: 1999999 has one whole digit
// in group 2 and gives 1.999B.
std::string BigIntToShortString(const BigInteger& value) {
  if (value < 100000) return Grouped(value);
  std::string text = value.str();
  int group = static_cast<int>(text.size() - 1) / 3;
  size_t whole = text.size() - static_cast<size_t>(group) * 3;
  text.resize(whole + 3);
  text.insert(whole, 1, '.');
  DropTrailingZeros(text);
  return Marked(text) + BigNumberUnit(group);
}

std::string DoubleToShortString(double value) {
  // Infinity becomes the largest double and NaN 0, since neither has a usable logarithm.
  if (!std::isfinite(value))
    value = std::isnan(value) ? 0 : std::copysign(1.7976931348623157e308, value);
  if (value < 100000) return Number(Quarnel::Utils::RoundDouble(value, 2));
  int group = static_cast<int>(std::floor(std::log10(value))) / 3;
  // Rounding happens in Number, so 1999999 gives 2B here, unlike in BigIntToShortString.
  float head = static_cast<float>(value / std::pow(10.0, 3 * group - 3)) / 1000;
  return Number(head, "0.###") + BigNumberUnit(group);
}

BigInteger ShortStringToBigInt(std::string_view text) {
  std::string upper(text);
  std::erase(upper, ',');
  for (char& c : upper) c = c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c;
  size_t letters = upper.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
  // Without a unit, or with a letter in front, the text is read as a plain integer, and 0 if that
  // fails.
  if (letters == upper.npos || letters == 0)
    return engine::ParseBigInteger(upper).value_or(BigInteger(0));
  unsigned power = 0;
  // Adds up the power of 1000 from the last letter to the first: in 1.5ZA, A adds 1 and Z 26,
  // which is group 27 again.
  for (size_t i = upper.size(); i-- > letters;) {
    const char c = upper[i];
    // An A before another letter stands for a whole alphabet.
    if (c == 'A' && power > 0)
      power += 26;
    else if (c >= 'A' && c <= 'Z')
      power += static_cast<unsigned>(c - 'A' + 1);
  }
  float head = 0;
  std::from_chars(upper.data(), upper.data() + letters, head);
  // Two decimals survive the way through integers: 1.234A is 123 * 1000 / 100 = 1230.
  return BigInteger(static_cast<int64_t>(head * 100)) * Pow(BigInteger(1000), power) / 100;
}

std::string CalcurateScore(int score, int count) {
  std::string text = std::to_string(score);
  // A negative count is taken as 0; cast to size_t it would become huge.
  if (text.size() < static_cast<size_t>(std::max(count, 0)))
    text.insert(0, static_cast<size_t>(count) - text.size(), '0');
  return text;
}

size_t Letters(const std::string& text) {
  // Bytes of the form 10xxxxxx continue a UTF-8 letter, so the others count the letters.
  return static_cast<size_t>(
      std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}

std::string Lower(std::string_view text) {
  // Capitals and how far their small letters are; 0: each stands right before its small letter.
  struct Range {
    int from, to, distance;
  };
  constexpr Range kRanges[] = {{'A', 'Z', 32},     {0xC0, 0xDE, 32},   {0x100, 0x136, 0},
                               {0x139, 0x147, 0},  {0x14A, 0x176, 0},  {0x179, 0x17D, 0},
                               {0x1A0, 0x1A0, 0},  {0x1AF, 0x1AF, 0},  {0x400, 0x40F, 80},
                               {0x410, 0x42F, 32}, {0x1EA0, 0x1EFE, 0}};
  std::string out;
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    const int letter = static_cast<int>(engine::NextLetter(text, at));
    const auto* range = std::find_if(std::begin(kRanges), std::end(kRanges), [&](const Range& r) {
      // In ranges with distance 0 capitals and small letters alternate, so just the even offsets
      // are capitals: 0x100 becomes 0x101, which itself stays.
      return letter >= r.from && letter <= r.to && (r.distance || (letter - r.from) % 2 == 0);
    });
    // Copies the original bytes, which also preserves letters that AppendLetter couldn't write.
    if (range == std::end(kRanges))
      out += text.substr(start, at - start);
    else
      AppendLetter(out, letter + std::max(range->distance, 1));
  }
  return out;
}

std::string Trim(std::string_view text) {
  constexpr std::string_view kSpace = " \t\r\n";
  const size_t first = text.find_first_not_of(kSpace);
  // Text of nothing but blanks must leave here, as substr throws for a start of npos.
  if (first == text.npos) return "";
  return std::string(text.substr(first, text.find_last_not_of(kSpace) - first + 1));
}

std::string Grouped(const BigInteger& value) {
  std::string text = value.str();
  Group(text);
  return Marked(text);
}

std::string Number(double value) {
  char text[40];
  // Fifteen digits hide the binary remainder, so 0.1 + 0.2 reads 0.3.
  std::snprintf(text, sizeof text, "%.15g", value);
  return std::string_view(text) == "-0" ? "0" : Marked(text);
}

std::string Number(float value) {
  char text[40];
  // A float holds about seven digits; with fifteen, 0.1f would read 0.100000001490116.
  std::snprintf(text, sizeof text, "%.7g", static_cast<double>(value));
  return std::string_view(text) == "-0" ? "0" : Marked(text);
}

std::string Number(double value, std::string_view pattern) {
  if (pattern.empty()) return Number(value);
  char kind = static_cast<char>(pattern[0] | 32);
  if (kind == 'n' || kind == 'f' || kind == 'd') {
    int decimals = kind == 'd' ? 0 : 2;
    // Leaves the default if no digits follow the letter, so N alone means two decimals. For D the
    // number is a minimum width: 7 with D3 is 007.
    std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), decimals);
    if (kind == 'd') return CalcurateScore(static_cast<int>(value), decimals);
    std::string text = Fixed(value, decimals);
    if (kind != 'f') Group(text);
    return Marked(text);
  }
  size_t point = std::min(pattern.find('.'), pattern.size());
  std::string_view whole = pattern.substr(0, point);
  std::string_view decimals = pattern.substr(std::min(point + 1, pattern.size()));
  std::string text = Fixed(value, static_cast<int>(decimals.size()));
  // The pattern's length sets the most decimals, its zeros the fewest: with 0.0#, 2 gives 2.0 and
  // 2.345 at most two places.
  DropTrailingZeros(text, static_cast<size_t>(std::count(decimals.begin(), decimals.end(), '0')));
  // A small negative such as -0.001 rounds to -0 under 0.##, and the sign must go.
  if (text == "-0") text = "0";
  auto digits = static_cast<size_t>(std::count(whole.begin(), whole.end(), '0'));
  size_t sign = text.starts_with('-') ? 1 : 0;
  size_t have = std::min(text.find('.'), text.size()) - sign;
  // Zeros go in after the sign, so -7 under 00 is -07.
  if (have < digits) text.insert(sign, digits - have, '0');
  if (whole.find(',') != whole.npos) Group(text);
  return Marked(text);
}

std::string Percent(double percent, std::string_view pattern) {
  std::string text = Number(percent, pattern);
  if (LanguageCode() != "tr") return text + "%";
  // Turkish puts the percent sign before the digits but after a minus: -%12,5.
  return text.insert(text.starts_with('-') ? 1 : 0, 1, '%');
}

std::string FormatArgs(std::string_view pattern, std::initializer_list<Arg> args) {
  std::string out;
  while (!pattern.empty()) {
    size_t open = pattern.find('{');
    size_t close = open == pattern.npos ? open : pattern.find('}', open);
    if (close == pattern.npos) break;
    out += pattern.substr(0, open);
    std::string_view place = pattern.substr(open + 1, close - open - 1);
    size_t index = 0;
    auto [end, error] = std::from_chars(place.data(), place.data() + place.size(), index);
    std::string_view format = place.substr(static_cast<size_t>(end - place.data()));
    // Only the brace is copied here and the search goes on right behind it, so {{0} still has its
    // inner place filled.
    if (error != std::errc() || index >= args.size() ||
        !(format.empty() || format[0] == ':' || format[0] == '|')) {
      out += pattern.substr(open, 1);
      pattern.remove_prefix(open + 1);
      continue;
    }
    // The argument goes straight to the output, so braces inside it are not filled in turn.
    out += Filled(args.begin()[index], format);
    pattern.remove_prefix(close + 1);
  }
  return out += pattern;
}

}  // namespace StringUtil
