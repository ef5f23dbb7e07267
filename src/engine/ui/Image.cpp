/*
 * Draws the picture widgets: Image shows a named sprite or a given picture, whole or partly
 * filled, and RawImage shows a part of a texture. Each Paint starts from the widget's rectangle,
 * shrinks it if the aspect is to be kept, and hands quads or pictures to the Painter. The field
 * bindings of their base, Graphic, are here too.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/app/Log.h"
#include "engine/render/Gpu.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/draw/Pages.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/draw/Sprites.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Graphic, Component) { BIND_FIELDS(color, rendererAlpha, raycastTarget) }
UI_WIDGET(Image, Graphic) {
  BIND_FIELDS(sprite, fillMethod, fillAmount, fillReverse, preserveAspect)
}
UI_WIDGET(RawImage, Graphic) { BIND_FIELDS(flipped, premultiplied, preserveAspect) }

// Paint and others rely on a rectangle, so one is added if the object has none.
void Graphic::Awake() { object->GetOrAdd<RectTransform>(); }

namespace {

// Takes the smaller scale and centres the result: a 50 by 50 picture in 200 by 100 gets min(4, 2)
// = 2, so 100 by 100. A picture without size would divide by zero and keeps the whole rectangle.
Rect KeepAspect(const Rect& rect, glm::vec2 picture) {
  if (picture.x <= 0 || picture.y <= 0) return rect;
  float scale = std::min(rect.Width() / picture.x, rect.Height() / picture.y);
  return Rect::FromSize(rect.Center() - picture * scale * 0.5f, picture * scale);
}

}  // namespace

const Sprite* Image::Find() {
  // Looked up again only when the name changes; a failed search is remembered as well.
  if (sprite != found_) {
    found_ = sprite;
    sprite_ = Sprites::Find(sprite);
    // Shared by all images, so a missing name is logged once however many use it.
    static std::set<std::string> missing;
    if (!sprite_ && !sprite.empty() && missing.insert(sprite).second)
      LogWarning("there is no sprite " + sprite + " for " + object->Path());
  }
  return sprite_;
}

glm::vec2 Image::PreferredSize() {
  if (picture) return {picture->Width(), picture->Height()};
  auto* found = Find();
  // A sprite with a border is made to be stretched, so it asks for no size of its own.
  return found && found->border == glm::vec4(0) ? found->size : glm::vec2(0);
}

void Image::Paint(Painter& painter) {
  auto* found = picture ? nullptr : Find();
  if (!found && !picture) return;
  engine::Rect rect = Rect()->GetRect();
  if (preserveAspect)
    rect = KeepAspect(rect, found ? found->size : glm::vec2(picture->Width(), picture->Height()));
  if (fillMethod == FillMethod::None) {
    if (picture)
      painter.Picture(rect, picture, {0, 0, 1, 1}, color);
    else
      painter.Sliced(rect, *found, color);
    return;
  }
  float amount = std::clamp(fillAmount, 0.0f, 1.0f);
  if (amount == 0 || picture) return;
  const Pages::Icon icon = Pages::Find(*found);
  glm::vec4 uv = icon.uv;
  auto uvAt = [&](glm::vec2 part) {  // from the lower left corner
    // The v of the page grows downwards: the lower left part (0, 0) takes uv.w, the upper edge
    // uv.y.
    return glm::vec2(glm::mix(uv.x, uv.z, part.x), glm::mix(uv.w, uv.y, part.y));
  };
  auto quad = [&](glm::vec2 a, glm::vec2 b, glm::vec2 c, glm::vec2 d) {
    const glm::vec2 parts[4] = {a, b, c, d};
    glm::vec2 corners[4], uvs[4];
    for (int i = 0; i < 4; ++i) {
      corners[i] = rect.min + parts[i] * rect.Size();
      uvs[i] = uvAt(parts[i]);
    }
    painter.Quad(corners, icon.page, uvs, color);
  };
  if (fillMethod != FillMethod::Radial) {
    glm::vec2 min(0), max(1);
    // The comparison serves as an index, 0 for x and 1 for y. An amount of 0.25 moves `max` to
    // 0.25 on that axis; reversed, it moves `min` to 0.75.
    int axis = fillMethod == FillMethod::Vertical;
    (fillReverse ? min : max)[axis] = fillReverse ? 1 - amount : amount;
    return quad(min, {min.x, max.y}, max, {max.x, min.y});
  }
  // Clockwise from the top, a corner of the square at a time.
  auto edge = [&](float turn) {  // 0 to 1 around the square
    float angle = turn * 6.2831853f;
    glm::vec2 way(std::sin(angle), std::cos(angle));
    // Dividing by the longer side moves the point from the circle out to the square: a turn of 1/8
    // gives (1, 1), the upper right corner. Mirroring x then makes the turn run anticlockwise.
    way /= std::max(std::abs(way.x), std::abs(way.y));
    if (fillReverse) way.x = -way.x;
    return glm::vec2(0.5f) + way * 0.5f;
  };
  // Each quad goes from the centre to the middle of one side, round a corner, to the middle of the
  // next; a straight line would cut the corner off. For 0.3 the first has edges at 0, 0.125 and
  // 0.25, the second at 0.25, 0.3 and 0.3, where its last two corners coincide.
  for (float from = 0; from < amount;) {
    float corner = (std::floor(from * 4 + 0.5f + 1e-4f) + 0.5f) / 4;  // 1/8, 3/8, 5/8, 7/8
    float to = std::min(corner, amount);
    float next = std::min(corner + 0.125f, amount);
    quad({0.5f, 0.5f}, edge(from), edge(to), edge(next));
    from = next;
  }
}

glm::vec2 RawImage::PreferredSize() {
  return texture ? glm::vec2(texture->Width(), texture->Height()) : glm::vec2(0);
}

void RawImage::Paint(Painter& painter) {
  if (!texture) return;
  engine::Rect rect = Rect()->GetRect();
  // The aspect is that of the part shown, not of the whole texture.
  if (preserveAspect) rect = KeepAspect(rect, PreferredSize() * part.Size());
  // `part` counts from the bottom and v from the top: y from 0 to 0.25 becomes v from 0.75 to 1.
  // If flipped, v runs from 0.25 down to 0, which turns the picture over.
  glm::vec4 uv(part.min.x, 1 - part.max.y, part.max.x, 1 - part.min.y);
  if (flipped) uv = {uv.x, 1 - uv.y, uv.z, 1 - uv.w};
  painter.Picture(rect, texture, uv, color, premultiplied);
}

}  // namespace engine
