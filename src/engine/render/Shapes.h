#pragma once

#include <glm/glm.hpp>
#include <string_view>

namespace engine {

class Texture;

// White shapes for shadows and particles, all in one texture: "soft", "disc", "ring", "star",
// "spark", "smoke", "streak", "slash", "shard", "heart", "leaf", "drop", "flake", "bolt", "note",
// "plus".
class Shapes {
 public:
  static const Texture* GetTexture();
  static glm::vec4 Find(std::string_view name);  // left, top, right, bottom; all 0 when unknown
  static void Forget();
};

}  // namespace engine
