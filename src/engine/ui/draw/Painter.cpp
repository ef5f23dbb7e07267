/*
 * Walks the canvases, gathers what their graphics paint as quads in one list of corners, and draws
 * that list in as few calls as its order allows. Each graphic gets the painter with its matrix,
 * clip and alpha set; quads are moved to screen units, cut or dropped at the clip and joined to
 * the last command if that needs the same state. Only after the whole walk are the corners
 * uploaded and the commands run in order. Colours are premultiplied from packing to blending, and
 * one shared batch holds the frame.
 */
#include "engine/ui/draw/Painter.h"

#include <epoxy/gl.h>

#include "engine/render/Gpu.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/draw/Graphic.h"
#include "engine/ui/draw/Pages.h"
#include "engine/ui/draw/Sprites.h"

namespace engine {

namespace {

// 24 bytes without gaps; the offsets 0, 8 and 20 in Upload must follow any change here.
struct Vertex {
  glm::vec2 place;
  glm::vec3 uv;
  glm::u8vec4 color;
};

// Quads that need the same state, or something drawn by others.
struct Command {
  // Counted in quads, not in corners or indices.
  int first = 0, count = 0;
  enum Kind { Pages, Plain, Picture, Custom } kind = Pages;
  std::shared_ptr<Texture> texture;
  bool opaque = false;
  bool premultiplied = true;
  bool clipped = false;
  Rect clip;
  std::function<void(const glm::mat4&, float)> custom;
  glm::mat4 matrix{1};
  float alpha = 1;
};

// How a quad gets its colour.
struct Paint {
  Command::Kind kind = Command::Pages;
  glm::u8vec4 top, bottom;
  std::shared_ptr<Texture> texture;
  bool premultiplied = true;
};

struct Batch {
  std::vector<Vertex> vertices;
  std::vector<Command> commands;
  std::unique_ptr<VertexBuffer> buffer;
  std::unique_ptr<Shader> pages, plain, picture;
  // How many quads the index buffer reaches; it grows and never shrinks while the buffer lives.
  size_t indexed = 0;
  Painter::Stats stats;
};
Batch& batch = *new Batch;  // never destroyed: the GL context goes first

// Units to clip space with y going up: 0 becomes -1 and the full screen size becomes 1.
constexpr const char* kVertex = R"(
uniform vec2 screen;
layout(location = 0) in vec2 place;
layout(location = 1) in vec3 uvIn;
layout(location = 2) in vec4 colorIn;
out vec3 uv;
out vec4 color;
void main() {
  uv = uvIn;
  color = colorIn;
  gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
})";
constexpr const char* kPagesFragment = R"(
uniform mediump sampler2DArray image;
in vec3 uv;
in vec4 color;
out vec4 result;
void main() { result = texture(image, uv) * color; })";
constexpr const char* kPlainFragment = R"(
in vec4 color;
out vec4 result;
void main() { result = color; })";
// With premultiplied at 1 the texel stays as it is, with 0 its colour is multiplied by its alpha
// first.
constexpr const char* kPictureFragment = R"(
uniform sampler2D image;
uniform float premultiplied;
in vec3 uv;
in vec4 color;
out vec4 result;
void main() {
  vec4 texel = texture(image, uv.xy);
  texel.rgb *= mix(texel.a, 1.0, premultiplied);
  result = texel * color;
})";

// Premultiplies and rounds: red 0.5 with alpha 0.8 under an inherited 0.5 gives a = 102, so red 51
// and alpha 102. Values outside 0 to 1 are clamped first.
glm::u8vec4 Packed(const Color& color, float alpha) {
  float a = glm::clamp(color.a * alpha, 0.0f, 1.0f) * 255;
  auto part = [a](float c) { return uint8_t(glm::clamp(c, 0.0f, 1.0f) * a + 0.5f); };
  return {part(color.r), part(color.g), part(color.b), uint8_t(a + 0.5f)};
}

