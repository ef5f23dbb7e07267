#pragma once

#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Picture;

// The typefaces, and shaped text in parts of the letter size: metrics need no GL.
class Fonts {
 public:
  struct Glyph {
    int font;
    uint32_t id;
    uint32_t byte;  // where its letter starts in the text
    float advance;  // all in parts of the letter size
    glm::vec2 offset;
  };

  static void SetLanguage(const std::string& code);
  static uint32_t Version();  // counts up when the language changes
  static void Shape(std::string_view text, std::vector<Glyph>& out);
  static float Ascent();  // above the base line

  // Coverage of one glyph, `origin` being the left end of its base line in the picture, from its
  // upper left corner. `outline` in pixels grows it.
  struct Drawn {
    int width = 0, height = 0;
    glm::ivec2 origin{0};
    std::vector<uint8_t> coverage;
  };
  static Drawn Draw(int font, uint32_t glyph, float pixels, float outline);
};

// Reads the letter at `at` and moves on; a broken byte reads as U+FFFD.
char32_t NextLetter(std::string_view text, size_t& at);

}  // namespace engine
