/*
 * Draws the beam as two quads along the line between its ends, both turned about that line to face
 * the camera: a broad one in the beam's colour and a narrow white one for the core.
 */
#include "engine/render/LightBeam.h"

#include <cmath>

#include "engine/render/Shapes.h"
#include "engine/render/View.h"
#include "engine/scene/Clock.h"

namespace engine {

void LightBeam::Draw(View& view) {
  const glm::vec3 way = to - from, middle = (from + to) * 0.5f;
  if (!isOn || glm::dot(way, way) < 1e-4f || !view.Sees(middle, glm::length(way) * 0.5f)) return;
  const glm::vec3 flat = glm::cross(way, view.forward);
  if (glm::dot(flat, flat) < 1e-6f) return;  // seen along its length
  const glm::vec3 side = glm::normalize(flat);
  const glm::vec4 uv = Shapes::Find("soft");
  // Both ends take the same u, the middle of the shape, so the picture runs across the beam and
  // doesn't fade towards its ends.
  const float across = (uv.x + uv.z) / 2;
  // Between 0.85 and 1.15 of the width; the white core keeps its own.
  const float flicker = 1 + 0.15f * std::sin(float(Clock::time) * 43);
  const struct {
    float width;
    glm::vec4 colour;
  } layers[] = {{width * flicker, {color.r, color.g, color.b, 0.9f * color.a}},
                {width * 0.4f, {1, 1, 1, color.a}}};
  int order = 8;
  for (const auto& layer : layers) {
    const glm::u8vec4 colour(glm::clamp(layer.colour, 0.0f, 1.0f) * 255.0f);
    const glm::vec3 half = side * (layer.width * 0.5f);
    const QuadVertex corners[] = {{from - half, 0.6f, {across, uv.y}, colour},
                                  {to - half, 0.6f, {across, uv.y}, colour},
                                  {to + half, 0.6f, {across, uv.w}, colour},
                                  {from + half, 0.6f, {across, uv.w}, colour}};
    view.AddQuad(corners, Shapes::GetTexture(), order++, middle);
  }
}

}  // namespace engine