// Adds to the last command when it needs the same state.
Command& CommandFor(const Paint& paint, bool clipped, const Rect& clip) {
  // Only quads without a texture can be known to cover what is below; they are drawn with blending
  // off.
  bool opaque = paint.kind == Command::Plain && paint.top.a == 255 && paint.bottom.a == 255;
  if (!batch.commands.empty()) {
    // Looking further back than the last command would change the drawing order. A custom command
    // never matches, as no paint has its kind.
    Command& last = batch.commands.back();
    if (last.kind == paint.kind && last.texture == paint.texture && last.opaque == opaque &&
        last.premultiplied == paint.premultiplied && last.clipped == clipped &&
        (!clipped || last.clip == clip))
      return last;
  }
  Command command;
  // Custom commands add no corners, so the quads of one command are always in a row.
  command.first = int(batch.vertices.size() / 4);
  command.kind = paint.kind;
  command.texture = paint.texture;
  command.opaque = opaque;
  command.premultiplied = paint.premultiplied;
  command.clipped = clipped;
  command.clip = clip;
  batch.commands.push_back(std::move(command));
  return batch.commands.back();
}

// Corners go lower left, upper left, upper right, lower right; the second and third therefore get
// the top colour, and 0 and 2 are opposite ends.
void Add(const glm::mat4& matrix, const Rect& clip, const glm::vec2 corners[4],
         const glm::vec2 uvs[4], float page, const Paint& paint) {
  if (paint.top.a == 0 && paint.bottom.a == 0) return;
  Vertex made[4];
  Rect box{glm::vec2(1e9f), glm::vec2(-1e9f)};
  for (int i = 0; i < 4; ++i) {
    glm::vec2 at(matrix * glm::vec4(corners[i], 0, 1));
    made[i] = {at, glm::vec3(uvs[i], page), i == 1 || i == 2 ? paint.top : paint.bottom};
    box.min = glm::min(box.min, at);
    box.max = glm::max(box.max, at);
  }
  // Tested with the box around the moved corners, so a turned quad may pass although only its box
  // touches the clip.
  if (!box.Overlaps(clip)) return;
  bool inside = box.min.x >= clip.min.x && box.min.y >= clip.min.y && box.max.x <= clip.max.x &&
                box.max.y <= clip.max.y;
  // Sides along the axes, also when mirrored. A turned quad can't be cut by clamping its corners
  // and needs the scissor instead.
  bool upright = made[0].place.x == made[1].place.x && made[1].place.y == made[2].place.y &&
                 made[2].place.x == made[3].place.x && made[3].place.y == made[0].place.y;
  if (!inside && upright) {  // cut here: the state of the next quads stays the same
    glm::vec2 a = made[0].place, b = made[2].place, uvA = uvs[0], uvB = uvs[2];
    for (auto& vertex : made) {
      // The share of the way from the lower left to the upper right corner. A quad from 0 to 100
      // cut at 25 gets 0.25 there, so its uv starts a quarter further in and the picture isn't
      // squeezed.
      glm::vec2 at = glm::clamp(vertex.place, clip.min, clip.max), part = (at - a) / (b - a);
      vertex.uv = glm::vec3(uvA + part * (uvB - uvA), page);
      vertex.place = at;
      // The colour has to be cut as well, or the run would be pressed into what remains. The 0.5
      // rounds, as the conversion to bytes drops fractions.
      if (paint.top != paint.bottom)
        vertex.color = glm::mix(glm::vec4(paint.bottom), glm::vec4(paint.top), part.y) + 0.5f;
    }
    inside = true;
  }
  // What still reaches out gets a scissor, and with it a command that only quads of the same clip
  // can join.
  CommandFor(paint, !inside, clip).count++;
  batch.vertices.insert(batch.vertices.end(), made, made + 4);
}

// Smaller ones are not worth another call.
constexpr float kWorthPlain = 30000;

