#pragma once

#include <functional>
#include <glm/glm.hpp>
#include <memory>

#include "engine/math/Color.h"
#include "engine/math/Rect.h"

namespace engine {

class Texture;
struct Sprite;

// What graphics draw with: collects quads and sends them in few calls. Rectangles are in the space
// of the graphic being painted, in units; colours get the inherited alpha.
class Painter {
 public:
  // Corners of the part of a page: left, top, right, bottom.
  void Quad(const Rect& rect, int page, const glm::vec4& uv, const Color& color);
  // Any four corners: lower left, upper left, upper right, lower right.
  void Quad(const glm::vec2 corners[4], int page, const glm::vec2 uvs[4], const Color& color);
  void Sliced(const Rect& rect, const Sprite& sprite, const Color& color);
  void Plain(const Rect& rect, const Color& color);
  void Picture(const Rect& rect, const std::shared_ptr<Texture>& texture, const glm::vec4& uv,
               const Color& color, bool premultiplied = false);
  // Draws with GL directly, between what came before and what comes after. The scissor is set to
  // the clip; the call gets the graphic's matrix to clip space and its alpha.
  void Custom(const std::function<void(const glm::mat4& matrix, float alpha)>& draw);

  const glm::mat4& Matrix() const { return matrix_; }  // to screen units
  const Rect& Clip() const { return clip_; }           // in screen units
  float Alpha() const { return alpha_; }

  // Draws all canvases into the Screen's part of the window.
  static void DrawCanvases();
  struct Stats {
    int quads = 0, calls = 0;
  };
  static const Stats& LastFrame();

 private:
  friend struct PainterRun;
  glm::mat4 matrix_{1};
  Rect clip_;
  float alpha_ = 1;
};

}  // namespace engine
