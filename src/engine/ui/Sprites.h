#pragma once

#include <functional>
#include <string>
#include <string_view>

#include <glm/glm.hpp>

#include "engine/math/Color.h"

namespace engine {

// A part of the icon atlases; sizes in units of the screen.
struct Sprite {
  int page = 0;
  glm::vec4 uv{0};      // left, top, right, bottom: parts of the page
  glm::vec2 size{0};
  glm::vec4 border{0};  // left, top, right, bottom: not stretched
  // What lies inside the border when that is one colour or runs from one to another: large parts of
  // it are drawn without looking at the picture. Known once the pictures are loaded.
  bool plain = false;
  Color top, bottom;
};

class Sprites {
 public:
  // Null when there is none of that name. Kept for the whole run.
  static const Sprite* Find(std::string_view name);
  static bool Has(std::string_view name) { return Find(name) != nullptr; }
  static void ForEach(const std::function<void(Sprite&)>& call);
  // Reads the index again, after new resources were mounted.
  static void Reload();
};

}  // namespace engine