// Draws the inside of a plain sprite from its two colours alone: no texture is read, and full
// alpha at both ends allows drawing without blending.
void AddPlain(const glm::mat4& matrix, const Rect& clip, const Rect& rect, const Pages::Icon& icon,
              const Color& color, float alpha) {
  const glm::vec2 corners[4] = {
      rect.min, {rect.min.x, rect.max.y}, rect.max, {rect.max.x, rect.min.y}};
  const glm::vec2 none[4] = {};
  Paint paint;
  paint.kind = Command::Plain;
  paint.top = Packed(icon.top * color, alpha);
  paint.bottom = Packed(icon.bottom * color, alpha);
  Add(matrix, clip, corners, none, 0, paint);
}

}  // namespace

void Painter::Quad(const Rect& rect, int page, const glm::vec4& uv, const Color& color) {
  const glm::vec2 corners[4] = {
      rect.min, {rect.min.x, rect.max.y}, rect.max, {rect.max.x, rect.min.y}};
  // Pages count v from the top while units go up, so the lower corners take the bottom, uv.w.
  const glm::vec2 uvs[4] = {{uv.x, uv.w}, {uv.x, uv.y}, {uv.z, uv.y}, {uv.z, uv.w}};
  Quad(corners, page, uvs, color);
}

void Painter::Quad(const glm::vec2 corners[4], int page, const glm::vec2 uvs[4],
                   const Color& color) {
  Paint paint;
  paint.top = paint.bottom = Packed(color, alpha_);
  Add(matrix_, clip_, corners, uvs, float(page), paint);
}

void Painter::Sliced(const Rect& rect, const Sprite& sprite, const Color& color) {
  const Pages::Icon icon = Pages::Find(sprite);
  glm::vec4 border = sprite.border;
  auto isLarge = [&](const Rect& r) { return r.Width() * r.Height() > kWorthPlain; };
  if (border == glm::vec4(0)) {
    if (icon.plain && isLarge(rect)) return AddPlain(matrix_, clip_, rect, icon, color, alpha_);
    return Quad(rect, icon.page, icon.uv, color);
  }
  // A rectangle that is smaller than both borders together shrinks them.
  glm::vec2 sides(border.x + border.z, border.y + border.w);
  // Never above 1, so borders don't grow. With borders of 10 and 10, a rectangle 10 wide gives
  // 0.5, and all four are halved so that the corners keep their proportions.
  glm::vec2 fit = glm::min(rect.Size() / glm::max(sides, 0.001f), 1.0f);
  float both = std::min(fit.x, fit.y);
  glm::vec4 drawn = border * both;
  glm::vec2 size = glm::max(sprite.size, 0.001f);
  glm::vec4 uv = icon.uv;
  glm::vec2 span(uv.z - uv.x, uv.w - uv.y);
  // Four lines each way cut the rectangle into nine parts; x goes from left to right, y from top
  // to bottom to match v.
  const float x[4] = {rect.min.x, rect.min.x + drawn.x, rect.max.x - drawn.z, rect.max.x};
  const float y[4] = {rect.max.y, rect.max.y - drawn.y, rect.min.y + drawn.w, rect.min.y};
  // Uses the full border even when the drawn one shrank, so corners get smaller but not cropped. A
  // border of 8 in a sprite 32 wide lies at a quarter of the span.
  const float u[4] = {uv.x, uv.x + border.x / size.x * span.x, uv.z - border.z / size.x * span.x,
                      uv.z};
  const float v[4] = {uv.y, uv.y + border.y / size.y * span.y, uv.w - border.w / size.y * span.y,
                      uv.w};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      Rect part{{x[column], y[row + 1]}, {x[column + 1], y[row]}};
      // Borders of zero width, or shrunken ones that meet, leave nothing in between.
      if (part.Empty()) continue;
      if (row == 1 && column == 1 && icon.plain && isLarge(part))
        AddPlain(matrix_, clip_, part, icon, color, alpha_);
      else
        Quad(part, icon.page, {u[column], v[row], u[column + 1], v[row + 1]}, color);
    }
}

void Painter::Plain(const Rect& rect, const Color& color) {
  // Looked up once for the run, which works because sprites keep their address. If it isn't there
  // at the first call, nothing is drawn by this later either.
  static const Sprite* white = Sprites::Find("white");
  if (white) Sliced(rect, *white, color);
}

