#pragma once

#include <string_view>

#include "engine/render/Visual.h"

namespace engine {

// A round soft shadow on the ground under its object, or another mark.
class BlobShadow : public Visual {
 public:
  float radius = 1;
  float alpha = 0.42f;
  std::string_view shape = "soft";
  glm::u8vec3 color{30, 22, 48};
  float ground = 0;  // height of the ground; the shadow pales with the distance to it

  void Draw(View& view) override;
};

}  // namespace engine
