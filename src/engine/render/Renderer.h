#pragma once

#include <cstdint>

#include "engine/render/Mood.h"

namespace engine {

class Camera;
class ParticleSystem;

// Draws the world: everything that is a Visual, as the running cameras see it.
class Renderer {
 public:
  static inline Mood mood;
  static inline int64_t pictures = 0;  // drawn so far; a frame may go without one

  static void DrawFrame();
  static void Draw(Camera* camera);  // now, besides the frame: for a still picture into its target
  // Flat, in the plane of x and y, with what is on the screen now behind it.
  static void DrawParticles(const ParticleSystem& system, const glm::mat4& toClip);
  static void Stop();  // gives back what it has on the GPU; happens by itself when that stops

  struct Stats {
    int vertices = 0, triangles = 0, calls = 0;
  };
  static const Stats& LastFrame();
};

}  // namespace engine
