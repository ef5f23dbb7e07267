/*
 * Gathers nodes, meshes, skins, clips and their binary data as ready JSON fragments and one byte
 * string, which Save joins into a binary glTF. Each add step appends to a vector, and the position
 * there is the glTF index that later fragments refer to, so nothing may be removed or reordered.
 * Vertex, index and key arrays go through AddAccessor, which stores them with AddData. Nodes have
 * to exist before anything names them as parent, joint or animation target.
 */
#include "Glb.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>

#include "Bake.h"

namespace {

// The component type codes of glTF; Short, Int and Byte are the unsigned kinds there.
constexpr int Float = 5126, Short = 5123, Int = 5125, Byte = 5121;

// Items go in as they are, so strings must come quoted already; no items give "[]".
std::string List(const std::vector<std::string>& items) {
  std::string text = "[";
  for (size_t i = 0; i < items.size(); ++i) text += (i ? "," : "") + items[i];
  return text + "]";
}

std::string List(const std::vector<int>& items) {
  std::vector<std::string> texts;
  for (const int item : items) texts.push_back(std::to_string(item));
  return List(texts);
}

// Reads count floats in a row, which is why callers can hand over the address of a vector's x.
std::string List(const float* values, int count) {
  std::vector<std::string> texts;
  for (int i = 0; i < count; ++i) texts.push_back(Json(values[i]));
  return List(texts);
}

}  // namespace

// Quotation marks and backslashes get a backslash in front; every other byte goes through
// unchanged.
std::string Json(const std::string& text) {
  std::string out = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\') out += '\\';
    out += c;
  }
  return out + "\"";
}

// Six significant digits keep the JSON short: 0.1f is written as 0.1 and not with its binary tail.
std::string Json(float value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.6g", value);
  return text;
}

// Writes only what differs from glTF's defaults. The text stays without braces, because AddMesh
// still appends the mesh and skin to it and Save closes it.
int Glb::AddNode(const std::string& name, int parent, glm::vec3 at, glm::quat turn, float scale) {
  std::string text = "\"name\":" + Json(name);
  if (at != glm::vec3(0)) text += ",\"translation\":" + List(&at.x, 3);
  if (turn != glm::quat(1, 0, 0, 0)) {
    // glTF stores the quaternion as x, y, z, w, while glm's constructor takes w first.
    const float q[4] = {turn.x, turn.y, turn.z, turn.w};
    text += ",\"rotation\":" + List(q, 4);
  }
  if (scale != 1) {
    const float s[3] = {scale, scale, scale};
    text += ",\"scale\":" + List(s, 3);
  }
  const int id = static_cast<int>(nodes.size());
  nodes.push_back({text, {}, parent < 0});
  // The parent must have been added before, since its index is used at once.
  if (parent >= 0) nodes[parent].children.push_back(id);
  return id;
}

int Glb::AddData(const void* data, size_t size, int target) {
  // Every block starts at a multiple of four, as glTF asks of vertex data and floats: after 10
  // bytes the next one begins at 12. The offset below is read after this padding.
  bytes.resize((bytes.size() + 3) / 4 * 4);
  std::string view = "{\"buffer\":0,\"byteOffset\":" + std::to_string(bytes.size()) +
                     ",\"byteLength\":" + std::to_string(size);
  // Zero stands for no target, as with key times and matrices.
  if (target) view += ",\"target\":" + std::to_string(target);
  views.push_back(view + "}");
  bytes.append(static_cast<const char*>(data), size);
  return static_cast<int>(views.size()) - 1;
}

// The elements lie tightly packed, so stride is also the size of one element. The text in more is
// raw JSON that has to begin with its own comma.
int Glb::AddAccessor(const void* data, size_t count, int componentType, const char* type,
                     size_t stride, bool normalized, const std::string& more, int target) {
  const int view = AddData(data, count * stride, target);
  std::string text = "{\"bufferView\":" + std::to_string(view) +
                     ",\"componentType\":" + std::to_string(componentType) +
                     ",\"count\":" + std::to_string(count) + ",\"type\":\"" + type + "\"";
  if (normalized) text += ",\"normalized\":true";
  accessors.push_back(text + more + "}");
  return static_cast<int>(accessors.size()) - 1;
}

