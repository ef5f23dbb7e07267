#include "engine/render/SpriteRenderer.h"

#include "engine/render/Gpu.h"
#include "engine/render/Shapes.h"
#include "engine/render/View.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"

namespace engine {

static glm::u8vec4 Pack(const Color& c, float fade = 1) {
  return glm::u8vec4(glm::clamp(glm::vec4(c.r, c.g, c.b, c.a * fade), 0.0f, 1.0f) * 255.0f);
}

void SpriteRenderer::Draw(View& view) {
  if (!texture || color.a <= 0) return;
  const glm::mat4& world = object->WorldMatrix();
  glm::vec2 size =
      glm::vec2(texture->Width() * (part.z - part.x), texture->Height() * (part.w - part.y)) /
      pixelsPerUnit;
  glm::vec3 middle(world[3]), x(world[0]), y(world[1]);
  if (billboard) x = view.right * glm::length(x), y = view.up * glm::length(y);
  if (!view.Sees(middle, glm::length(x) * size.x + glm::length(y) * size.y)) return;
  QuadVertex corners[4];
  for (int i = 0; i < 4; ++i) {
    float u = i == 1 || i == 2 ? 1 : 0, v = i / 2 ? 1 : 0;
    corners[i] = {middle + x * (u - pivot.x) * size.x + y * (1 - v - pivot.y) * size.y,
                  glow,
                  {glm::mix(part.x, part.z, u), glm::mix(part.y, part.w, v)},
                  Pack(color)};
  }
  view.AddQuad(corners, texture.get(), sortingOrder, middle);
}

void TrailRenderer::OnDisable() {
  Visual::OnDisable();
  points_.clear();
}

void TrailRenderer::LateTick() {
  if (Gpu::Headless()) return;
  const glm::mat4& world = object->WorldMatrix();
  points_.push_back({glm::vec3(world[3]), glm::vec3(world * glm::vec4(edge, 1)), Clock::time});
  std::erase_if(points_, [&](const Point& p) { return Clock::time - p.time > seconds; });
}

void TrailRenderer::Draw(View& view) {
  glm::vec4 uv = Shapes::Find("disc");
  glm::vec2 white((uv.x + uv.z) / 2, (uv.y + uv.w) / 2);
  for (size_t i = 1; i < points_.size(); ++i) {
    auto &a = points_[i - 1], &b = points_[i];
    auto fade = [&](const Point& p) {
      return Pack(color, 1 - float(std::min((Clock::time - p.time) / seconds, 1.0)));
    };
    const QuadVertex corners[] = {{a.a, glow, white, fade(a)},
                                  {b.a, glow, white, fade(b)},
                                  {b.b, glow, white, fade(b)},
                                  {a.b, glow, white, fade(a)}};
    view.AddQuad(corners, Shapes::GetTexture(), sortingOrder, b.a);
  }
}

}  // namespace engine
