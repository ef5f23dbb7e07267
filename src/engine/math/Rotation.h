#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

// Degrees about the x, y and z axis: z turns first, y last.
inline glm::quat Euler(const glm::vec3& degrees) {
  glm::vec3 r = glm::radians(degrees);
  return glm::angleAxis(r.y, glm::vec3(0, 1, 0)) * glm::angleAxis(r.x, glm::vec3(1, 0, 0)) *
         glm::angleAxis(r.z, glm::vec3(0, 0, 1));
}
inline glm::quat Euler(float x, float y, float z) { return Euler(glm::vec3(x, y, z)); }

// The rotation whose forward axis (z) shows along `direction`; none for a direction of no length.
inline glm::quat LookRotation(const glm::vec3& direction, const glm::vec3& up = {0, 1, 0}) {
  float length = glm::length(direction);
  if (length < 1e-5f) return {1, 0, 0, 0};
  glm::vec3 z = direction / length;
  glm::vec3 x = glm::cross(up, z);
  if (glm::length(x) < 1e-5f) x = glm::cross(glm::vec3(0, 0, 1), z);
  if (glm::length(x) < 1e-5f) x = {1, 0, 0};
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

}  // namespace engine
