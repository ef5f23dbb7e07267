/*
 * Plays particle effects from recipes of several layers. Play readies the pictures and colours of
 * each layer, Advance moves and ages the particles and lets Emit add new ones, and ForEachQuad
 * turns those alive into quads, which Draw brings nearer to the camera. Each layer of the recipe
 * has a Running at the same index, so the two lists must match. A headless game has no particles,
 * but its clock runs on and onStopped still comes.
 */
#include "engine/render/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/render/Gpu.h"
#include "engine/render/Shapes.h"
#include "engine/render/View.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"
#include "engine/storage/Files.h"

namespace engine {

namespace {

// Apart from the game's own random numbers, which must not depend on what is drawn.
float Random() {
  static uint32_t state = 0x9E3779B9;
  state ^= state << 13, state ^= state >> 17, state ^= state << 5;
  // The upper 24 bits fit a float exactly, so the result is at least 0 and below 1. The state must
  // not be 0, as it would stay there.
  return float(state >> 8) / float(1 << 24);
}

float Pick(const std::vector<float>& range) {
  if (range.empty()) return 0;
  // Just the first and last numbers count, in either order; a single one is returned as it is.
  return glm::mix(range.front(), range.back(), Random());
}

template <class T>
T OverLife(const std::vector<T>& values, float t) {
  // Spreads the values evenly over the life: with three of them, t = 0.25 gives place 0.5, halfway
  // from the first to the second. The list must not be empty, since size() - 1 would wrap.
  float place = t * float(values.size() - 1);
  size_t i = std::min(size_t(place), values.size() - 1);
  if (i + 1 >= values.size()) return values[i];
  return values[i] + (values[i + 1] - values[i]) * (place - float(i));
}

glm::vec3 Vector(const std::vector<float>& v) {
  // Fewer than three numbers: the first serves for x, y and z.
  return v.size() < 3 ? glm::vec3(v.empty() ? 0 : v[0]) : glm::vec3(v[0], v[1], v[2]);
}

}  // namespace

float ParticleLayer::LongestLife() const {
  return life.empty() ? 0 : std::max(life.front(), life.back());
}

bool ParticleRecipe::Loops() const {
  return std::any_of(layers.begin(), layers.end(), [](auto& layer) { return layer.loop; });
}

// Up to when the last particle could be gone: one born at the end of its layer's duration with the
// longest life.
float ParticleRecipe::Length() const {
  float length = 0;
  for (auto& layer : layers)
    length = std::max(length, layer.delay + layer.duration + layer.LongestLife());
  return length;
}

std::shared_ptr<const ParticleRecipe> ParticleRecipe::Load(const std::string& path) {
  static std::unordered_map<std::string, std::shared_ptr<const ParticleRecipe>> loaded;
  if (auto found = loaded.find(path); found != loaded.end()) return found->second;
  if (!Files::HasResource(path + ".json"))
    if (auto folder = Files::FindAboveProgram("content/effects"); !folder.empty())
      Files::Mount(folder, "/effects");
  auto text = Files::ReadResource(path + ".json");
  auto recipe = std::make_shared<ParticleRecipe>();
  if (!text) {
    LogWarning("no effect %s", path.c_str());
    // Failures aren't remembered, so a later Load tries again.
    return nullptr;
  }
  if (auto error = FromJson(*text, *recipe)) {
    LogWarning("effect %s: %s", path.c_str(), error.Text().c_str());
    return nullptr;
  }
  return loaded[path] = recipe;
}

void ParticleSystem::OnEnable() {
  Visual::OnEnable();
  if (playOnEnable && recipe) Play();
}

void ParticleSystem::OnDisable() {
  Visual::OnDisable();
  Clear();
}

// Done once for a recipe and not at every Play. prepared_ notes which recipe running_ was made
// for; Advance compares it before it uses the indices.
void ParticleSystem::Prepare() {
  prepared_ = recipe.get();
  running_.clear();
  running_.resize(recipe->layers.size());
  for (size_t i = 0; i < running_.size(); ++i) {
    auto& layer = recipe->layers[i];
    Running& running = running_[i];
    running.uv = Shapes::Find(layer.sprite);
    running.picture = Shapes::GetTexture();
    // No such shape in the shared texture: the sprite is then the path of a picture of its own,
    // used whole. `texture` keeps it alive, as `picture` is a bare pointer.
    if (running.uv == glm::vec4(0)) {
      running.uv = {0, 0, 1, 1};
      running.texture = Texture::Load(layer.sprite);
      running.picture = running.texture.get();
    }
    for (auto& text : layer.colors) {
      Color c = Color::Parse(text).value_or(Color());
      running.colors.push_back({c.r, c.g, c.b, c.a});
    }
    // OverLife needs at least one colour; white leaves the tint as it is.
    if (running.colors.empty()) running.colors.push_back(glm::vec4(1));
  }
}

void ParticleSystem::Play() {
  Clear();
  if (!recipe) return;
  if (!Gpu::Headless() && prepared_ != recipe.get()) Prepare();
  playing_ = emitting_ = true;
  time_ = 0;
  // -1 stands for no end, until Stop sets one.
  end_ = recipe->Loops() ? -1 : recipe->Length();
}

void ParticleSystem::Stop() {
  if (!emitting_) return;
  emitting_ = false;
  float longest = 0;
  for (auto& layer : recipe->layers) longest = std::max(longest, layer.LongestLife());
  // What is already flying may live out its time. Stopped at 3 with a longest life of 2, a loop
  // ends at 5, while an effect due to end at 4 still ends at 4.
  end_ = end_ < 0 ? time_ + longest : std::min(end_, time_ + longest);
}

void ParticleSystem::Clear() {
  playing_ = emitting_ = false;
  // A fraction of a particle still owed mustn't carry over into the next Play.
  for (auto& running : running_) running.particles.clear(), running.owed = 0;
}

void ParticleSystem::PlayAll(GameObject* object) {
  std::vector<ParticleSystem*> all;
  object->CollectInChildren(all);
  for (auto* system : all) system->Play();
}

void ParticleSystem::StopAll(GameObject* object) {
  std::vector<ParticleSystem*> all;
  object->CollectInChildren(all);
  for (auto* system : all) system->Stop();
}

void ParticleSystem::Add(const ParticleLayer& layer, Running& running) {
  // A limit for each layer; whatever is emitted beyond it is dropped.
  if (running.particles.size() >= 400) return;
  float around = Random() * glm::two_pi<float>(), c = std::cos(around), s = std::sin(around);
  glm::vec3 at(0), way(0, 1, 0);
  if (layer.shape == "sphere") {
    // An even choice of height spreads directions evenly over a sphere, and the cube root spreads
    // the places evenly through its volume; without it they would crowd at the centre.
    float y = Random() * 2 - 1, side = std::sqrt(1 - y * y);
    way = {c * side, y, s * side};
    at = way * layer.radius * std::cbrt(Random());
  } else if (layer.shape == "circle") {
    way = {c, 0, s};
    at = way * layer.radius;
  } else if (layer.shape == "box") {
    at = (glm::vec3(Random(), Random(), Random()) - 0.5f) * Vector(layer.box);
  } else {
    // Any other shape is a cone about the up axis, with `spread` as its greatest lean in degrees.
    // The square roots keep the middle from getting too dense.
    float lean = glm::radians(layer.spread) * std::sqrt(Random());
    way = {c * std::sin(lean), std::cos(lean), s * std::sin(lean)};
    at = glm::vec3(c, 0, s) * layer.radius * std::sqrt(Random());
  }
  at += Vector(layer.offset);
  // Life is at least 0.01, because ForEachQuad divides by it.
  Particle p{at,
             way * Pick(layer.speed),
             0,
             std::max(Pick(layer.life), 0.01f),
             Pick(layer.size),
             glm::radians(Pick(layer.turn)),
             glm::radians(Pick(layer.spin))};
  // In a widget all move with it, since a dialog grows from nothing as it opens.
  if (inWorld && !layer.local) {
    // From here on the particle is in world space and no longer follows the object. Those that
    // stay in the object's space are transformed by ForEachQuad at each drawing instead.
    const glm::mat4& world = object->WorldMatrix();
    p.at = glm::vec3(world * glm::vec4(p.at, 1));
    p.move = glm::mat3(world) * p.move;
    p.size *= glm::length(glm::vec3(world[1]));
  }
  running.particles.push_back(p);
}

// Covers the time from `from` up to but not including `to`, so that a burst on the border between
// two frames comes once.
void ParticleSystem::Emit(const ParticleLayer& layer, Running& running, float from, float to) {
  from -= layer.delay, to -= layer.delay;
  if (to < 0) return;
  float length = std::max(layer.duration, 0.01f);
  float active = (layer.loop ? to : std::min(to, length)) - std::max(from, 0.0f);
  // Fractions wait for later frames: at a rate of 50, a step of 0.03 owes 1.5, which makes one
  // particle now and leaves 0.5.
  if (active > 0) running.owed += active * layer.rate;
  for (; running.owed >= 1; running.owed -= 1) Add(layer, running);
  for (auto& burst : layer.bursts) {
    float at = burst.time;
    // Goes on to the first repetition that isn't past. With a length of 2, a burst at 0.5 and
    // `from` at 2.4, one whole length is added and it comes at 2.5.
    if (layer.loop && from > at) at += std::ceil((from - at) / length) * length;
    for (; at >= from && at < to; at += length) {
      for (int i = 0; i < burst.count; ++i) Add(layer, running);
      if (!layer.loop) break;
    }
  }
}

void ParticleSystem::Advance(float seconds) {
  if (!playing_ || seconds <= 0) return;
  seconds *= speed;
  float from = time_;
  time_ += seconds;
  // If the recipe was exchanged since the last Prepare, the particles stand still until Play is
  // called; the clock goes on.
  if (!Gpu::Headless() && prepared_ == recipe.get() && prepared_)
    for (size_t i = 0; i < running_.size(); ++i) {
      auto& layer = recipe->layers[i];
      Running& running = running_[i];
      // An exponential slows equally however time is cut up: two half steps multiply to the same
      // factor as a whole one.
      float keep = std::exp(-layer.drag * seconds);
      for (auto& p : running.particles) {
        p.age += seconds;
        p.move.y -= layer.gravity * seconds;
        p.move *= keep;
        p.at += p.move * seconds;
        p.turn += p.spin * seconds;
      }
      std::erase_if(running.particles, [](auto& p) { return p.age >= p.life; });
      // After the others have moved, so new particles start at age 0 where Add put them.
      if (emitting_) Emit(layer, running, from, time_);
    }
  if (end_ >= 0 && time_ >= end_) {
    // Cleared before the event, so that a listener may call Play without having its new run wiped
    // out.
    Clear();
    onStopped();
  }
}

void ParticleSystem::Tick() { Advance(unscaledTime ? Clock::unscaledDelta : Clock::delta); }

// Answers through `add` with four corners for each particle, spanned by `right` and `up`, or by
// the world's x and z for flat layers.
void ParticleSystem::ForEachQuad(const glm::vec3& right, const glm::vec3& up,
                                 const std::function<void(const QuadVertex*, const Texture*, int,
                                                          const glm::vec3&)>& add) const {
  if (!playing_) return;
  const glm::mat4& world = object->WorldMatrix();
  float scale = glm::length(glm::vec3(world[1]));
  for (size_t i = 0; i < running_.size(); ++i) {
    auto& layer = recipe->layers[i];
    auto& running = running_[i];
    for (auto& p : running.particles) {
      float t = p.age / p.life, size = p.size * 0.5f;
      if (!layer.sizes.empty()) size *= OverLife(layer.sizes, t);
      glm::vec3 at = p.at, move = p.move;
      if (!inWorld || layer.local) {
        at = glm::vec3(world * glm::vec4(at, 1));
        move = glm::mat3(world) * move;
        size *= scale;
      }
      glm::vec4 colour = OverLife(running.colors, t) * glm::vec4(tint.r, tint.g, tint.b, tint.a);
      glm::vec3 x = layer.flat ? glm::vec3(1, 0, 0) : right,
                y = layer.flat ? glm::vec3(0, 0, 1) : up;
      float length = size;
      if (layer.stretch > 0) {
        // The movement as seen in the plane of the quad. Its y is turned along that and its x
        // across, so what flies straight at the eye is not stretched.
        glm::vec2 way(glm::dot(move, x), glm::dot(move, y));
        float fast = glm::length(way);
        if (fast > 1e-4f) {
          way /= fast;
          glm::vec3 along = x * way.x + y * way.y;
          x = x * way.y - y * way.x;
          y = along;
          // `length` is half the quad's height, hence the 0.5: speed 4 with stretch 0.1 adds 0.2
          // here and makes the whole quad 0.4 longer.
          length += fast * layer.stretch * 0.5f;
        }
      } else if (p.turn != 0) {
        float c = std::cos(p.turn), s = std::sin(p.turn);
        glm::vec3 turned = x * c + y * s;
        y = y * c - x * s;
        x = turned;
      }
      x *= size, y *= length;
      glm::u8vec4 packed(glm::clamp(colour, 0.0f, 1.0f) * 255.0f);
      auto& uv = running.uv;
      const QuadVertex corners[] = {{at - x + y, layer.glow, {uv.x, uv.y}, packed},
                                    {at + x + y, layer.glow, {uv.z, uv.y}, packed},
                                    {at + x - y, layer.glow, {uv.z, uv.w}, packed},
                                    {at - x - y, layer.glow, {uv.x, uv.w}, packed}};
      add(corners, running.picture, layer.order + order, at);
    }
  }
}

void ParticleSystem::Draw(View& view) {
  if (!inWorld) return;
  ForEachQuad(
      view.right, view.up,
      [&](const QuadVertex* corners, const Texture* texture, int layer, const glm::vec3& middle) {
        // Opposite corners at exactly the same height: the axes of flat layers have no y at all.
        if (corners[0].at.y == corners[2].at.y) {  // lies on the ground
          view.AddQuad(corners, texture, layer, middle);
          return;
        }
        // Nearer, yet as large and in the same place on the screen: the ground would cut
        // what faces the camera.
        float part = std::min(3 / std::max(glm::dot(middle - view.eye, view.forward), 4.f), 1.f);
        QuadVertex near[4];
        for (int i = 0; i < 4; ++i) {
          near[i] = corners[i];
          // Without perspective, a plain shift against the view direction changes nothing on the
          // screen.
          if (view.orthographic)
            near[i].at -= view.forward * 3.0f;
          else
            near[i].at += (view.eye - near[i].at) * part;
        }
        // `middle` is still the particle's true place, not the one moved nearer.
        view.AddQuad(near, texture, layer, middle);
      });
}

}  // namespace engine
