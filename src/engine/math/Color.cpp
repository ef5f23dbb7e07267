/*
 * Turns hex colour text into fractions from 0 to 1 and back; Parse gives nothing unless hex digits
 * fill the whole text after the '#'.
 */
#include "engine/math/Color.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
  if (!text.starts_with('#')) return std::nullopt;
  text.remove_prefix(1);
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  switch (text.size()) {
    case 3:
      // Multiplying by 0x11 doubles a digit into a full byte: "#f80" is read as 0xf80 and becomes
      // 0xff8800.
      return Hex((value >> 8 & 15) * 0x110000 | (value >> 4 & 15) * 0x1100 | (value & 15) * 0x11);
    case 6:
      return Hex(value);
    case 8:
      return Hex(value >> 8, float(value & 255) / 255);
    default:
      return std::nullopt;
  }
}

std::string Color::ToHex() const {
  auto byte = [](float part) { return int(std::clamp(part, 0.0f, 1.0f) * 255); };
  char text[8];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", byte(r), byte(g), byte(b));
  return text;
}

}  // namespace engine
