/*
 * Keeps icons and drawn letters together in one texture array, with the icon pages first and the
 * letter pages behind them. Start builds it on first use: it decodes the icons, examines the
 * sprites and uploads the pages. Find looks a letter up, or draws it, packs it in and remembers
 * where it went. When the letter pages are full, all letters are dropped and Version goes up, so
 * whoever keeps texture coordinates must compare it and ask again.
 */
#include "engine/ui/Pages.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <future>
#include <unordered_map>

#include "engine/app/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/render/Gpu.h"
#include "engine/storage/Files.h"
#include "engine/ui/Font.h"
#include "engine/ui/Sprites.h"

namespace engine {

namespace {

constexpr int kLetterPages = 2;

struct State {
  uint32_t texture = 0;
  int iconPages = 0;
  int version = 1;
  std::unordered_map<uint64_t, Pages::Letter> letters;
  int page = 0, x = 1, y = 1, shelf = 0;  // where the next letter goes
};
State pages;

void Upload(int page, int x, int y, int width, int height, const void* pixels) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, x, y, page, width, height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                  pixels);
}

// Runs on other threads, so it makes no OpenGL calls. A failed page comes back empty and thus
// keeps its number, which sprites refer to.
Picture Decode(const std::string& name) {
  auto bytes = Files::ReadResource("icons/" + name);
  auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt;
  if (!picture) {
    LogError("icons/%s can't be read", name.c_str());
    return {};
  }
  for (size_t p = 0; p < picture->pixels.size(); p += 4)
    for (size_t c = p; c < p + 3; ++c)
      picture->pixels[c] = uint8_t((picture->pixels[c] * picture->pixels[p + 3] + 127) / 255);
  return std::move(*picture);
}

// Looks whether the inside of a sprite is plain.
void Examine(Sprite& sprite, Picture& icons) {
  glm::vec4 uv = sprite.uv * float(Pages::kSize);
  // Border widths are in the sprite's own units; this turns them into pixels of the page.
  glm::vec2 scale = sprite.size.x > 0 && uv.z > uv.x
                        ? glm::vec2(uv.z - uv.x, uv.w - uv.y) / sprite.size
                        : glm::vec2(0);
  if (sprite.border == glm::vec4(0) && scale.x > 0) return;  // an icon
  int left = int(uv.x + sprite.border.x * scale.x), top = int(uv.y + sprite.border.y * scale.y);
  int right = std::max(left + 1, int(uv.z - sprite.border.z * scale.x));
  int bottom = std::max(top + 1, int(uv.w - sprite.border.w * scale.y));
  if (right > icons.width || bottom > icons.height) return;
  glm::vec4 first = icons.At(left, top), last = icons.At(left, bottom - 1);
  for (int y = top; y < bottom; ++y) {
    float part = bottom - top > 1 ? float(y - top) / float(bottom - top - 1) : 0;
    for (int x = left; x < right; ++x) {
      // Plain means one color or an even run from top to bottom: each pixel may differ by at most
      // 2 of 255 from the blend of the left column's ends.
      glm::vec4 off = glm::abs(glm::vec4(icons.At(x, y)) - glm::mix(first, last, part));
      if (std::max({off.x, off.y, off.z, off.w}) > 2) return;
    }
  }
  // Undoes the multiplication by alpha; the lower bound of 1 avoids dividing by zero where nothing
  // is drawn.
  auto straight = [](glm::vec4 c) {
    float a = std::max(c.w, 1.0f);
    return Color{c.x / a, c.y / a, c.z / a, c.w / 255};
  };
  sprite.plain = true;
  sprite.top = straight(first);
  sprite.bottom = straight(last);
}

