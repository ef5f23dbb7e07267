#pragma once

#include <glm/glm.hpp>

namespace engine {

// One texture of several pages holds all icons and letters, so that a whole screen is drawn in a
// few calls. The icons' pages come first; letters are added as texts need them.
class Pages {
 public:
  static constexpr int kSize = 2048;
  struct Letter {
    int page = 0;
    glm::vec4 uv{0};       // left, top, right, bottom
    glm::vec2 origin{0};   // pixels from its upper left corner to its place on the base line
    glm::vec2 size{0};     // in pixels
  };
  // The size is in whole pixels.
  static const Letter& Find(int font, uint32_t glyph, int pixels, float outline);
  // Changes when the letters were thrown away, for they had filled all pages.
  static int Version();
  static void Bind();  // loads what is not there yet
  static void Clear();  // with the GL context that held them
};

}  // namespace engine
