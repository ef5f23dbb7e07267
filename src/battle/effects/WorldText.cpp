/*
 * Draws short texts in the world from signs that are painted once and kept on a shared texture.
 * WorldText::Draw shapes the text, asks Letters for each sign's place on the page and adds one
 * quad for it, turned to the viewer. Letters paints a sign at its first use and remembers it by
 * font and id. InFront moves the whole text toward the eye and shrinks it to match, so that
 * fighters don't cover it.
 */
#include "battle/effects/WorldText.h"

#include <algorithm>
#include <map>
#include <memory>

#include "engine/engine.h"
#include "engine/render/Gpu.h"
#include "engine/render/View.h"
#include "engine/ui/text/Font.h"

namespace {

constexpr int kPage = 1024;
constexpr float kLetter = 56, kOutline = 5.5f;  // pixels
constexpr float kFullSize = 40;  // nearer to the eye, signs grow no larger on the screen
constexpr glm::vec3 kInk{0x2B, 0x21, 0x40};

struct Placed {
  glm::vec4 uv{0};             // left, top, right, bottom
  glm::vec2 from{0}, size{0};  // from the base line's left end, upwards; in parts of a letter
};

// White letters with their outline, drawn when they are first needed.
struct Letters {
  Texture page{kPage, kPage, TextureFilter::Mipmaps};
  std::map<std::pair<int, uint32_t>, Placed> known;
  int x = 0, y = 0, rowHeight = 0;

  const Placed& Find(int font, uint32_t id) {
    // A sign that came out blank is remembered as well, so it isn't tried again on each frame. The
    // reference stays good, as a map doesn't move its entries when others are added.
    const auto [entry, isNew] = known.try_emplace({font, id});
    if (isNew) entry->second = Draw(font, id);
    return entry->second;
  }

 private:
  Placed Draw(int font, uint32_t id) {
    // Drawn twice: with the outline for the shape, and without it to know which pixels belong to
    // the letter.
    const auto whole = Fonts::Draw(font, id, kLetter, kOutline);
    const auto fill = Fonts::Draw(font, id, kLetter, 0);
    Placed placed;
    // A space, for example, has no picture; its size of 0 tells WorldText::Draw to skip the quad.
    if (whole.width == 0) return placed;
    // Fills the page in rows with 2 pixels between signs, so that filtering doesn't mix
    // neighbours. At x 1000 a sign 40 wide would need 1042, so it starts a new row.
    if (x + whole.width + 2 > kPage) x = 0, y += rowHeight + 2, rowHeight = 0;
    // On a full page the sign stays blank and just takes up its width in the text.
    if (y + whole.height + 2 > kPage) return placed;
    Picture picture(whole.width, whole.height);
    // Lines up the two pictures by their origins: with (10, 60) and (5, 55), pixel (5, 5) of the
    // outlined one is the first of the plain one.
    const glm::ivec2 shift = whole.origin - fill.origin;
    for (int row = 0; row < whole.height; ++row)
      for (int column = 0; column < whole.width; ++column) {
        const glm::ivec2 in = glm::ivec2(column, row) - shift;
        float light = 0;
        if (in.x >= 0 && in.y >= 0 && in.x < fill.width && in.y < fill.height)
          light = float(fill.coverage[size_t(in.y * fill.width + in.x)]) / 255;
        picture.At(column, row) = glm::u8vec4(glm::u8vec3(glm::mix(kInk, glm::vec3(255), light)),
                                              whole.coverage[size_t(row * whole.width + column)]);
      }
    page.Update(x, y, picture);
    placed.uv = glm::vec4(x, y, x + whole.width, y + whole.height) / float(kPage);
    placed.size = glm::vec2(whole.width, whole.height) / kLetter;
    // Turns the picture's downward rows into upward units: an origin of (10, 60) in a height of 70
    // starts 10/56 left of the pen and 10/56 below the base line.
    placed.from = glm::vec2(-whole.origin.x, whole.origin.y - whole.height) / kLetter;
    x += whole.width + 2;
    rowHeight = std::max(rowHeight, whole.height);
    return placed;
  }
};

Letters& Page() {
  static std::unique_ptr<Letters> letters;
  if (!letters) {
    letters = std::make_unique<Letters>();
    // Lets go of the texture when the Gpu stops; a later call makes a new page and registers
    // again.
    Gpu::OnStop([] { letters.reset(); });
  }
  return *letters;
}

}  // namespace

InFront::InFront(const View& view, const glm::vec3& from) {
  const glm::vec3 way = view.eye - from;
  // At most half the way, so the place never reaches the eye however near the fighter is.
  const float distance = glm::length(way), nearer = std::min(8.0f, distance * 0.5f);
  place = from + way * (nearer / std::max(distance, 1e-3f));
  // From 30 units away it moves 8 and keeps 22/30, about 0.73, which covers the same part of the
  // screen. Without perspective nearness changes no size.
  scale = view.orthographic ? 1 : 1 - nearer / std::max(distance, 1e-3f);
  // At 30 units this gives another 0.75, so about 0.55 in all.
  if (!view.orthographic) scale *= std::min(1.0f, distance / kFullSize);
}

void WorldText::Draw(View& view) {
  if (text.empty() || color.a <= 0) return;
  const glm::mat4& world = object->WorldMatrix();
  if (!view.Sees(glm::vec3(world[3]), size * 4)) return;
  const InFront front(view, glm::vec3(world[3]));
  // The first column's length is the object's own scale along x, so a scaled parent scales its
  // text too.
  const float unit = size * glm::length(glm::vec3(world[0])) * front.scale;
  std::vector<Fonts::Glyph> glyphs;
  Fonts::Shape(text, glyphs);
  float width = 0;
  for (const auto& glyph : glyphs) width += glyph.advance;
  const glm::u8vec4 colour(glm::clamp(glm::vec4(color.r, color.g, color.b, color.a), 0.0f, 1.0f) *
                           255.0f);
  // Starts half the width to the left, which centres the text on the object.
  glm::vec2 pen{-width / 2, 0};
  for (const auto& glyph : glyphs) {
    const Placed& placed = Page().Find(glyph.font, glyph.id);
    const glm::vec2 low = pen + glyph.offset + placed.from, high = low + placed.size;
    // Moves on before the check below, or spaces would close up.
    pen.x += glyph.advance;
    if (placed.size.x <= 0) continue;
    const auto corner = [&](float x, float y, float u, float v) {
      return QuadVertex{front.place + (view.right * x + view.up * y) * unit, 0, {u, v}, colour};
    };
    const glm::vec4& uv = placed.uv;
    const QuadVertex corners[4] = {
        corner(low.x, high.y, uv.x, uv.y), corner(high.x, high.y, uv.z, uv.y),
        corner(high.x, low.y, uv.z, uv.w), corner(low.x, low.y, uv.x, uv.w)};
    view.AddQuad(corners, &Page().page, order, front.place);
  }
}
