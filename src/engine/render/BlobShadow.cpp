/*
 * Draws a soft shadow as one flat square on the ground below an object, wider with the object's
 * scale and fainter with its height.
 */
#include "engine/render/BlobShadow.h"

#include "engine/render/Shapes.h"
#include "engine/render/View.h"
#include "engine/scene/GameObject.h"

namespace engine {

void BlobShadow::Draw(View& view) {
  const glm::mat4& world = object->WorldMatrix();
  float size = radius * glm::length(glm::vec3(world[0])) * 1.25f;  // the rim is faint
  glm::vec3 middle(world[3].x, ground + 0.04f, world[3].z);
  float away = std::max(0.0f, world[3].y - ground);
  // At a height of 10 the shadow keeps a quarter of its alpha; below ground it isn't darkened
  // further.
  float dark = alpha / (1 + away * 0.3f);
  if (dark <= 0 || !view.Sees(middle, size)) return;
  glm::vec4 uv = Shapes::Find(shape);
  glm::u8vec4 colour(color, uint8_t(std::min(dark, 1.0f) * 255));
  QuadVertex corners[4];
  for (int i = 0; i < 4; ++i) {
    // The corners run round the square: (0,0), (1,0), (1,1), (0,1).
    float x = i == 1 || i == 2 ? 1 : 0, z = i / 2 ? 1 : 0;
    corners[i] = {middle + glm::vec3(x * 2 - 1, 0, z * 2 - 1) * size,
                  0,
                  {glm::mix(uv.x, uv.z, x), glm::mix(uv.y, uv.w, z)},
                  colour};
  }
  view.AddQuad(corners, Shapes::GetTexture(), -1000, middle);
}

}  // namespace engine
