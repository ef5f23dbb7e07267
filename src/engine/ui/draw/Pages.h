#pragma once

#include <glm/glm.hpp>

#include "engine/math/Color.h"

namespace engine {

struct Sprite;

// One texture of several pages holds the icons and letters that were drawn so far, so that a whole
// screen is drawn in a few calls. It grows as they are needed.
class Pages {
 public:
  static constexpr int kSize = 1024;
  struct Letter {
    int page = 0;
    glm::vec4 uv{0};      // left, top, right, bottom
    glm::vec2 origin{0};  // pixels from its upper left corner to its place on the base line
    glm::vec2 size{0};    // in pixels
  };
  struct Icon {
    int page = 0;
    glm::vec4 uv{0};
    // What lies inside the border when that is one colour or runs from one to another: large parts
    // of it are drawn without looking at the picture.
    bool plain = false;
    Color top, bottom;
  };
  // The size is in whole pixels.
  static const Letter& Find(int font, uint32_t glyph, int pixels, float outline);
  static const Icon& Find(const Sprite& sprite);
  // Changes when all was thrown away, for it had filled the last page.
  static int Version();
  static void Bind();
  static void Clear();  // with the GL context that held them
};

}  // namespace engine