void Painter::Picture(const Rect& rect, const std::shared_ptr<Texture>& texture,
                      const glm::vec4& uv, const Color& color, bool premultiplied) {
  const glm::vec2 corners[4] = {
      rect.min, {rect.min.x, rect.max.y}, rect.max, {rect.max.x, rect.min.y}};
  const glm::vec2 uvs[4] = {{uv.x, uv.w}, {uv.x, uv.y}, {uv.z, uv.y}, {uv.z, uv.w}};
  // The texture is shared with the command, so it lives until the frame is drawn even if the
  // graphic lets go of it.
  Paint paint{Command::Picture, {}, {}, texture, premultiplied};
  paint.top = paint.bottom = Packed(color, alpha_);
  Add(matrix_, clip_, corners, uvs, 0, paint);
}

// The call runs only after all canvases were walked, so matrix, clip and alpha are copied now.
// What it captures must live until then.
void Painter::Custom(const std::function<void(const glm::mat4&, float)>& draw) {
  Command command;
  command.kind = Command::Custom;
  command.clipped = true;
  command.clip = clip_;
  command.custom = draw;
  command.matrix = matrix_;
  command.alpha = alpha_;
  batch.commands.push_back(std::move(command));
}

// Walks one canvas in drawing order.
struct PainterRun {
  Painter painter;

  // Clip and alpha come by value: what one child changes doesn't reach its siblings.
  void Walk(const RectTransform* rect, Rect clip, float alpha) {
    auto& parts = rect->GetParts();
    // A group that ignores its parents starts again from 1: under 0.5 and with its own 0.8 it gets
    // 0.8, otherwise 0.4.
    if (parts.group) alpha = (parts.group->ignoreParentGroups ? 1 : alpha) * parts.group->alpha;
    if (alpha <= 0.002f) return;
    if (parts.graphic && parts.graphic->Running()) {
      painter.matrix_ = rect->object->WorldMatrix();
      painter.clip_ = clip;
      // The renderer's alpha fades this graphic alone, while contentAlpha below fades only the
      // children.
      painter.alpha_ = alpha * parts.graphic->rendererAlpha;
      if (painter.alpha_ > 0) parts.graphic->Paint(painter);
    }
    if (parts.mask && parts.mask->Running()) {
      // Comes after painting, so a mask cuts its children and not its own graphic.
      clip = clip.Common(parts.mask->Window());
      if (clip.Empty()) return;
    }
    alpha *= rect->contentAlpha;
    for (auto* child : rect->object->Children()) {
      if (!child->ActiveSelf()) continue;
      auto* below = RectTransform::Of(child);
      // Canvases further down are left out here, as they have their own turn in the sorted list;
      // walking into them would draw them twice.
      if (below && !below->GetParts().canvas) Walk(below, clip, alpha);
    }
  }
};

// Hands the frame's corners to the graphics card.
static void Upload() {
  // Made at the first frame with something to draw, when there is a context for it.
  if (!batch.buffer) {
    using Kind = VertexBuffer::Kind;
    batch.buffer = std::make_unique<VertexBuffer>(
        int(sizeof(Vertex)),
        std::vector<VertexBuffer::Attribute>{
            {0, 2, Kind::Float, 0}, {1, 3, Kind::Float, 8}, {2, 4, Kind::UByte, 20, true}});
    batch.pages = std::make_unique<Shader>("ui pages", kVertex, kPagesFragment);
    batch.plain = std::make_unique<Shader>("ui plain", kVertex, kPlainFragment);
    batch.picture = std::make_unique<Shader>("ui picture", kVertex, kPictureFragment);
    Gpu::OnStop([] {
      // Also sets the indexed count back to 0, so that a new buffer gets its indices. The Batch
      // itself stays and can be filled again.
      batch = Batch();
      Pages::Clear();
    });
  }
  size_t quads = batch.vertices.size() / 4;
  if (quads > batch.indexed) {
    // Half as many again, and at least 1024, so that a slowly growing screen doesn't rebuild them
    // each frame: 2000 quads make room for 3000.
    batch.indexed = std::max<size_t>(quads + quads / 2, 1024);
    std::vector<uint32_t> indices;
    // Two triangles that share the diagonal from corner 0 to corner 2.
    for (uint32_t q = 0; q < batch.indexed; ++q)
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(q * 4 + corner);
    batch.buffer->SetIndices(indices);
  }
  batch.buffer->SetVertices(batch.vertices.data(), batch.vertices.size(), true);
}

