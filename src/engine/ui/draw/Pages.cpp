/*
 * Packs letters and icons into the layers of one array texture when they are first asked for, and
 * remembers where each went. A lookup that misses draws or decodes the picture, gives it an empty
 * rim, premultiplies it and puts it on a shelf; the texture gains layers as pages are taken. When
 * the last page is full, everything is forgotten, the version goes up and the lookup starts again.
 * References that were handed out, and places on the pages, hold only until then.
 */
#include "engine/ui/draw/Pages.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>
#include <vector>

#include "engine/app/Log.h"
#include "engine/render/Gpu.h"
#include "engine/storage/Files.h"
#include "engine/ui/draw/Sprites.h"
#include "engine/ui/text/Font.h"

namespace engine {

namespace {

constexpr int kMostPages = 24;

// Where the next picture goes: in rows, a letter and an icon never in the same.
struct Shelf {
  // Page -1 makes the next picture take a fresh page.
  int page = -1, x = 0, y = 0, height = 0;
};

struct State {
  uint32_t texture = 0;
  // Layers exist in the texture, used ones were given to a shelf; used never exceeds the most
  // pages.
  int layers = 0, used = 0;
  int version = 1;
  std::unordered_map<uint64_t, Pages::Letter> letters;
  std::unordered_map<const Sprite*, Pages::Icon> icons;
  Shelf letterShelf, iconShelf;
};
State pages;

// Keeps the texture and its layers, which are simply written over. The version tells holders of
// old places to look them up again.
void Forget() {
  pages.letters.clear();
  pages.icons.clear();
  pages.letterShelf = pages.iconShelf = {};
  pages.used = 0;
  ++pages.version;
}

// Makes a texture with more layers and copies the old ones over.
void Grow(int layers) {
  // Storage made by glTexStorage3D can't be resized, so growing means a new texture and a copy.
  uint32_t grown = 0;
  glGenTextures(1, &grown);
  glBindTexture(GL_TEXTURE_2D_ARRAY, grown);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Pages::kSize, Pages::kSize, layers);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  if (pages.texture) {
    int drawing = 0;
    uint32_t frame = 0;
    // The framebuffer in use is put back below, as this can happen in the middle of a frame.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &drawing);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    for (int layer = 0; layer < pages.layers; ++layer) {
      glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, pages.texture, 0, layer);
      // Reads from the old layer attached to the framebuffer and writes to the new texture, which
      // is still the bound one.
      glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, Pages::kSize, Pages::kSize);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, uint32_t(drawing));
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &pages.texture);
  }
  pages.texture = grown;
  pages.layers = layers;
}

// Puts premultiplied pixels with an empty rim somewhere: what was there before must not shine in.
// False when the last page is full.
bool Put(Shelf& shelf, int width, int height, const std::vector<uint32_t>& rimmed, int& page,
         glm::vec4& uv) {
  const int wide = width + 2, high = height + 2;
  // A picture 30 wide needs 32 with its rim: at x 1000 that passes 1024, so a new row starts below
  // the tallest picture of this one.
  if (shelf.page >= 0 && shelf.x + wide > Pages::kSize) {
    shelf.x = 0;
    shelf.y += shelf.height;
    shelf.height = 0;
  }
  if (shelf.page < 0 || shelf.y + high > Pages::kSize) {
    if (pages.used == kMostPages) return false;
    // Starts at the upper left of the new page. Two layers are added at a time, so that every
    // second page needs no copying.
    shelf = {pages.used++};
    if (pages.used > pages.layers) Grow(pages.layers + 2);
  }
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, shelf.x, shelf.y, shelf.page, wide, high, 1, GL_RGBA,
                  GL_UNSIGNED_BYTE, rimmed.data());
  page = shelf.page;
  // Leaves out the rim, which is there for the linear filter to blend with at the edges.
  uv = glm::vec4(shelf.x + 1, shelf.y + 1, shelf.x + 1 + width, shelf.y + 1 + height) /
       float(Pages::kSize);
  shelf.x += wide;
  shelf.height = std::max(shelf.height, high);
  return true;
}

