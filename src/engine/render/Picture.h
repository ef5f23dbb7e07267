#pragma once

#include <cstdint>
#include <glm/glm.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: RGBA, 8 bits each, not premultiplied, top row first.
struct Picture {
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;

  Picture() = default;
  Picture(int width, int height, glm::u8vec4 colour = {0, 0, 0, 0});
  glm::u8vec4& At(int x, int y) {
    return reinterpret_cast<glm::u8vec4*>(pixels.data())[size_t(y) * width + x];
  }

  // Any format of SDL2_image (PNG, JPEG, SVG).
  static std::optional<Picture> Decode(std::string_view bytes);
  // The size alone, without decoding where the format tells it at its start.
  static std::optional<glm::ivec2> SizeOf(std::string_view bytes);
  Picture Half() const;  // half as wide and high, at least one pixel
  std::string EncodePng() const;
  bool SavePng(const std::string& path) const;
};

}  // namespace engine
