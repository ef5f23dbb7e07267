/*
 * Turns a picture into one quad in world space and hands it to the view, unless it is transparent,
 * without a texture or out of sight.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/render/Gpu.h"
#include "engine/render/View.h"
#include "engine/scene/GameObject.h"

namespace engine {

static glm::u8vec4 Pack(const Color& c) {
  return glm::u8vec4(glm::clamp(glm::vec4(c.r, c.g, c.b, c.a), 0.0f, 1.0f) * 255.0f);
}

void SpriteRenderer::Draw(View& view) {
  if (!texture || color.a <= 0) return;
  const glm::mat4& world = object->WorldMatrix();
  // In units before the object's scale: the left half of a texture 400 pixels wide, at 100 pixels
  // per unit, is 2 wide.
  glm::vec2 size =
      glm::vec2(texture->Width() * (part.z - part.x), texture->Height() * (part.w - part.y)) /
      pixelsPerUnit;
  glm::vec3 middle(world[3]), x(world[0]), y(world[1]);
  if (billboard) x = view.right * glm::length(x), y = view.up * glm::length(y);
  if (!view.Sees(middle, glm::length(x) * size.x + glm::length(y) * size.y)) return;
  QuadVertex corners[4];
  for (int i = 0; i < 4; ++i) {
    // Corners go round from the upper left to the lower left; v counts down while y goes up.
    float u = i == 1 || i == 2 ? 1 : 0, v = i / 2 ? 1 : 0;
    corners[i] = {middle + x * (u - pivot.x) * size.x + y * (1 - v - pivot.y) * size.y,
                  glow,
                  {glm::mix(part.x, part.z, u), glm::mix(part.y, part.w, v)},
                  Pack(color)};
  }
  view.AddQuad(corners, texture.get(), sortingOrder, middle);
}

}  // namespace engine
