#pragma once

#include <glm/glm.hpp>
#include <string>
#include <string_view>

namespace engine {

// An icon or a part of a screen. Each is a picture of its own: a new screen opens only what it
// shows.
struct Sprite {
  std::string file;
  glm::vec2 size{0};    // in units of the screen
  glm::vec4 border{0};  // left, top, right, bottom in units: not stretched
};

// The index of all sprites, by name.
class Sprites {
 public:
  // Null when there is none of that name. Kept for the whole run.
  static const Sprite* Find(std::string_view name);
  static bool Has(std::string_view name) { return Find(name) != nullptr; }
  // Reads the index again, after new resources were mounted.
  static void Reload();
};

}  // namespace engine
