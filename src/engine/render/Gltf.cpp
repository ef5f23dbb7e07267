/*
 * Reads a binary glTF into tinygltf's model and gives the numbers of its accessors as floats,
 * whatever type they are stored in.
 */
#include "engine/render/Gltf.h"

#include <cstring>

#include "engine/app/Log.h"

namespace engine {

bool ReadGltf(std::string_view glb, tinygltf::Model& into) {
  tinygltf::TinyGLTF reader;
  std::string error, warning;
  if (reader.LoadBinaryFromMemory(&into, &error, &warning,
                                  reinterpret_cast<const unsigned char*>(glb.data()),
                                  unsigned(glb.size())))
    return true;
  LogWarning("damaged glTF: %s", error.c_str());
  return false;
}

// Points into the model's buffers, so the model must outlive it and stay unchanged. An accessor
// without a buffer view leaves count at 0.
GltfNumbers::GltfNumbers(const tinygltf::Model& gltf, int accessor) {
  auto& a = gltf.accessors[accessor];
  if (a.bufferView < 0) return;
  auto& view = gltf.bufferViews[a.bufferView];
  data = gltf.buffers[view.buffer].data.data() + view.byteOffset + a.byteOffset;
  count = a.count;
  // Covers vertices whose fields are interleaved as well as tightly packed ones.
  stride = size_t(a.ByteStride(view));
  kind = a.componentType;
  width = tinygltf::GetNumComponentsInType(uint32_t(a.type));
  normalized = a.normalized;
}

template <class T>
static float Number(const uint8_t* at, float most) {
  T value;
  // Copied, since the bytes need not be aligned for T.
  std::memcpy(&value, at, sizeof value);
  return float(value) / most;
}

// Normalized integers are divided by their type's largest value: an unsigned byte of 51 gives 51 /
// 255 = 0.2. Unknown kinds give 0.
float GltfNumbers::Get(size_t i, int component) const {
  const uint8_t* at = data + i * stride;
  switch (kind) {
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return Number<float>(at + component * 4, 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
      return Number<uint32_t>(at + component * 4, 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return Number<uint16_t>(at + component * 2, normalized ? 65535.0f : 1);
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return Number<int16_t>(at + component * 2, normalized ? 32767.0f : 1);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return Number<uint8_t>(at + component, normalized ? 255.0f : 1);
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return Number<int8_t>(at + component, normalized ? 127.0f : 1);
  }
  return 0;
}

}  // namespace engine
