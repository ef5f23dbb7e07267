/*
 * Turns encoded image bytes into plain RGBA pixels and back, leaving the formats to SDL2_image.
 * Decoding ends in a buffer without gaps between its rows, and halving and encoding count on that
 * layout. Failure shows as an empty optional when decoding and an empty string when encoding;
 * saving turns the latter into a log line and false.
 */
#include "engine/render/Picture.h"

#include <SDL_image.h>

#include "engine/app/Log.h"
#include "engine/storage/Files.h"

namespace engine {

Picture::Picture(int width, int height, glm::u8vec4 colour)
    : width(width), height(height), pixels(size_t(width) * height * 4) {
  auto* at = reinterpret_cast<glm::u8vec4*>(pixels.data());
  std::fill(at, at + size_t(width) * height, colour);
}

std::optional<Picture> Picture::Decode(std::string_view bytes) {
  SDL_Surface* raw = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  if (!raw) return std::nullopt;
  // Whatever the source format, the bytes end up in the order R, G, B, A on any processor.
  SDL_Surface* surface = SDL_ConvertSurfaceFormat(raw, SDL_PIXELFORMAT_RGBA32, 0);
  SDL_FreeSurface(raw);
  if (!surface) return std::nullopt;
  Picture picture;
  picture.width = surface->w;
  picture.height = surface->h;
  picture.pixels.resize(size_t(surface->w) * surface->h * 4);
  // Row by row, because SDL may pad its rows: `pitch` can be more than width * 4.
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(&picture.pixels[size_t(y) * surface->w * 4],
                static_cast<uint8_t*>(surface->pixels) + size_t(y) * surface->pitch,
                size_t(surface->w) * 4);
  SDL_FreeSurface(surface);
  return picture;
}

std::optional<glm::ivec2> Picture::SizeOf(std::string_view bytes) {
  // A PNG holds its width at byte 16 and its height at byte 20, highest byte first: 0, 0, 1, 44
  // gives 300.
  if (bytes.size() >= 24 && bytes.substr(1, 3) == "PNG") {
    auto number = [&](size_t at) {
      int value = 0;
      for (size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t(bytes[i]);
      return value;
    };
    return glm::ivec2(number(16), number(20));
  }
  auto picture = Decode(bytes);
  if (!picture) return std::nullopt;
  return glm::ivec2(picture->width, picture->height);
}

Picture Picture::Half() const {
  Picture half(std::max(width / 2, 1), std::max(height / 2, 1));
  // With a single column or row the neighbour is the pixel itself, so nothing is read past the
  // edge. An odd last column or row is dropped: 5 wide becomes 2.
  const size_t right = width > 1 ? 4 : 0, below = height > 1 ? size_t(width) * 4 : 0;
  uint8_t* to = half.pixels.data();
  for (int y = 0; y < half.height; ++y) {
    const uint8_t* from = &pixels[size_t(y) * 2 * size_t(width) * 4];
    for (int x = 0; x < half.width; ++x, from += 8)
      for (int i = 0; i < 4; ++i)
        *to++ = uint8_t(
            (from[i] + from[i + right] + from[i + below] + from[i + right + below] + 2) / 4);
  }
  return half;
}

std::string Picture::EncodePng() const {
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      const_cast<uint8_t*>(pixels.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
  if (!surface) return {};
  // SDL writes to streams only; the room for the worst case is known beforehand.
  std::string bytes(pixels.size() + pixels.size() / 100 + size_t(height) * 8 + 4096, '\0');
  SDL_RWops* stream = SDL_RWFromMem(bytes.data(), int(bytes.size()));
  bool written = IMG_SavePNG_RW(surface, stream, 0) == 0;
  // The stream's position is the length of the PNG; the rest of the room is cut off.
  bytes.resize(written ? size_t(SDL_RWtell(stream)) : 0);
  SDL_RWclose(stream);
  SDL_FreeSurface(surface);
  return bytes;
}

bool Picture::SavePng(const std::string& path) const {
  std::string bytes = EncodePng();
  if (!bytes.empty() && Files::Write(path, bytes)) return true;
  LogError("can't write the picture %s", path.c_str());
  return false;
}

}  // namespace engine
