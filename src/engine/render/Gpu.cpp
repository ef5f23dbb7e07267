/*
 * Opens an SDL window with a GL ES 3 context and builds textures, shaders, vertex buffers and
 * render targets on it. Start fills the one shared State and Stop empties it, releasing GL objects
 * while the context still lives. Without a context the objects skip their GL calls. Offscreen, a
 * render target stands in for the window, and BindScreen picks between the two. Present ends a
 * frame and then uploads one more part of the texture that Expect has begun to read, which Load
 * later takes over.
 */
#include "engine/render/Gpu.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <future>
#include <unordered_map>

#include "engine/app/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace engine {

namespace {

// A large texture on its way: read beside the game, then handed to the GPU a part a frame.
struct ExpectedTexture {
  std::string path;
  std::future<std::vector<Picture>> reading;  // with its mipmaps, the full size first
  std::vector<Picture> sizes;
  std::shared_ptr<Texture> texture;
  size_t level = 0;
  int row = 0;

  // Answers whether all is there.
  bool Take(bool wait) {
    // Rows for one call without wait. A picture 2048 high takes 12 such parts and a rest of 128
    // rows, after which the same call goes on with the next level.
    constexpr int kRows = 160;
    // Valid until get() has taken the pictures, so later calls go straight to the upload.
    if (reading.valid()) {
      if (!wait && reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        return false;
      sizes = reading.get();
      // Empty when the file could not be read or decoded: texture stays null, and Take still
      // answers true.
      if (!sizes.empty())
        texture =
            std::make_shared<Texture>(sizes[0].width, sizes[0].height, TextureFilter::Mipmaps);
    }
    while (level < sizes.size()) {
      const Picture& size = sizes[level];
      const int rows = std::min(kRows, size.height - row);
      texture->Bind();
      glTexSubImage2D(GL_TEXTURE_2D, GLint(level), 0, row, size.width, rows, GL_RGBA,
                      GL_UNSIGNED_BYTE, &size.pixels[size_t(row) * size_t(size.width) * 4]);
      row += rows;
      if (row == size.height) ++level, row = 0;
      // A full part ends the turn. A shorter one was the end of a level, so the small levels go
      // together in one call.
      if (!wait && rows == kRows) return false;
    }
    sizes.clear();
    level = 0;
    return true;
  }
};

struct State {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  glm::ivec2 size{720, 1280};
  bool software = false;
  bool offscreen = false;
  bool smooth = true;
  double presentedAt = 0;
  std::vector<std::function<void()>> releases;
  // Offscreen the picture is drawn to a target of our own, which may have any size.
  std::unique_ptr<RenderTarget> screen;
  // Outlives its users for a while: the next stage mostly stands on the same ground.
  std::shared_ptr<Texture> lastGround;
  std::unique_ptr<ExpectedTexture> expected;
};
State gpu;

// Weak, so the map keeps no texture alive. The path alone is the key, so while a texture lives,
// the filter it was first loaded with holds for later Loads too.
std::unordered_map<std::string, std::weak_ptr<Texture>>& LoadedTextures() {
  static std::unordered_map<std::string, std::weak_ptr<Texture>> loaded;
  return loaded;
}

// A phone's shape, as large as the desktop lets it be with a title bar and a panel.
SDL_Rect FitToDesktop(glm::ivec2 size) {
  // 720 x 1280 on a free area of 1920 x 1040: the smaller of 2.4 and 0.73 counts, which gives
  // about 526 x 936. Without an answer from SDL the size stays as asked.
  constexpr float kShare = 0.9f;
  SDL_Rect room{0, 0, size.x, size.y};
  if (SDL_GetDisplayUsableBounds(0, &room) == 0)
    size = glm::vec2(size) *
           std::min(kShare * float(room.w) / float(size.x), kShare * float(room.h) / float(size.y));
  return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y};
}

constexpr const char* kWindowPlace = "window";

// Where it was at the last end, unless that screen is gone or has become smaller.
SDL_Rect WindowPlace(glm::ivec2 size) {
  SDL_Rect place, screen, seen;
  // Anything but four numbers falls through to FitToDesktop. The place must lie wholly within one
  // display: a part beyond it makes the intersection smaller than the place.
  if (std::sscanf(Settings::GetString(kWindowPlace).c_str(), "%d %d %d %d", &place.x, &place.y,
                  &place.w, &place.h) == 4)
    for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
      if (SDL_GetDisplayUsableBounds(i, &screen) == 0 &&
          SDL_IntersectRect(&place, &screen, &seen) && SDL_RectEquals(&place, &seen))
        return place;
  return FitToDesktop(size);
}

void KeepWindowPlace() {
  // The size of such a window isn't the one to come back to, so the place stored before is left as
  // it is.
  if (SDL_GetWindowFlags(gpu.window) &
      (SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MINIMIZED))
    return;
  SDL_Rect place;
  SDL_GetWindowPosition(gpu.window, &place.x, &place.y);
  SDL_GetWindowSize(gpu.window, &place.w, &place.h);
  int top = 0, left = 0;  // of its frame, which counts when it is placed again
  SDL_GetWindowBordersSize(gpu.window, &top, &left, nullptr, nullptr);
  place.x -= left, place.y -= top;
  Settings::SetString(kWindowPlace, std::to_string(place.x) + " " + std::to_string(place.y) + " " +
                                        std::to_string(place.w) + " " + std::to_string(place.h));
}

bool OpenWindow(const Gpu::Options& options, int samples) {
  // SDL picks the window's pixel format by these, so they have to be set before it is created.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  // Offscreen nothing is drawn to the window itself.
  const SDL_Rect place =
      gpu.offscreen ? SDL_Rect{0, 0, 16, 16} : WindowPlace({options.width, options.height});
  gpu.window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.w, place.h, flags);
  if (!gpu.window) return false;
  SDL_SetWindowMinimumSize(gpu.window, 270, 480);
  gpu.context = SDL_GL_CreateContext(gpu.window);
  if (gpu.context) return true;
  SDL_DestroyWindow(gpu.window);
  gpu.window = nullptr;
  return false;
}

