#pragma once

#include <memory>

#include "engine/json/Enum.h"
#include "engine/ui/draw/Graphic.h"

namespace engine {

struct Sprite;
class Texture;

ENUM(FillMethod, int, None, Horizontal, Vertical, Radial)

// A sprite, stretched by its border where it has one. An empty name draws nothing, yet stops
// pointers; an unknown one is reported once and draws nothing.
class Image : public Graphic {
 public:
  std::string sprite;
  FillMethod fillMethod = FillMethod::None;
  float fillAmount = 1;      // from left, bottom, or clockwise from the top
  bool fillReverse = false;  // from right, top, or anticlockwise
  bool preserveAspect = false;

  // A picture from elsewhere takes the place of the sprite.
  std::shared_ptr<Texture> picture;

  void Paint(Painter& painter) override;
  glm::vec2 PreferredSize() override;

 private:
  const Sprite* Find();
  std::string found_;
  const Sprite* sprite_ = nullptr;
};

}  // namespace engine
