#pragma once

#include <cstdint>
#include <functional>
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Picture.h"
#include "engine/scene/Event.h"

struct SDL_Window;

namespace engine {

// The window and its GL ES 3 context. Without a display it draws offscreen. In headless mode there
// is no GL at all: everything below keeps its sizes and does nothing else, so that callers needn't
// ask; only direct GL calls must be guarded by Headless().
class Gpu {
 public:
  struct Options {
    std::string title;
    int width = 720, height = 1280;
    bool headless = false;
    bool hidden = false;  // draw offscreen even where there is a display
    bool vsync = true;
  };
  static bool Start(const Options& options);
  static void Stop();
  static inline Event<> onStop;  // the last moment to give back what lives on the GPU

  // Called before the GL context goes, once.
  static void OnStop(std::function<void()> release);

  static bool Headless();  // true before Start as well
  static bool Software();  // drawn by the processor: spare its vertices
  // Offscreen: whether edges are smoothed by several samples a pixel, which doubles the work.
  static void SetSmooth(bool smooth);
  static bool Smooth();
  static SDL_Window* Window();  // null when headless
  static void SetIcon(const Picture& picture);
  static glm::ivec2 Size();              // in pixels
  static void SetSize(glm::ivec2 size);  // headless or offscreen: as if the window was resized

  static void Present();        // shows what was drawn
  static double PresentedAt();  // when that was last done, in seconds of a clock of its own
  static double Now();          // by the same clock
  // What was drawn to the screen up to now.
  static Picture ReadPixels();
};

enum class TextureFilter : uint8_t { Smooth, Mipmaps, Nearest };

class Texture {
 public:
  Texture(int width, int height, TextureFilter filter = TextureFilter::Smooth);  // empty
  explicit Texture(const Picture& picture, TextureFilter filter = TextureFilter::Smooth);
  ~Texture();
  Texture(const Texture&) = delete;

  // Null when the bytes are no picture.
  static std::shared_ptr<Texture> FromMemory(std::string_view bytes,
                                             TextureFilter filter = TextureFilter::Smooth);
  // From the resources, kept for as long as somebody uses it; null (and a warning) when missing.
  static std::shared_ptr<Texture> Load(const std::string& path,
                                       TextureFilter filter = TextureFilter::Smooth);
  // Reads one with mipmaps beside the game, for a Load that follows.
  static void Expect(const std::string& path);

  void Update(int x, int y, const Picture& part);
  void SetRepeat(bool repeat);
  void Bind(int unit = 0) const;
  int Width() const { return width_; }
  int Height() const { return height_; }
  uint32_t Id() const { return id_; }

 private:
  int width_, height_;
  TextureFilter filter_;
  uint32_t id_ = 0;
};

// A GL program in GLSL ES 3.00; the version and precision lines are put in front of both texts.
class Shader {
 public:
  Shader(std::string_view name, std::string_view vertex, std::string_view fragment);
  ~Shader();
  Shader(const Shader&) = delete;

  void Use() const;
  // The shader must be in use. Names that it doesn't have are passed over.
  void Set(std::string_view uniform, int value);
  void Set(std::string_view uniform, float value);
  void Set(std::string_view uniform, const glm::vec2& value);
  void Set(std::string_view uniform, const glm::vec3& value);
  void Set(std::string_view uniform, const glm::vec4& value);
  void Set(std::string_view uniform, const glm::mat4& value);
  void Set(std::string_view uniform, std::span<const glm::vec4> values);

 private:
  int Find(std::string_view uniform);
  uint32_t id_ = 0;
  std::map<std::string, int, std::less<>> uniforms_;
};

// Vertices and, if need be, indices on the GPU.
class VertexBuffer {
 public:
  enum class Kind : uint8_t { Float, Byte, UByte, Short, UShort };
  struct Attribute {
    int location;
    int count;
    Kind kind;
    int offset;
    bool normalized = false;
  };
  VertexBuffer(int stride, std::vector<Attribute> layout);
  ~VertexBuffer();
  VertexBuffer(const VertexBuffer&) = delete;

  // `often`: rewritten every frame or so.
  void SetVertices(const void* data, size_t count, bool often = false);
  void SetIndices(std::span<const uint32_t> indices);
  // Triangles. With indices `first` and `count` count them, without they count vertices.
  void Draw(int first, int count) const;
  void Draw() const { Draw(0, int(indexCount_ ? indexCount_ : vertexCount_)); }

 private:
  int stride_;
  uint32_t array_ = 0, vertices_ = 0, indices_ = 0;
  size_t vertexCount_ = 0, indexCount_ = 0;
};

// Something else than the screen to draw to, with a depth buffer. Its texture has the top row
// first, as pictures have.
class RenderTarget {
 public:
  RenderTarget(int width, int height, int samples = 4);
  ~RenderTarget();
  RenderTarget(const RenderTarget&) = delete;

  void Bind() const;    // draw here, viewport included
  void Finish() const;  // after drawing, before its texture is used
  static void BindScreen();

  const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
  int Width() const { return texture_->Width(); }
  int Height() const { return texture_->Height(); }
  Picture ReadPixels() const;

 private:
  std::shared_ptr<Texture> texture_;
  uint32_t frame_ = 0, colour_ = 0, depth_ = 0;
  uint32_t resolved_ = 0, resolvedColour_ = 0, turned_ = 0;
};

}  // namespace engine
