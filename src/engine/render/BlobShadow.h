#pragma once

#include "engine/render/Visual.h"

namespace engine {

// A round soft shadow on the ground under its object.
class BlobShadow : public Visual {
 public:
  float radius = 1;
  float alpha = 0.42f;
  float ground = 0;  // height of the ground; the shadow pales with the distance to it

  void Draw(View& view) override;
};

}  // namespace engine
