#pragma once

#include <cstdint>
#include <glm/glm.hpp>
#include <memory>

#include "engine/scene/Component.h"

namespace engine {

struct Mood;
class RenderTarget;

// Looks along its object's forward axis; x goes to the right. Cameras draw in the order of their
// depth, each over what the former left.
class Camera : public Component {
 public:
  bool orthographic = false;
  float fieldOfView = 60;      // from top to bottom, in degrees
  float orthographicSize = 5;  // half of what is seen from top to bottom
  float nearPlane = 0.3f, farPlane = 300;
  int depth = 0;
  uint32_t layers = 1;                   // a bit for each layer that it draws
  bool clear = true;                     // colour; the depth of things is always forgotten
  glm::vec4 background{-1};              // below 0: the colour of the mood's fog
  std::shared_ptr<RenderTarget> target;  // null: the screen
  std::shared_ptr<const Mood> mood;      // of a place of its own, elsewhere than the fight

  static Camera* Main();  // the first that draws to the screen; null when there is none

  // Where it draws: x, y from below, width and height in pixels.
  glm::ivec4 Viewport() const;
  glm::mat4 Projection() const;
  // Places on the Screen, in its units from the lower left corner up (of a target: its pixels); z
  // is the distance, negative behind the camera.
  glm::vec3 WorldToScreen(const glm::vec3& place) const;

  void OnEnable() override;
  void OnDisable() override;
  static const std::vector<Camera*>& All();  // the running ones, in no order
};

// Light that goes with its object. A camera sees only the one that is closest to it.
class PointLight : public Component {
 public:
  glm::vec3 color{1, 0.85f, 0.6f};
  float intensity = 1;
  float range = 10;

  void OnEnable() override;
  void OnDisable() override;
  static PointLight* Nearest(const glm::vec3& eye);
};

}  // namespace engine