// An empty mesh leaves nothing behind, not even a node. Positions, normals and weights are rounded
// to coarse steps, so that many vertices share the same bytes.
void Glb::AddMesh(const std::string& name, int parent, const Mesh& mesh,
                  const std::vector<int>& joints, const std::vector<glm::vec3>& rest, bool withUv) {
  if (mesh.vertices.empty()) return;
  const size_t n = mesh.vertices.size();
  std::vector<glm::vec3> at(n), normal(n);
  std::vector<glm::vec4> weights(n);
  std::vector<glm::u8vec4> bones(n);
  std::vector<glm::vec2> uv(n);
  std::vector<std::array<std::uint16_t, 4>> colour(n);
  // Starts inside out, so that the first vertex sets both bounds.
  glm::vec3 low(1e9f), high(-1e9f);
  for (size_t i = 0; i < n; ++i) {
    const Vertex& v = mesh.vertices[i];
    // Finer than anybody sees is what doesn't pack.
    at[i] = glm::round(v.at * 2048.0f) / 2048.0f;
    normal[i] = glm::round(v.normal * 128.0f) / 128.0f;
    weights[i] = glm::round(v.weights * 128.0f) / 128.0f;
    // The first weight takes up the rounding error, so that the sum stays one: three weights of a
    // third become 43/128 each, and the first then drops to 42/128.
    weights[i].x += 1 - (weights[i].x + weights[i].y + weights[i].z + weights[i].w);
    bones[i] = v.joints, uv[i] = v.uv;
    // Rounds to 1024 steps and spreads them over 16 bits: 0.5 becomes step 512 and is stored as
    // 32799.
    for (int c = 0; c < 4; ++c)
      colour[i][c] =
          static_cast<int>(glm::clamp(v.colour[c], 0.0f, 1.0f) * 1023 + 0.5f) * 65535 / 1023;
    // Taken from the rounded positions, because the bounds must fit the stored data; glTF demands
    // them for POSITION.
    low = glm::min(low, at[i]);
    high = glm::max(high, at[i]);
  }
  constexpr int vertexData = 34962, indexData = 34963;
  auto attribute = [](const char* what, int id) {
    return std::string("\"") + what + "\":" + std::to_string(id);
  };
  std::string text = attribute(
      "POSITION",
      AddAccessor(at.data(), n, Float, "VEC3", 12, false,
                  ",\"min\":" + List(&low.x, 3) + ",\"max\":" + List(&high.x, 3), vertexData));
  text += "," + attribute("NORMAL",
                          AddAccessor(normal.data(), n, Float, "VEC3", 12, false, {}, vertexData));
  text += "," + attribute("COLOR_0",
                          AddAccessor(colour.data(), n, Short, "VEC4", 8, true, {}, vertexData));
  if (withUv)
    text += "," + attribute("TEXCOORD_0",
                            AddAccessor(uv.data(), n, Float, "VEC2", 8, false, {}, vertexData));
  if (!joints.empty()) {
    text += "," + attribute("JOINTS_0",
                            AddAccessor(bones.data(), n, Byte, "VEC4", 4, false, {}, vertexData));
    text += "," + attribute("WEIGHTS_0", AddAccessor(weights.data(), n, Float, "VEC4", 16, false,
                                                     {}, vertexData));
  }
  int indices;
  // Up to 65535 vertices the highest index is 65534, which leaves out 65535, the value glTF
  // forbids as a 16-bit index.
  if (n < 65536) {
    const std::vector<std::uint16_t> small(mesh.indices.begin(), mesh.indices.end());
    indices = AddAccessor(small.data(), small.size(), Short, "SCALAR", 2, false, {}, indexData);
  } else {
    indices = AddAccessor(mesh.indices.data(), mesh.indices.size(), Int, "SCALAR", 4, false, {},
                          indexData);
  }
  meshes.push_back("{\"name\":" + Json(name) + ",\"primitives\":[{\"attributes\":{" + text +
                   "},\"indices\":" + std::to_string(indices) + "}]}");
  const int node = AddNode(name, parent);
  nodes[node].text += ",\"mesh\":" + std::to_string(meshes.size() - 1);
  if (joints.empty()) return;
  // The first mesh with joints makes the only skin. Later ones share it and their joints and rest
  // aren't looked at, so all must use the same skeleton in the same order.
  if (skins.empty()) {
    std::vector<glm::mat4> inverse;
    // One rest position for each joint, in the order of joints. The matrix only moves, so the rest
    // pose may have no turn or scale: with a joint at height 1, a vertex at 1.5 comes to 0.5 above
    // it.
    for (const glm::vec3& p : rest) {
      glm::mat4 m(1);
      m[3] = glm::vec4(-p, 1);
      inverse.push_back(m);
    }
    const int matrices = AddAccessor(inverse.data(), inverse.size(), Float, "MAT4", 64);
    skins.push_back("{\"joints\":" + List(joints) + ",\"skeleton\":" + std::to_string(joints[0]) +
                    ",\"inverseBindMatrices\":" + std::to_string(matrices) + "}");
  }
  nodes[node].text += ",\"skin\":0";
}