const Painter::Stats& Painter::LastFrame() { return batch.stats; }

void Painter::DrawCanvases() {
  if (Gpu::Headless()) return;
  // Before the walk, which takes the clip of root canvases from the screen's size.
  Screen::SetPixels(Gpu::Size());
  batch.vertices.clear();
  batch.commands.clear();
  PainterRun run;
  for (auto* canvas : Canvas::Sorted()) {
    auto* rect = canvas->Rect();
    if (!rect) continue;
    bool root = canvas->IsRoot();
    // A canvas inside another isn't reached from its parents, so the clip and alpha it would have
    // inherited are gathered from them here.
    run.Walk(rect, root ? Rect{{0, 0}, Screen::Size()} : Mask::ClipOf(canvas->object->Parent()),
             root ? 1 : CanvasGroup::AlphaOf(canvas->object->Parent()));
  }
  // Counted before the commands are cleared at the end; a frame without any still sets zeros.
  batch.stats = {int(batch.vertices.size() / 4), int(batch.commands.size())};
  if (batch.commands.empty()) return;

  Upload();
  glm::ivec4 view = Screen::Viewport();
  // Run again after each custom command, which may leave any of this changed.
  auto begin = [&] {
    glViewport(view.x, view.y, view.z, view.w);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_FALSE);
    glEnable(GL_BLEND);
    // Right for premultiplied colours: the source is added as it is and only what lies below is
    // weakened.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  };
  begin();
  for (auto& command : batch.commands) {
    if (command.clipped) {
      float scale = Screen::Scale();
      // Rounded outwards so that pixels touched in part are kept: at scale 1.5 a clip from 3 to 7
      // becomes 4 to 11. The scissor counts from the window's corner, hence the view's offset.
      glm::ivec2 min = glm::floor(command.clip.min * scale),
                 max = glm::ceil(command.clip.max * scale);
      glEnable(GL_SCISSOR_TEST);
      glScissor(view.x + min.x, view.y + min.y, std::max(max.x - min.x, 0),
                std::max(max.y - min.y, 0));
    }
    if (command.kind == Command::Custom) {
      glm::vec2 size = Screen::Size();
      // Does what the vertex shader does for quads, as a matrix given by columns.
      glm::mat4 toClip(glm::vec4(2 / size.x, 0, 0, 0), glm::vec4(0, 2 / size.y, 0, 0),
                       glm::vec4(0, 0, 1, 0), glm::vec4(-1, -1, 0, 1));
      command.custom(toClip * command.matrix, command.alpha);
      begin();
    } else {
      Shader& shader = command.kind == Command::Pages   ? *batch.pages
                       : command.kind == Command::Plain ? *batch.plain
                                                        : *batch.picture;
      shader.Use();
      shader.Set("screen", Screen::Size());
      if (command.kind != Command::Plain) shader.Set("image", 0);
      if (command.kind == Command::Picture) {
        shader.Set("premultiplied", command.premultiplied ? 1.0f : 0.0f);
        command.texture->Bind(0);
      } else if (command.kind == Command::Pages) {
        Pages::Bind();
      }
      (command.opaque ? glDisable : glEnable)(GL_BLEND);
      // Six indices for each quad.
      batch.buffer->Draw(command.first * 6, command.count * 6);
    }
    if (command.clipped) glDisable(GL_SCISSOR_TEST);
  }
  // The depth mask has to be on again, or a later clearing of the depth buffer would do nothing.
  // Depth test and culling stay off.
  glDisable(GL_BLEND);
  glDepthMask(GL_TRUE);
  batch.commands.clear();  // lets go of textures
}

}  // namespace engine
