/*
 * Stateless helpers for rounding, curves, directions, colours, short number texts and countries.
 * Most compute their result from the arguments alone; GetCountryCode asks the device for its
 * locale. The country tables are static, built at the first call and then only read.
 */
#include "foundation/core/Utils.h"

#include <cmath>
#include <map>

#include "engine/app/Device.h"
#include "engine/math/Rounding.h"
#include "foundation/text/StringUtil.h"

namespace Quarnel::Utils {

namespace {
// Exact up to 10 decimals, and in every damage roll: std::pow costs more than the rest of it.
template <class T>
T PowerOfTen(int exponent) {
  // An exponent of 0 or less skips the loop and gives 1, so negative decimals round to whole
  // numbers.
  T power = 1;
  for (int i = 0; i < exponent; ++i) power *= 10;
  return power;
}
}  // namespace

// Shifts the wanted decimals before the point, rounds and shifts back: 1.26 with 1 decimal becomes
// 12.6, then 13, then 1.3.
float RoundFloat(float value, int decimals) {
  const auto scale = PowerOfTen<float>(decimals);
  return static_cast<float>(engine::RoundToInt(scale * value)) / scale;
}

double RoundDouble(double value, int decimals) {
  const auto scale = PowerOfTen<double>(decimals);
  return engine::RoundEven(scale * value) / scale;
}

// A straight blend: t = 0 gives p0 and t = 1 gives p1. t isn't clamped, so values outside this
// range go past the ends.
glm::vec3 BezierCurve(float t, glm::vec3 p0, glm::vec3 p1) { return (1 - t) * p0 + t * p1; }

// Blends two points that move along the two legs. At t = 0.5 the result is a quarter of p0, half
// of p1 and a quarter of p2, so the curve is drawn towards p1 without passing through it in
// general.
glm::vec3 BezierCurve(float t, glm::vec3 p0, glm::vec3 p1, glm::vec3 p2) {
  return BezierCurve(t, BezierCurve(t, p0, p1), BezierCurve(t, p1, p2));
}

glm::vec3 CalcPosition(glm::vec3, float angle, float distance) {
  return GetVelocity(angle, distance);
}

// The angle is in degrees, counted from the x axis towards the y axis: 90 with a power of 2 gives
// about (0, 2, 0).
glm::vec3 GetVelocity(float angle, float power) {
  float radians = glm::radians(angle);
  return {std::cos(radians) * power, std::sin(radians) * power, 0};
}

engine::Color ColorFromHTMLString(std::string_view text) {
  // Text that can't be parsed gives the default colour, not an error.
  return engine::Color::Parse(text).value_or(engine::Color());
}

// Shortens a number to a head and a unit for its power of 1000. For 1234567 the key is 2 and the
// head 1.23, which gives "1.23M". Values below 1, negative ones included, show as "0".
std::string FormatNumber(double value) {
  static const char* const units[] = {"", "K", "M", "B", "T"};
  if (value < 1) return "0";
  int key = static_cast<int>(std::log10(value) / 3);
  // Cuts off after two decimals instead of rounding, so 1999 shows as "1.99K" and not as 2K, which
  // the player wouldn't have yet.
  double head = std::floor(value / std::pow(1000.0, key) * 100) / 100;
  if (key == 0) return StringUtil::Number(head, "0");
  std::string text = StringUtil::Number(head, "0.##");
  if (key < 5) return text + units[key];
  // From 10^15 on, two letters count the units: key 5 is "aa", key 30 "az" and key 31 "ba". The
  // largest finite double has key 102, so the first letter gets no further than d.
  text += static_cast<char>('a' + (key - 5) / 26);
  text += static_cast<char>('a' + (key - 5) % 26);
  return text;
}

std::string GetCountryCode() {
  static const std::map<std::string, std::string, std::less<>> countries = {
      {"af", "ZA"}, {"ar", "SA"}, {"be", "BY"}, {"bg", "BG"}, {"ca", "ES"}, {"zh", "CN"},
      {"cs", "CZ"}, {"da", "DK"}, {"nl", "BE"}, {"et", "EE"}, {"fo", "FO"}, {"fi", "FI"},
      {"fr", "FR"}, {"de", "DE"}, {"el", "GR"}, {"he", "IL"}, {"hu", "HU"}, {"is", "IS"},
      {"id", "ID"}, {"it", "IT"}, {"ja", "JP"}, {"ko", "KR"}, {"lv", "LV"}, {"lt", "LT"},
      {"no", "NO"}, {"nb", "NO"}, {"nn", "NO"}, {"pl", "PL"}, {"pt", "PT"}, {"ro", "RO"},
      {"ru", "RU"}, {"sr", "RS"}, {"hr", "HR"}, {"sk", "SK"}, {"sl", "SI"}, {"es", "ES"},
      {"sv", "SE"}, {"th", "TH"}, {"tr", "TR"}, {"uk", "UA"}, {"vi", "VN"}};
  std::string locale = engine::SystemLocale();
  // Must come before the table, which knows only the language and would turn both into CN.
  if (locale == "zh_TW" || locale == "zh_HK") return "TW";
  // Only the language decides here: pt_BR gives PT. Languages that aren't in the table, English
  // among them, give US.
  auto found = countries.find(locale.substr(0, 2));
  return found == countries.end() ? "US" : found->second;
}

std::string GetCountryName(CountryCode code) {
  static const std::map<CountryCode, std::string> names = {
      {CountryCode::AR, "Argentina"},
      {CountryCode::AU, "Australia"},
      {CountryCode::BR, "Brasil"},
      {CountryCode::CA, "Canada"},
      {CountryCode::CN, "中国"},
      {CountryCode::ES, "España"},
      {CountryCode::DE, "Deutschland"},
      {CountryCode::DK, "Danmark"},
      {CountryCode::FR, "France"},
      {CountryCode::GB, "U.K."},
      {CountryCode::HK, "Hong Kong"},
      {CountryCode::HU, "Magyarország"},
      {CountryCode::ID, "Indonesia"},
      {CountryCode::IN, "India"},
      {CountryCode::IT, "Italia"},
      {CountryCode::JP, "日本"},
      {CountryCode::KR, "대한민국"},
      {CountryCode::MX, "México"},
      {CountryCode::MY, "Malaysia"},
      {CountryCode::NL, "Nederland"},
      {CountryCode::NZ, "New Zealand"},
      {CountryCode::PH, "Philippines"},
      {CountryCode::PL, "Polska"},
      {CountryCode::PT, "República Portuguesa"},
      {CountryCode::RO, "România"},
      {CountryCode::RU, "Россия"},
      {CountryCode::SA, "العربية السعودية"},
      {CountryCode::SE, "Sverige"},
      {CountryCode::SG, "Singapore"},
      {CountryCode::TH, "ประเทศไทย"},
      {CountryCode::TR, "Türkiye"},
      {CountryCode::TW, "中華民國"},
      {CountryCode::UA, "Україна"},
      {CountryCode::US, "U.S.A."},
      {CountryCode::VN, "Việt Nam"},
      {CountryCode::ETC, "World"}};
  auto found = names.find(code);
  // Codes without an entry get the same name as ETC.
  return found == names.end() ? "World" : found->second;
}

}  // namespace Quarnel::Utils
