#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace engine {

// Colour and size from one place of a text to the next style.
struct TextStyle {
  uint32_t from = 0;  // first byte of the plain text that it is for
  std::optional<Color> color;
  float size = 0;  // 0: the label's own
};

// A text whose markup, such as <color=#59c95a>, was read.
struct RichText {
  std::string plain;  // without markup
  std::vector<TextStyle> styles;
};

// What isn't known markup stays as it is.
RichText ParseRichText(std::string_view text);

}  // namespace engine
