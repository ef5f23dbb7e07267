/*
 * Paints sixteen white shapes into one square texture, computed from formulas when first asked for
 * and kept until forgotten. For each pixel the cell gives a shape's name, and that shape's formula
 * gives the opacity at a place in the cell. Lookups turn a name into the part of the texture to
 * show. Painting and lookup share the order of the name list, so both follow when it changes.
 */
#include "engine/render/Shapes.h"

#include <cmath>
#include <memory>

#include "engine/render/Gpu.h"

namespace engine {

namespace {

// kNames must hold kRow * kRow names, since both loops below index it by cell.
constexpr int kCell = 128, kRow = 4;
constexpr std::string_view kNames[] = {"soft",   "disc",  "ring",  "star",  "spark", "smoke",
                                       "streak", "slash", "shard", "heart", "leaf",  "drop",
                                       "flake",  "bolt",  "note",  "plus"};

// Turns a signed distance, negative inside, into a soft edge: 1 at -1/64, 0.5 at 0 and 0 at 1/64,
// a ramp about two pixels wide in a cell of 128.
float Edge(float distance) { return glm::clamp(0.5f - distance * 32, 0.0f, 1.0f); }

float Segment(glm::vec2 p, glm::vec2 a, glm::vec2 b) {
  glm::vec2 along = b - a;
  // Clamping holds the nearest point between the ends, which rounds them off. The ends must
  // differ, or this divides 0 by 0.
  float t = glm::clamp(glm::dot(p - a, along) / glm::dot(along, along), 0.0f, 1.0f);
  return glm::length(p - a - along * t);
}

// Opacity at a place between -1 and 1; y goes up.
float Cover(std::string_view name, glm::vec2 p) {
  // With x before y the angle counts from straight up, so star and flake have an arm pointing up.
  float r = glm::length(p), turn = std::atan2(p.x, p.y);
  if (name == "soft") {
    float t = glm::clamp(1 - r, 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
  }
  if (name == "disc") return Edge(r - 0.9f);
  if (name == "ring") return glm::clamp(1 - std::abs(r - 0.78f) / 0.16f, 0.0f, 1.0f);
  if (name == "star") {
    float sector = glm::radians(72.0f);
    // 0 along a point of the star, 1 halfway to the next, where the rim has drawn in from 0.92 to
    // 0.46.
    float a = std::abs(turn - sector * std::round(turn / sector)) / (sector / 2);
    return Edge((r - glm::mix(0.92f, 0.46f, a)) * 0.7f);
  }
  if (name == "spark") {
    // The roots bend the sides inwards: the shape reaches 0.96 along an axis but only 0.24 in x
    // and y on the diagonal.
    float d = std::sqrt(std::abs(p.x)) + std::sqrt(std::abs(p.y));
    return glm::clamp((0.98f - d) * 5, 0.0f, 1.0f) + 0.3f * std::max(0.0f, 1 - r * 1.6f);
  }
  if (name == "smoke") {
    float cover = 0;
    constexpr glm::vec3 kPuffs[] = {{0, 0, .55f},     {.4f, .2f, .42f},  {-.38f, .25f, .42f},
                                    {.1f, .45f, .4f}, {-.3f, -.3f, .4f}, {.35f, -.3f, .42f}};
    for (auto& puff : kPuffs)
      cover =
          std::max(cover, glm::clamp((puff.z - glm::length(p - glm::vec2(puff))) * 9, 0.f, 1.f));
    return cover;
  }
  if (name == "streak") {
    // The width shrinks to 0 at y = 1 and is negative in the margin beyond; the floor keeps the
    // division valid there.
    float side = 1 - std::abs(p.x) / std::max(0.22f * (1 - p.y * p.y), 1e-4f);
    return glm::clamp(side * 1.6f, 0.0f, 1.0f);
  }
  if (name == "slash") {
    // A crescent: the disc of radius 0.94 less a circle set lower. At x = 0 it runs from about y =
    // 0.46 up to 0.94.
    float inner = glm::length(p - glm::vec2(0, -0.32f)) - 0.78f;
    return Edge(r - 0.94f) * glm::clamp(inner * 5, 0.0f, 1.0f);
  }
  if (name == "shard") {
    glm::vec2 q(std::abs(p.x) / 0.55f, std::abs(p.y + 0.1f * p.x) / 0.9f);
    return Edge((q.x + q.y - 1) * 0.5f);
  }
  if (name == "heart") {
    glm::vec2 q(p.x * 1.15f, p.y * 1.15f + 0.15f);
    float a = q.x * q.x + q.y * q.y - 0.62f;
    return Edge((a * a * a - q.x * q.x * q.y * q.y * q.y * 1.2f) * 1.5f);
  }
  if (name == "leaf") {
    float width = 0.46f * (1 - p.y * p.y) * (1 - 0.25f * p.y);
    return Edge(std::abs(p.x) - width) * (std::abs(p.x) < 0.035f ? 0.7f : 1.0f);
  }
  if (name == "drop") {
    // Half a circle below, a taper to the tip at y = 0.95 above. Both give a half width of 0.6 at
    // y = -0.25, so they join without a step.
    float width = p.y < -0.25f ? std::sqrt(std::max(0.0f, 0.36f - (p.y + 0.25f) * (p.y + 0.25f)))
                               : 0.6f * std::pow(std::max(0.0f, (0.95f - p.y) / 1.2f), 1.4f);
    return Edge(std::abs(p.x) - width);
  }
  if (name == "flake") {
    // Folds the plane into one sector and mirrors it, so one arm with one twig becomes six arms
    // with twigs on both sides.
    float sector = glm::radians(60.0f), a = turn - sector * std::round(turn / sector);
    glm::vec2 q(std::abs(std::sin(a)) * r, std::cos(a) * r);
    float d = Segment(q, {0, 0}, {0, 0.85f});
    d = std::min(d, Segment(q, {0, 0.5f}, {0.2f, 0.72f}));
    return Edge(d - 0.07f);
  }
  if (name == "bolt") {
    float d = Segment(p, {0.25f, 0.9f}, {-0.25f, 0.1f});
    d = std::min(d, Segment(p, {-0.25f, 0.1f}, {0.25f, 0.05f}));
    return Edge(std::min(d, Segment(p, {0.25f, 0.05f}, {-0.2f, -0.9f})) - 0.11f);
  }
  if (name == "note") {
    float d = glm::length((p - glm::vec2(-0.2f, -0.55f)) * glm::vec2(1, 1.25f)) - 0.32f;
    d = std::min(d, Segment(p, {0.05f, -0.5f}, {0.05f, 0.75f}) - 0.07f);
    return Edge(std::min(d, Segment(p, {0.05f, 0.75f}, {0.5f, 0.35f}) - 0.1f));
  }
  float d = std::min(Segment(p, {0, -0.65f}, {0, 0.65f}), Segment(p, {-0.65f, 0}, {0.65f, 0}));
  return Edge(d - 0.2f);  // plus
}

std::unique_ptr<Texture> texture;

}  // namespace

const Texture* Shapes::GetTexture() {
  if (texture) return texture.get();
  int size = kCell * kRow;
  // Headless it stays this fully transparent picture, which spares the work per pixel.
  Picture all(size, size, {255, 255, 255, 0});
  if (!Gpu::Headless())
    for (int y = 0; y < size; ++y)
      for (int x = 0; x < size; ++x) {
        // For example x = 300, y = 130 lies in column 2 of row 1, which is name 6, "streak".
        auto name = kNames[y / kCell * kRow + x / kCell];
        // A margin, so that neighbours don't shine in.
        glm::vec2 p((x % kCell + 0.5f) / kCell * 2 - 1, 1 - (y % kCell + 0.5f) / kCell * 2);
        all.At(x, y).a = uint8_t(glm::clamp(Cover(name, p * 1.06f), 0.0f, 1.0f) * 255);
      }
  texture = std::make_unique<Texture>(all, TextureFilter::Smooth);
  return texture.get();
}

glm::vec4 Shapes::Find(std::string_view name) {
  for (int i = 0; i < kRow * kRow; ++i)
    if (kNames[i] == name) {
      glm::vec2 at(i % kRow, i / kRow);
      // Keeps one hundredth of a cell, about a pixel, off each side. "slash", column 3 of row 1,
      // gives 0.7525, 0.2525, 0.9975, 0.4975.
      return glm::vec4(at + 0.01f, at + 0.99f) / float(kRow);
    }
  return glm::vec4(0);
}

// Pointers handed out by GetTexture end here; the next call paints the texture anew.
void Shapes::Forget() { texture.reset(); }

}  // namespace engine