void Start() {
  if (pages.texture || Gpu::Headless()) return;
  Sprites::Find("");  // mounts the icons
  std::vector<std::future<Picture>> decoding;
  if (auto text = Files::ReadResource("icons/atlas.json")) {
    auto index = JsonValue::Parse(*text);
    for (auto& name : index["pages"].Items())
      decoding.push_back(std::async(std::launch::async, Decode, name.Text()));
  }
  std::vector<Picture> icons;
  // Collected in the order of the index, so the place in the list is the page number.
  for (auto& page : decoding) icons.push_back(page.get());
  Sprites::ForEach([&](Sprite& sprite) {
    if (size_t(sprite.page) < icons.size()) Examine(sprite, icons[size_t(sprite.page)]);
  });
  pages.iconPages = int(icons.size());
  glGenTextures(1, &pages.texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
  // This storage can't grow later, so the number of icon pages has to be known by now.
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Pages::kSize, Pages::kSize,
                 pages.iconPages + kLetterPages);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  for (size_t i = 0; i < icons.size(); ++i) {
    auto& icon = icons[i];
    if (icon.width > 0)
      Upload(int(i), 0, 0, std::min(icon.width, Pages::kSize), std::min(icon.height, Pages::kSize),
             icon.pixels.data());
  }
}

// Ends the life of every Letter reference that Find gave out. The pixels stay until new letters
// cover them.
void Forget() {
  pages.letters.clear();
  pages.page = 0;
  pages.x = pages.y = 1;
  pages.shelf = 0;
  ++pages.version;
}

}  // namespace

const Pages::Letter& Pages::Find(int font, uint32_t glyph, int pixels, float outline) {
  // Packs the glyph into the upper 32 bits, then 4 bits of font, 16 of pixel size and 12 of
  // outline in eighths: an outline of 1.5 is stored as 12.
  uint64_t key = uint64_t(glyph) << 32 | uint64_t(font & 15) << 28 |
                 uint64_t(std::min(pixels, 0xFFFF)) << 12 | uint64_t(std::lround(outline * 8)) % 4096;
  auto [found, isNew] = pages.letters.try_emplace(key);
  if (!isNew) return found->second;
  Start();
  auto drawn = Fonts::Draw(font, glyph, float(pixels), outline);
  // The new entry stays in the map as an empty letter, so a glyph without a picture, such as a
  // space, isn't drawn again.
  if (drawn.width == 0 || drawn.width + 2 > kSize || Gpu::Headless()) return found->second;
  // Letters stand in rows, one pixel apart; a full row is followed by one below its tallest
  // letter.
  if (pages.x + drawn.width + 1 > kSize) {
    pages.x = 1;
    pages.y += pages.shelf + 1;
    pages.shelf = 0;
  }
  if (pages.y + drawn.height + 1 > kSize) {
    ++pages.page;
    pages.x = pages.y = 1;
    pages.shelf = 0;
    if (pages.page == kLetterPages) {
      Forget();
      // Forget emptied the map, and `found` with it, so the search starts over.
      return Find(font, glyph, pixels, outline);
    }
  }
  Letter letter;
  letter.page = pages.iconPages + pages.page;
  letter.origin = drawn.origin;
  letter.size = {drawn.width, drawn.height};
  letter.uv = glm::vec4(pages.x, pages.y, pages.x + drawn.width, pages.y + drawn.height) /
              float(kSize);
  // With an empty rim: what an earlier letter left there must not shine in.
  int wide = drawn.width + 2, high = drawn.height + 2;
  std::vector<uint32_t> colored(size_t(wide) * size_t(high));
  for (int y = 0; y < drawn.height; ++y)
    for (int x = 0; x < drawn.width; ++x)
      colored[size_t(y + 1) * size_t(wide) + size_t(x) + 1] =
          0x01010101u * drawn.coverage[size_t(y * drawn.width + x)];
  Upload(letter.page, pages.x - 1, pages.y - 1, std::min(wide, kSize - pages.x + 1),
         std::min(high, kSize - pages.y + 1), colored.data());
  pages.x += drawn.width + 1;
  pages.shelf = std::max(pages.shelf, drawn.height);
  return found->second = letter;
}

int Pages::Version() { return pages.version; }

void Pages::Bind() {
  Start();
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D_ARRAY, pages.texture);
}

void Pages::Clear() {
  if (pages.texture && !Gpu::Headless()) glDeleteTextures(1, &pages.texture);
  // Zero lets Start build everything anew at the next Bind or at the next letter that isn't in the
  // map.
  pages.texture = 0;
  Forget();
}

}  // namespace engine