// Rows come in the order of the frame buffer: the lowest first.
Picture ReadFrame(int width, int height) {
  // Reads from whichever frame buffer is bound; the callers bind theirs first.
  Picture picture(width, height);
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  return picture;
}

}  // namespace

bool Gpu::Start(const Options& options) {
  Stop();
  gpu.size = {options.width, options.height};
  if (options.headless) return true;

  bool display = SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY");
  // A driver named in the environment decides alone; otherwise a hidden window or a missing
  // display leads offscreen.
  if (const char* driver = SDL_getenv("SDL_VIDEODRIVER"))
    gpu.offscreen = std::string_view(driver) == "offscreen";
  else
    gpu.offscreen = options.hidden || !display;
  if (gpu.offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    LogError("no video: %s", SDL_GetError());
    return false;
  }
  // SDL goes on unseen when nothing answers at DISPLAY.
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (!gpu.offscreen && !SDL_getenv("SDL_VIDEODRIVER") &&
      (driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
    LogError("the display can't be opened: DISPLAY or WAYLAND_DISPLAY names none that answers");
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  // First with 4 samples, then with none, for drivers that offer no such window. Offscreen the
  // window isn't drawn to and asks for none at once.
  if (!(OpenWindow(options, gpu.offscreen ? 0 : 4) || OpenWindow(options, 0))) {
    LogError("no window with GL ES 3: %s", SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_StopTextInput();  // an input method is for input fields only
  SDL_GL_SetSwapInterval(options.vsync && !gpu.offscreen ? 1 : 0);
  std::string renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  gpu.software = renderer.find("llvmpipe") != std::string::npos ||
                 renderer.find("softpipe") != std::string::npos ||
                 renderer.find("SwiftShader") != std::string::npos;
  LogInfo("drawing %s with %s", gpu.offscreen ? "offscreen" : "to a window", renderer.c_str());
  // Needs the context. Its constructor ends with BindScreen while gpu.screen is still null, so the
  // target is bound by the call that follows.
  if (gpu.offscreen) gpu.screen = std::make_unique<RenderTarget>(options.width, options.height);
  RenderTarget::BindScreen();
  return true;
}

// Runs once, at the next Stop, with the context still there unless headless.
void Gpu::OnStop(std::function<void()> release) { gpu.releases.push_back(std::move(release)); }

void Gpu::Stop() {
  if (gpu.window && !gpu.offscreen) KeepWindowPlace();
  if (gpu.context) onStop();
  // Taken out of the list first, so a release that calls OnStop doesn't change what is being
  // walked.
  for (auto& release : std::exchange(gpu.releases, {})) release();
  gpu.screen.reset();
  gpu.lastGround.reset();
  gpu.expected.reset();
  LoadedTextures().clear();
  // The target and textures above delete GL names, so the context goes after them and before its
  // window.
  if (gpu.context) SDL_GL_DeleteContext(gpu.context);
  if (gpu.window) {
    SDL_DestroyWindow(gpu.window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  gpu = {};
}

// Goes by the context, so it is true before Start and after Stop as well. Destructors that run
// after Stop skip their GL calls by it.
bool Gpu::Headless() { return !gpu.context; }
bool Gpu::Software() { return gpu.software; }
bool Gpu::Smooth() { return gpu.smooth; }

void Gpu::SetSmooth(bool smooth) {
  // The samples of a window are fixed when it opens, so the choice works just for the offscreen
  // target, which is made anew.
  if (!gpu.screen || smooth == gpu.smooth) return;
  gpu.smooth = smooth;
  gpu.screen = std::make_unique<RenderTarget>(gpu.size.x, gpu.size.y, smooth ? 4 : 0);
}

SDL_Window* Gpu::Window() { return gpu.window; }

void Gpu::SetIcon(const Picture& picture) {
  if (!gpu.window || gpu.offscreen) return;
  // The surface borrows the picture's pixels, and SDL copies them for the icon, so freeing it
  // leaves the picture whole.
  auto* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.pixels.data()),
                                                     picture.width, picture.height, 32,
                                                     picture.width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(gpu.window, surface);
  SDL_FreeSurface(surface);
}

glm::ivec2 Gpu::Size() {
  if (gpu.window && !gpu.offscreen) SDL_GL_GetDrawableSize(gpu.window, &gpu.size.x, &gpu.size.y);
  return gpu.size;
}

void Gpu::SetSize(glm::ivec2 size) {
  if (gpu.window && !gpu.offscreen) {
    SDL_SetWindowSize(gpu.window, size.x, size.y);
    return;
  }
  if (size == gpu.size) return;
  gpu.size = size;
  if (gpu.screen) gpu.screen = std::make_unique<RenderTarget>(size.x, size.y, gpu.smooth ? 4 : 0);
}

void Gpu::Present() {
  if (Headless()) return;
  if (gpu.offscreen)
    glFinish();  // so that the time of a frame is seen where it is spent
  else
    SDL_GL_SwapWindow(gpu.window);
  gpu.presentedAt = Now();
  // After the time is taken, so the upload doesn't count in PresentedAt.
  if (gpu.expected) gpu.expected->Take(false);
}

double Gpu::PresentedAt() { return gpu.presentedAt; }
double Gpu::Now() {
  return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
}

Picture Gpu::ReadPixels() {
  if (Headless()) return Picture(gpu.size.x, gpu.size.y);
  if (gpu.screen) return gpu.screen->ReadPixels();
  glm::ivec2 size = Size();
  // The back buffer, so this has to come before Present swaps it away.
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  Picture raw = ReadFrame(size.x, size.y), picture(size.x, size.y);
  size_t row = size_t(size.x) * 4;
  // GL gives the lowest row first, while the picture begins at the top: with 3 rows, row 0 comes
  // from row 2.
  for (int y = 0; y < size.y; ++y)
    std::memcpy(&picture.pixels[y * row], &raw.pixels[(size.y - 1 - y) * row], row);
  return picture;
}

// Textures

Texture::Texture(int width, int height, TextureFilter filter)
    : width_(width), height_(height), filter_(filter) {
  if (Gpu::Headless()) return;
  int levels = 1;
  // As many as it takes to come down to 1: for 720 x 1280, 1280 >> 10 is 1 and 1280 >> 11 is 0, so
  // 11 levels.
  if (filter == TextureFilter::Mipmaps)
    while (std::max(width, height) >> levels) ++levels;
  glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, width, height);
  bool nearest = filter == TextureFilter::Nearest;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  nearest      ? GL_NEAREST
                  : levels > 1 ? GL_LINEAR_MIPMAP_LINEAR
                               : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, nearest ? GL_NEAREST : GL_LINEAR);
  SetRepeat(false);
}

Texture::Texture(const Picture& picture, TextureFilter filter)
    : Texture(picture.width, picture.height, filter) {
  Update(0, 0, picture);
}

Texture::~Texture() {
  // With the context gone its textures are gone too.
  if (id_ && !Gpu::Headless()) glDeleteTextures(1, &id_);
}

std::shared_ptr<Texture> Texture::FromMemory(std::string_view bytes, TextureFilter filter) {
  if (Gpu::Headless()) {
    auto size = Picture::SizeOf(bytes);
    return size ? std::make_shared<Texture>(size->x, size->y, filter) : nullptr;
  }
  auto picture = Picture::Decode(bytes);
  return picture ? std::make_shared<Texture>(*picture, filter) : nullptr;
}

std::shared_ptr<Texture> Texture::Load(const std::string& path, TextureFilter filter) {
  auto& entry = LoadedTextures()[path];
  if (auto loaded = entry.lock()) return loaded;
  std::shared_ptr<Texture> texture;
  if (gpu.expected && gpu.expected->path == path) {
    // Waits for the reading and uploads all that is left in one go.
    gpu.expected->Take(true);
    texture = std::exchange(gpu.expected, nullptr)->texture;
  } else if (const auto bytes = Files::ReadResource(path)) {
    texture = FromMemory(*bytes, filter);
  }
  if (!texture) LogWarning("no picture %s", path.c_str());
  // After a failure the entry stays empty, so the next Load tries again.
  entry = texture;
  if (filter == TextureFilter::Mipmaps) gpu.lastGround = texture;
  return texture;
}

void Texture::Expect(const std::string& path) {
  if (Gpu::Headless() || !Files::HasResource(path)) return;
  if (auto loaded = LoadedTextures()[path].lock()) {
    gpu.lastGround = loaded;  // who uses it now may go before the Load
    return;
  }
  // Dropping a former one waits for its thread, as the future of std::async blocks in its
  // destructor.
  gpu.expected = std::make_unique<ExpectedTexture>();
  gpu.expected->path = path;
  // Reads, decodes and shrinks without a GL call, since the context belongs to the thread that
  // draws. The path is copied, so the task doesn't depend on the caller's string.
  gpu.expected->reading = std::async(std::launch::async, [path] {
    std::vector<Picture> sizes;
    const auto bytes = Files::ReadResource(path);
    if (auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt)
      sizes.push_back(std::move(*picture));
    // Each size is made from the one before, until the longer side is 1.
    while (!sizes.empty() && std::max(sizes.back().width, sizes.back().height) > 1)
      sizes.push_back(sizes.back().Half());
    return sizes;
  });
}

void Texture::Update(int x, int y, const Picture& part) {
  if (!id_ || part.pixels.empty()) return;
  glBindTexture(GL_TEXTURE_2D, id_);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  part.pixels.data());
  // The smaller levels still show the old picture until they are made again from level 0.
  if (filter_ == TextureFilter::Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
}

void Texture::SetRepeat(bool repeat) {
  if (!id_) return;
  glBindTexture(GL_TEXTURE_2D, id_);
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, side, repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

void Texture::Bind(int unit) const {
  if (!id_) return;
  // The unit stays active, so a later Update or SetRepeat binds its texture there in place of this
  // one.
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, id_);
}

// Shaders

static uint32_t Compile(std::string_view name, GLenum stage, std::string_view text) {
  // The #line makes the compiler's messages count lines from the start of the shader's own text.
  constexpr std::string_view kHead = "#version 300 es\nprecision highp float;\n#line 1\n";
  const char* texts[] = {kHead.data(), text.data()};
  const int lengths[] = {int(kHead.size()), int(text.size())};
  uint32_t shader = glCreateShader(stage);
  glShaderSource(shader, 2, texts, lengths);
  glCompileShader(shader);
  int good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  // A failure is logged and the shader returned all the same; linking then fails and is logged
  // too.
  if (!good) {
    char log[2000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    LogError("%s shader of %s: %s", stage == GL_VERTEX_SHADER ? "vertex" : "fragment",
             std::string(name).c_str(), log);
  }
  return shader;
}

Shader::Shader(std::string_view name, std::string_view vertex, std::string_view fragment) {
  if (Gpu::Headless()) return;
  uint32_t parts[] = {Compile(name, GL_VERTEX_SHADER, vertex),
                      Compile(name, GL_FRAGMENT_SHADER, fragment)};
  id_ = glCreateProgram();
  for (uint32_t part : parts) glAttachShader(id_, part);
  glLinkProgram(id_);
  int good = 0;
  glGetProgramiv(id_, GL_LINK_STATUS, &good);
  if (!good) {
    char log[2000] = "";
    glGetProgramInfoLog(id_, sizeof log, nullptr, log);
    LogError("shader %s: %s", std::string(name).c_str(), log);
  }
  // Just marks them: GL keeps an attached shader until its program goes.
  for (uint32_t part : parts) glDeleteShader(part);
}

Shader::~Shader() {
  if (id_ && !Gpu::Headless()) glDeleteProgram(id_);
}

void Shader::Use() const {
  if (id_) glUseProgram(id_);
}

int Shader::Find(std::string_view uniform) {
  if (!id_) return -1;
  auto found = uniforms_.find(uniform);
  // A place of -1 is kept too, so a uniform the program doesn't have is looked up once and then
  // skipped by Set.
  if (found == uniforms_.end()) {
    std::string name(uniform);
    int place = glGetUniformLocation(id_, name.c_str());
    found = uniforms_.emplace(std::move(name), place).first;
  }
  return found->second;
}

// Writes to the program in use, so Use comes first. The other Set methods work the same way.
void Shader::Set(std::string_view uniform, int value) {
  if (int at = Find(uniform); at >= 0) glUniform1i(at, value);
}
void Shader::Set(std::string_view uniform, float value) {
  if (int at = Find(uniform); at >= 0) glUniform1f(at, value);
}
void Shader::Set(std::string_view uniform, const glm::vec2& value) {
  if (int at = Find(uniform); at >= 0) glUniform2fv(at, 1, &value.x);
}
void Shader::Set(std::string_view uniform, const glm::vec3& value) {
  if (int at = Find(uniform); at >= 0) glUniform3fv(at, 1, &value.x);
}
void Shader::Set(std::string_view uniform, const glm::vec4& value) {
  if (int at = Find(uniform); at >= 0) glUniform4fv(at, 1, &value.x);
}
void Shader::Set(std::string_view uniform, const glm::mat4& value) {
  if (int at = Find(uniform); at >= 0) glUniformMatrix4fv(at, 1, GL_FALSE, &value[0].x);
}
void Shader::Set(std::string_view uniform, std::span<const glm::vec4> values) {
  if (int at = Find(uniform); at >= 0) glUniform4fv(at, int(values.size()), &values[0].x);
}

// Vertices

VertexBuffer::VertexBuffer(int stride, std::vector<Attribute> layout) : stride_(stride) {
  if (Gpu::Headless()) return;
  // Indexed by the attribute's kind, so the order must match that enum.
  constexpr GLenum kTypes[] = {GL_FLOAT, GL_BYTE, GL_UNSIGNED_BYTE, GL_SHORT, GL_UNSIGNED_SHORT};
  glGenVertexArrays(1, &array_);
  glBindVertexArray(array_);
  glGenBuffers(1, &vertices_);
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  for (auto& a : layout) {
    glEnableVertexAttribArray(a.location);
    // Remembers the buffer bound now, so vertices_ is bound before the loop. The offset travels as
    // a pointer, in bytes from the start of a vertex.
    glVertexAttribPointer(a.location, a.count, kTypes[int(a.kind)], a.normalized, stride,
                          reinterpret_cast<const void*>(intptr_t(a.offset)));
  }
}

VertexBuffer::~VertexBuffer() {
  if (!array_ || Gpu::Headless()) return;
  glDeleteBuffers(1, &vertices_);
  if (indices_) glDeleteBuffers(1, &indices_);
  glDeleteVertexArrays(1, &array_);
}

void VertexBuffer::SetVertices(const void* data, size_t count, bool often) {
  vertexCount_ = count;
  if (!array_) return;
  glBindBuffer(GL_ARRAY_BUFFER, vertices_);
  // A new store each time: the last frame may still be reading the old one.
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * stride_), data,
               often ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void VertexBuffer::SetIndices(std::span<const uint32_t> indices) {
  indexCount_ = indices.size();
  if (!array_) return;
  // The array remembers the index buffer that is bound while it is bound itself, so it comes
  // first.
  glBindVertexArray(array_);
  if (!indices_) glGenBuffers(1, &indices_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(),
               GL_STATIC_DRAW);
}

void VertexBuffer::Draw(int first, int count) const {
  if (!array_ || count <= 0) return;
  glBindVertexArray(array_);
  // With indices, first and count are counted in indices: first 6 starts at byte 24. Without, they
  // count vertices.
  if (indexCount_)
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(intptr_t(first) * sizeof(uint32_t)));
  else
    glDrawArrays(GL_TRIANGLES, first, count);
}

// Targets

static uint32_t NewFrame(int width, int height, int samples, uint32_t& colour) {
  // Leaves the new frame bound, which the constructor of RenderTarget builds on.
  uint32_t frame;
  glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glGenRenderbuffers(1, &colour);
  glBindRenderbuffer(GL_RENDERBUFFER, colour);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colour);
  return frame;
}

RenderTarget::RenderTarget(int width, int height, int samples)
    : texture_(std::make_shared<Texture>(width, height)) {
  if (Gpu::Headless()) return;
  // turned_ writes into the texture; frame_ takes the drawing, and resolved_ stands between them
  // when there are samples to join.
  glGenFramebuffers(1, &turned_);
  glBindFramebuffer(GL_FRAMEBUFFER, turned_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->Id(), 0);

  if (samples > 0) resolved_ = NewFrame(width, height, 0, resolvedColour_);
  // Made last, so it is the one bound for the depth buffer and the check below.
  frame_ = NewFrame(width, height, samples, colour_);
  glGenRenderbuffers(1, &depth_);
  glBindRenderbuffer(GL_RENDERBUFFER, depth_);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, width, height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    LogError("can't draw to a texture of %d x %d", width, height);
  BindScreen();
}

RenderTarget::~RenderTarget() {
  if (!frame_ || Gpu::Headless()) return;
  const uint32_t buffers[] = {colour_, depth_, resolvedColour_};
  const uint32_t frames[] = {frame_, turned_, resolved_};
  glDeleteRenderbuffers(3, buffers);
  glDeleteFramebuffers(3, frames);
}

void RenderTarget::Bind() const {
  if (!frame_) return;
  glBindFramebuffer(GL_FRAMEBUFFER, frame_);
  glViewport(0, 0, Width(), Height());
}

// Has to run after the drawing and before the texture is used. It leaves the screen bound, so more
// drawing here needs another Bind.
void RenderTarget::Finish() const {
  if (!frame_) return;
  glDisable(GL_SCISSOR_TEST);  // it would cut the copies too
  int w = Width(), h = Height();
  uint32_t from = frame_;
  if (resolved_) {
    // Samples can be joined only in place, so turning the picture takes a second step.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved_);
    glBlitFramebuffer(0, 0, w, h, 0, 0, w, h, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    from = resolved_;
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, turned_);
  // The rows of the copy run from h to 0, which turns the picture over: with h 100, row 0 lands in
  // row 99.
  glBlitFramebuffer(0, 0, w, h, 0, h, w, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  BindScreen();
}

void RenderTarget::BindScreen() {
  if (Gpu::Headless()) return;
  if (gpu.screen) {
    gpu.screen->Bind();
    return;
  }
  glm::ivec2 size = Gpu::Size();
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, size.x, size.y);
}

Picture RenderTarget::ReadPixels() const {
  if (!frame_) return Picture(Width(), Height());
  Finish();
  // The rows are already turned here, so ReadFrame's order gives the top row first, without the
  // row by row copying of Gpu::ReadPixels.
  glBindFramebuffer(GL_FRAMEBUFFER, turned_);
  Picture picture = ReadFrame(Width(), Height());
  BindScreen();
  return picture;
}

}  // namespace engine
