#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Red, green, blue and opacity from 0 to 1, as written in a template or painted on a screen.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // "#RGB", "#RRGGBB" or "#RRGGBBAA".
  static std::optional<Color> Parse(std::string_view text);
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255,
            alpha};
  }
  std::string ToHex() const;  // "#RRGGBB", fractions cut
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  bool operator==(const Color&) const = default;
  friend constexpr Color operator*(Color x, Color y) {
    return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
  }
  // Past 0 and 1 it goes on in the same direction.
  friend constexpr Color Lerp(Color x, Color y, float t) {
    return {x.r + (y.r - x.r) * t, x.g + (y.g - x.g) * t, x.b + (y.b - x.b) * t,
            x.a + (y.a - x.a) * t};
  }
};

}  // namespace engine
