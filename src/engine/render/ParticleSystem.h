#pragma once

#include <glm/glm.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/json/Fields.h"
#include "engine/math/Color.h"
#include "engine/render/Visual.h"
#include "engine/scene/Event.h"

namespace engine {

class Texture;
struct QuadVertex;

struct ParticleBurst {
  float time = 0;
  int count = 10;
  FIELDS(ParticleBurst, time, count)
};

// One sort of particle of an effect. Lists named "range" hold one number or a least and a most;
// lists "over life" are spread evenly from a particle's birth to its end.
struct ParticleLayer {
  std::string sprite = "soft";  // a name of Shapes, or a picture of the resources
  float delay = 0;
  float duration = 1;  // of the emission
  bool loop = false;
  float rate = 0;  // a second
  std::vector<ParticleBurst> bursts;
  std::vector<float> life{1};   // range, seconds
  std::vector<float> speed{0};  // range
  std::vector<float> size{1};   // range, edge to edge
  std::vector<float> turn{0};   // range, degrees at birth
  std::vector<float> spin{0};   // range, degrees a second
  std::string shape = "cone";   // cone, sphere, circle (outwards over the ground) or box (upwards)
  float spread = 25;            // half the angle of a cone
  float radius = 0;             // of the place of birth
  std::vector<float> box{1, 1, 1};
  std::vector<float> offset{0, 0, 0};
  float gravity = 0;                           // downwards
  float drag = 0;                              // part of the speed lost in a second
  std::vector<float> sizes{1};                 // over life
  std::vector<std::string> colors{"#FFFFFF"};  // over life
  float glow = 0;                              // 1: light, 0: stuff
  bool local = false;                          // goes with the object
  bool flat = false;                           // lies on the ground
  float stretch = 0;                           // length along the way for each unit of speed
  int order = 0;
  FIELDS(ParticleLayer, sprite, delay, duration, loop, rate, bursts, life, speed, size, turn, spin,
         shape, spread, radius, box, offset, gravity, drag, sizes, colors, glow, local, flat,
         stretch, order)

  float LongestLife() const;
};

struct ParticleRecipe {
  std::vector<ParticleLayer> layers;
  FIELDS(ParticleRecipe, layers)

  // `path` without its ending ".json"; null (and a warning) when missing or damaged.
  static std::shared_ptr<const ParticleRecipe> Load(const std::string& path);
  bool Loops() const;
  float Length() const;  // from the start to the end of the last particle, when nothing loops
};

// Plays an effect. Its end comes at the same moment whether or not anything is drawn.
class ParticleSystem : public Visual {
 public:
  std::shared_ptr<const ParticleRecipe> recipe;
  bool playOnEnable = true;
  bool unscaledTime = false;
  float speed = 1;
  Color tint;
  int order = 0;        // added to that of the layers
  bool inWorld = true;  // false: a widget draws it
  Event<> onStopped;    // all emitted and gone, or stopped and gone

  void Play();   // from the start
  void Stop();   // emits no more; what flies, flies on
  void Clear();  // ends at once, with no notice
  bool Playing() const { return playing_; }
  // Those of an object and of all below it.
  static void PlayAll(GameObject* object);
  static void StopAll(GameObject* object);

  void Advance(float seconds);  // what Tick does with the frame's time
  void Draw(View& view) override;
  // Calls `add` for the four corners of each particle, turned to who looks along these axes.
  void ForEachQuad(const glm::vec3& right, const glm::vec3& up,
                   const std::function<void(const QuadVertex* corners, const Texture* texture,
                                            int order, const glm::vec3& middle)>& add) const;

  void OnEnable() override;
  void OnDisable() override;
  void Tick() override;

 private:
  struct Particle {
    glm::vec3 at, move;
    float age, life, size, turn, spin;
  };
  struct Running {
    std::vector<Particle> particles;
    float owed = 0;  // of the rate
    std::shared_ptr<Texture> texture;
    const Texture* picture = nullptr;
    glm::vec4 uv{0, 0, 1, 1};
    std::vector<glm::vec4> colors;
  };
  void Prepare();
  void Emit(const ParticleLayer& layer, Running& running, float from, float to);
  void Add(const ParticleLayer& layer, Running& running);

  std::vector<Running> running_;
  const ParticleRecipe* prepared_ = nullptr;
  bool playing_ = false, emitting_ = false;
  float time_ = 0;
  float end_ = 0;  // below 0: none
};

}  // namespace engine
