#pragma once

#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/json/Enum.h"
#include "engine/math/Color.h"
#include "engine/math/Random.h"

ENUM(CountryCode, int, NONE = 0, AR, AU, BR, CA, CN, ES, DE, DK, FR, GB, HK, HU, ID, IN, IT, JP, KR,
     MX, MY, NL, NZ, PH, PL, PT, RO, RU, SA, SE, SG, TH, TR, TW, UA, US, VN, ETC = 2147483647)

namespace Quarnel::Utils {

// The list must not be empty. Weighted draws repeat each candidate as often as its weight.
template <class T>
const T& RandomPick(const std::vector<T>& list) {
  return list[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(list.size())))];
}

template <class T>
void Shuffle(std::vector<T>& list) {
  int count = static_cast<int>(list.size());
  for (int i = 0; i < count - 1; ++i) {
    using std::swap;
    swap(list[static_cast<size_t>(i)], list[static_cast<size_t>(engine::Random::Range(i, count))]);
  }
}

inline bool CheckProbability(float rate) { return engine::Random::Value() < rate; }

// To so many decimals, halves to the even neighbour.
float RoundFloat(float value, int decimals);
double RoundDouble(double value, int decimals);

glm::vec3 BezierCurve(float t, glm::vec3 p0, glm::vec3 p1);
glm::vec3 BezierCurve(float t, glm::vec3 p0, glm::vec3 p1, glm::vec3 p2);
// Angles in degrees.
glm::vec3 CalcPosition(glm::vec3 current, float angle, float distance);
glm::vec3 GetVelocity(float angle, float power);

engine::Color ColorFromHTMLString(std::string_view text);  // white when it is none

std::string FormatNumber(double value);  // 1.23K

template <engine::NamedEnum Type>
std::string GetEnumDescription(Type value) {
  return std::string(engine::EnumName(value));
}

// Country of the device's language, such as "KR".
std::string GetCountryCode();
std::string GetCountryName(CountryCode code);

}  // namespace Quarnel::Utils

namespace ListUtil {
using Quarnel::Utils::Shuffle;
}
