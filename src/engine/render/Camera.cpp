/*
 * Keeps lists of the cameras and point lights that are enabled and turns world places into screen
 * places. OnEnable and OnDisable fill and empty the lists, which hold plain pointers and own
 * nothing. WorldToScreen goes through the frame of the camera's object, then Projection, then the
 * units of its target or of the Screen.
 */
#include "engine/render/Camera.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/Gpu.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Screen.h"

namespace engine {

static std::vector<Camera*> cameras;
static std::vector<PointLight*> lights;

const std::vector<Camera*>& Camera::All() { return cameras; }
void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }

Camera* Camera::Main() {
  Camera* main = nullptr;
  // Among equal depths the one enabled first wins.
  for (auto* camera : cameras)
    if (!camera->target && (!main || camera->depth < main->depth)) main = camera;
  return main;
}

glm::ivec4 Camera::Viewport() const {
  return target ? glm::ivec4(0, 0, target->Width(), target->Height()) : Screen::Viewport();
}

static glm::vec2 UnitSize(const Camera& camera) {
  return camera.target ? glm::vec2(camera.target->Width(), camera.target->Height())
                       : Screen::Size();
}

glm::mat4 Camera::Projection() const {
  // At least 1 on both sides, so an empty window gives no division by zero.
  glm::vec2 size(glm::max(UnitSize(*this), 1.0f));
  float aspect = size.x / size.y;
  if (!orthographic)
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, nearPlane, farPlane);
  float h = orthographicSize, w = h * aspect;
  return glm::orthoLH_NO(-w, w, -h, h, nearPlane, farPlane);
}

// Scale plays no part in where a camera looks.
static glm::mat4 Frame(const GameObject* object) {
  glm::mat4 m = glm::mat4_cast(object->Rotation());
  m[3] = glm::vec4(object->Position(), 1);
  return m;
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& place) const {
  glm::vec4 seen = glm::inverse(Frame(object)) * glm::vec4(place, 1);
  glm::vec4 clip = Projection() * seen;
  // In the camera's own plane w is 0 under perspective; the floor keeps the division finite.
  float w = std::abs(clip.w) < 1e-6f ? 1e-6f : clip.w;
  glm::vec2 size = UnitSize(*this);
  // Clip x / w runs from -1 to 1 across the view: 0.5 on a width of 720 gives 0.75 * 720 = 540.
  return {(clip.x / w * 0.5f + 0.5f) * size.x, (clip.y / w * 0.5f + 0.5f) * size.y, seen.z};
}

void PointLight::OnEnable() { lights.push_back(this); }
void PointLight::OnDisable() { std::erase(lights, this); }
PointLight* PointLight::Nearest(const glm::vec3& eye) {
  const auto away = [&eye](auto* light) { return glm::distance(light->object->Position(), eye); };
  const auto nearest = std::ranges::min_element(lights, {}, away);
  return nearest == lights.end() ? nullptr : *nearest;
}

}  // namespace engine