// Looks whether the inside of a sprite is plain.
void Examine(const Sprite& sprite, Picture& picture, Pages::Icon& icon) {
  // Pixels of the picture for one unit of the sprite, as the border is in units.
  const glm::vec2 scale = glm::vec2(picture.width, picture.height) / sprite.size;
  const int left = int(sprite.border.x * scale.x), top = int(sprite.border.y * scale.y);
  const int right = std::max(left + 1, int(float(picture.width) - sprite.border.z * scale.x));
  const int bottom = std::max(top + 1, int(float(picture.height) - sprite.border.w * scale.y));
  if (right > picture.width || bottom > picture.height) return;
  auto at = [&](int x, int y) { return glm::vec4(picture.At(x, y)); };
  // The left column gives the colours at both ends. Each pixel inside must then lie within 2 of
  // 255 of the straight run between them, in every channel.
  const glm::vec4 first = at(left, top), last = at(left, bottom - 1);
  for (int y = top; y < bottom; ++y) {
    float part = bottom - top > 1 ? float(y - top) / float(bottom - top - 1) : 0;
    for (int x = left; x < right; ++x) {
      glm::vec4 off = glm::abs(at(x, y) - glm::mix(first, last, part));
      if (std::max({off.x, off.y, off.z, off.w}) > 2) return;
    }
  }
  // Undoes the premultiplying: red 64 with alpha 128 becomes 0.5 with alpha 0.5. The 1 keeps clear
  // pixels from dividing by zero.
  auto straight = [](glm::vec4 c) {
    float a = std::max(c.w, 1.0f);
    return Color{c.x / a, c.y / a, c.z / a, c.w / 255};
  };
  icon.plain = true;
  icon.top = straight(first);
  icon.bottom = straight(last);
}

}  // namespace

const Pages::Letter& Pages::Find(int font, uint32_t glyph, int pixels, float outline) {
  // From the top: 32 bits of glyph, 4 of font, 16 of pixels and 12 of outline in eighths, so that
  // an outline of 1.5 is stored as 12.
  uint64_t key = uint64_t(glyph) << 32 | uint64_t(font & 15) << 28 |
                 uint64_t(std::min(pixels, 0xFFFF)) << 12 |
                 uint64_t(std::lround(outline * 8)) % 4096;
  // The entry is made before drawing, so a letter without pixels, such as a space, is found empty
  // next time and not drawn again.
  auto [found, isNew] = pages.letters.try_emplace(key);
  if (!isNew) return found->second;
  auto drawn = Fonts::Draw(font, glyph, float(pixels), outline);
  if (drawn.width == 0 || std::max(drawn.width, drawn.height) + 2 > kSize || Gpu::Headless())
    return found->second;
  std::vector<uint32_t> rimmed(size_t(drawn.width + 2) * size_t(drawn.height + 2));
  // White with the coverage in all four channels, which is premultiplied already: 128 gives
  // 0x80808080.
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      rimmed[size_t(y + 1) * size_t(drawn.width + 2) + size_t(x + 1)] =
          0x01010101u * drawn.coverage[size_t(y * drawn.width + x)];
  Letter letter;
  letter.origin = drawn.origin;
  letter.size = {drawn.width, drawn.height};
  if (!Put(pages.letterShelf, drawn.width, drawn.height, rimmed, letter.page, letter.uv)) {
    // This empties the map and with it the entry just found, so the search must start over; the
    // pages are free then.
    Forget();
    return Find(font, glyph, pixels, outline);
  }
  return found->second = letter;
}

const Pages::Icon& Pages::Find(const Sprite& sprite) {
  // The key is the sprite's address, so a sprite must stay where it is. One that can't be read
  // keeps its empty entry and is reported once until all is forgotten.
  auto [found, isNew] = pages.icons.try_emplace(&sprite);
  if (!isNew) return found->second;
  const auto bytes = Files::ReadResource(sprite.file);
  auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt;
  if (!picture) {
    LogError("%s can't be read", sprite.file.c_str());
    return found->second;
  }
  const int width = picture->width, height = picture->height;
  std::vector<uint32_t> rimmed(size_t(width + 2) * size_t(height + 2));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      glm::u8vec4& colour = picture->At(x, y);
      // The added 127 rounds to the nearest: 200 at alpha 128 becomes 100. Examine later sees
      // these premultiplied colours.
      for (int c = 0; c < 3; ++c) colour[c] = uint8_t((colour[c] * colour.a + 127) / 255);
      std::memcpy(&rimmed[size_t(y + 1) * size_t(width + 2) + size_t(x + 1)], &colour, 4);
    }
  Icon icon;
  if (!Put(pages.iconShelf, width, height, rimmed, icon.page, icon.uv)) {
    Forget();
    return Find(sprite);
  }
  // Plain colours are stretched far: their edges must not take in what lies beside them.
  const bool spot = sprite.border == glm::vec4(0) && sprite.size.x <= 16 && sprite.size.y <= 16;
  if (spot) {
    glm::vec2 middle((icon.uv.x + icon.uv.z) / 2, (icon.uv.y + icon.uv.w) / 2);
    icon.uv = {middle, middle};
  }
  // Larger sprites without a border are not looked at and never count as plain.
  if (spot || sprite.border != glm::vec4(0)) Examine(sprite, *picture, icon);
  return found->second = icon;
}

int Pages::Version() { return pages.version; }

void Pages::Bind() {
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
}

// Needs the GL context still current, unless there is no texture or no window.
void Pages::Clear() {
  if (pages.texture && !Gpu::Headless()) glDeleteTextures(1, &pages.texture);
  pages.texture = 0;
  pages.layers = 0;
  Forget();
}

}  // namespace engine
