#pragma once

#include <memory>

#include "engine/math/Rect.h"
#include "engine/ui/draw/Graphic.h"

namespace engine {

class Texture;

// A whole texture: a downloaded picture, or what a RenderTarget holds.
class RawImage : public Graphic {
 public:
  RawImage() { raycastTarget = false; }
  std::shared_ptr<Texture> texture;
  engine::Rect part{{0, 0}, {1, 1}};  // of the texture, from its lower left corner
  bool flipped = false;               // render targets hold their lowest row first
  bool premultiplied = false;         // as render targets usually are
  bool preserveAspect = false;

  void Paint(Painter& painter) override;
  glm::vec2 PreferredSize() override;
};

}  // namespace engine