// The rate is the seconds between two keys: three keys at 0.1 lie at 0, 0.1 and 0.2. There must be
// at least one key, as the last time is read for the bounds.
void Glb::AddClip(const std::string& name, float rate, int keys,
                  const std::vector<Channel>& channels) {
  std::vector<float> times(keys);
  for (int i = 0; i < keys; ++i) times[i] = i * rate;
  const int input = AddAccessor(times.data(), keys, Float, "SCALAR", 4, false,
                                ",\"min\":[0],\"max\":[" + Json(times.back()) + "]");
  std::vector<std::string> samplers, targets;
  for (const Channel& channel : channels) {
    const char* type = channel.width == 4 ? "VEC4" : "VEC3";
    // Each channel needs keys times width floats, and all share the one accessor of times.
    const int output = AddAccessor(channel.values.data(), keys, Float, type, channel.width * 4);
    // The size is read before the sampler is pushed below, so it is this channel's own index.
    targets.push_back("{\"sampler\":" + std::to_string(samplers.size()) + ",\"target\":{\"node\":" +
                      std::to_string(channel.node) + ",\"path\":\"" + channel.path + "\"}}");
    samplers.push_back("{\"input\":" + std::to_string(input) +
                       ",\"output\":" + std::to_string(output) + "}");
  }
  clips.push_back("{\"name\":" + Json(name) + ",\"samplers\":" + List(samplers) +
                  ",\"channels\":" + List(targets) + "}");
}

void Glb::Save(const std::filesystem::path& file) const {
  std::vector<std::string> texts;
  std::vector<int> top;
  for (const Node& node : nodes) {
    // One text is pushed for each node, so the count so far is the node's index.
    if (node.top) top.push_back(static_cast<int>(texts.size()));
    std::string text = "{" + node.text;
    if (!node.children.empty()) text += ",\"children\":" + List(node.children);
    texts.push_back(text + "}");
  }
  std::string json =
      "{\"asset\":{\"version\":\"2.0\"},\"scene\":0,\"scenes\":[{\"nodes\":" + List(top) +
      "}],\"nodes\":" + List(texts);
  // Empty lists are left out altogether, since glTF allows no empty arrays here.
  auto add = [&](const char* what, const std::vector<std::string>& items) {
    if (!items.empty()) json += std::string(",\"") + what + "\":" + List(items);
  };
  add("meshes", meshes);
  add("skins", skins);
  add("animations", clips);
  add("accessors", accessors);
  add("bufferViews", views);
  std::string data = bytes;
  // Both chunks must end on a multiple of four: the data is filled up with zeros, the JSON with
  // spaces, which a parser skips.
  data.resize((data.size() + 3) / 4 * 4);
  if (!data.empty()) json += ",\"buffers\":[{\"byteLength\":" + std::to_string(data.size()) + "}]";
  json += "}";
  json.resize((json.size() + 3) / 4 * 4, ' ');

  std::string out;
  // Copies the bytes as they lie in memory, which gives the little-endian order of the format on a
  // little-endian machine.
  auto word = [&](std::uint32_t value) { out.append(reinterpret_cast<const char*>(&value), 4); };
  word(0x46546C67);
  word(2);
  // The whole file: 12 bytes of header, then 8 before each chunk. With 100 bytes of JSON and 40 of
  // data that is 12 + 8 + 100 + 8 + 40 = 168.
  word(static_cast<std::uint32_t>(12 + 8 + json.size() + (data.empty() ? 0 : 8 + data.size())));
  word(static_cast<std::uint32_t>(json.size()));
  word(0x4E4F534A);
  out += json;
  if (!data.empty()) {
    word(static_cast<std::uint32_t>(data.size()));
    word(0x004E4942);
    out += data;
  }
  WriteText(file, out);
}
