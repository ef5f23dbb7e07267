#pragma once

#include <tiny_gltf.h>

#include <glm/glm.hpp>
#include <string_view>

namespace engine {

// False (and a warning) when the bytes are no binary glTF.
bool ReadGltf(std::string_view glb, tinygltf::Model& into);

// The numbers of an accessor, of whatever kind, as floats.
struct GltfNumbers {
  const uint8_t* data = nullptr;
  size_t count = 0, stride = 0;
  int kind = 0, width = 0;
  bool normalized = false;

  GltfNumbers() = default;
  GltfNumbers(const tinygltf::Model& gltf, int accessor);
  float Get(size_t i, int component) const;
  glm::vec3 Vec3(size_t i) const { return {Get(i, 0), Get(i, 1), Get(i, 2)}; }
  glm::vec4 Vec4(size_t i, float fourth) const { return {Vec3(i), width > 3 ? Get(i, 3) : fourth}; }
};

}  // namespace engine
