/*
 * Collects what one camera sees as lists ready for drawing. SetCamera comes first, since the
 * visibility test, sizes on the screen and quad distances depend on it. Moving meshes are
 * transformed here into one shared vertex list, with their indices sorted into lists by style,
 * while still meshes are only noted by pointer. Clear empties the lists but leaves the camera
 * values.
 */
#include "engine/render/View.h"

#include <algorithm>
#include <cmath>

namespace engine {

void View::SetCamera(const glm::mat4& camera, const glm::mat4& projection, int height) {
  glm::mat4 view = glm::inverse(camera);
  viewProjection = projection * view;
  eye = glm::vec3(camera[3]);
  right = glm::vec3(camera[0]);
  up = glm::vec3(camera[1]);
  forward = glm::vec3(camera[2]);
  // The last element is 0 in a perspective projection and 1 in an orthographic one.
  orthographic = projection[3][3] != 0;
  // With a vertical view of 60 degrees and a height of 1080 this is 1.732 * 0.5 * 1080, about 935
  // pixels.
  pixels = projection[1][1] * 0.5f * float(height);
  glm::mat4 rows = glm::transpose(viewProjection);
  for (int i = 0; i < 6; ++i) {
    // Inside means -w <= x <= w, likewise for y and z, so each row added to or taken from the last
    // gives a plane whose inner side is positive. Dividing by the normal's length makes its result
    // a distance in world units, comparable with a radius.
    glm::vec4 plane = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
    planes[i] = plane / glm::length(glm::vec3(plane));
  }
}

bool View::Sees(const glm::vec3& centre, float radius) const {
  for (auto& plane : planes)
    if (glm::dot(glm::vec3(plane), centre) + plane.w < -radius) return false;
  return true;
}

float View::PixelsAt(const glm::vec3& place) const {
  // The floor keeps places beside or behind the eye from giving an infinite or negative size.
  return orthographic ? pixels : pixels / std::max(glm::dot(place - eye, forward), 0.01f);
}

void View::Clear() {
  vertices.clear();
  solid.clear(), outlined.clear(), fading.clear(), fadingOutlined.clear(), haloed.clear();
  still.clear();
  quadVertices.clear();
  quads.clear();
}

// A mesh counts its indices from 0; `first` shifts them to its place in the shared list, so index
// 3 of a mesh that starts at 100 becomes 103. Outlines follow the solid or fading split, and a
// halo is for solid meshes alone.
void View::AddIndices(const Mesh& mesh, uint32_t first, const MeshStyle& style) {
  auto add = [&](std::vector<uint32_t>& to) {
    size_t at = to.size();
    to.resize(at + mesh.indices.size());
    for (uint32_t index : mesh.indices) to[at++] = first + index;
  };
  bool solidOne = style.tint.a >= 0.999f;
  add(solidOne ? solid : fading);
  if (style.outline) add(solidOne ? outlined : fadingOutlined);
  if (style.halo && solidOne) add(haloed);
}

namespace {

// Four numbers at once.
using Four = float __attribute__((vector_size(16)));

struct Columns {
  Four x, y, z, w;
};
Columns Load(const glm::mat4& m) {
  Columns c;
  // Relies on a glm matrix being sixteen floats in a row, column after column.
  std::memcpy(&c, &m, sizeof c);
  return c;
}

void Place(const Columns& m, const glm::vec3& at, const glm::vec3& normal, LitVertex& to) {
  Four p = m.x * at.x + m.y * at.y + m.z * at.z + m.w;
  // Leaves out the last column, because a direction must not be moved.
  Four n = m.x * normal.x + m.y * normal.y + m.z * normal.z;
  to.at = {p[0], p[1], p[2]};
  Four square = n * n;
  // Scales the normal to length 127 to fill a signed byte; the tiny term avoids dividing by 0 for
  // an empty normal.
  float scale = 127.0f / std::sqrt(square[0] + square[1] + square[2] + 1e-20f);
  n *= scale;
  to.normal = {int8_t(n[0]), int8_t(n[1]), int8_t(n[2]), 0};
}

void Colour(const MeshStyle& style, LitVertex* to, size_t count) {
  glm::u8vec4 flash(glm::clamp(glm::vec4(style.flash, style.tint.a), 0.0f, 1.0f) * 255.0f);
  // Fixed point with 256 as 1. A tint of 1.5 is 384, so a colour of 200 becomes 300 and is capped
  // at 255.
  glm::ivec3 tint(glm::clamp(glm::vec3(style.tint), 0.0f, 4.0f) * 256.0f);
  bool tinted = tint != glm::ivec3(256);
  for (size_t i = 0; i < count; ++i) {
    to[i].flash = flash;
    if (tinted)
      for (int c = 0; c < 3; ++c)
        to[i].colour[c] = uint8_t(std::min(to[i].colour[c] * tint[c] >> 8, 255));
  }
}

}  // namespace

void View::AddMesh(const Mesh& mesh, const glm::mat4& world, const MeshStyle& style) {
  size_t first = vertices.size(), count = mesh.vertices.size();
  vertices.resize(first + count);
  // Taken only after the resize, which may move the whole list.
  LitVertex* to = &vertices[first];
  Columns m = Load(world);
  for (size_t i = 0; i < count; ++i) {
    to[i].colour = mesh.vertices[i].colour;
    Place(m, mesh.vertices[i].at, mesh.normals[i], to[i]);
  }
  Colour(style, to, count);
  AddIndices(mesh, uint32_t(first), style);
}

void View::AddSkinned(const Mesh& mesh, const std::vector<glm::mat4>& joints,
                      const MeshStyle& style) {
  size_t first = vertices.size(), count = mesh.vertices.size();
  vertices.resize(first + count);
  LitVertex* to = &vertices[first];
  const glm::mat4* matrices = joints.data();
  for (size_t i = 0; i < count; ++i) {
    const glm::u8vec4& bones = mesh.joints[i];
    const glm::vec4& weights = mesh.weights[i];
    Columns m = Load(matrices[bones[0]]);
    // With no second weight the first joint counts in full, whatever its weight. Weights must be
    // packed to the front, as the loop below stops at the first that is 0.
    if (weights[1] > 0) {
      m.x *= weights[0], m.y *= weights[0], m.z *= weights[0], m.w *= weights[0];
      for (int k = 1; k < 4 && weights[k] > 0; ++k) {
        Columns more = Load(matrices[bones[k]]);
        float w = weights[k];
        m.x += more.x * w, m.y += more.y * w, m.z += more.z * w, m.w += more.w * w;
      }
    }
    to[i].colour = mesh.vertices[i].colour;
    Place(m, mesh.vertices[i].at, mesh.normals[i], to[i]);
  }
  Colour(style, to, count);
  AddIndices(mesh, uint32_t(first), style);
}

void View::AddStill(const Mesh& mesh, const glm::mat4& world, const Texture* texture,
                    const MeshStyle& style) {
  // The mesh and texture must outlive this entry, as only their pointers are kept.
  still.push_back({&mesh, world, texture, style});
}

void View::AddQuad(const QuadVertex* corners, const Texture* texture, int order,
                   const glm::vec3& middle) {
  // Notes the start of the corners before they are appended, so `first` points at this quad's own
  // four.
  quads.push_back({order, glm::dot(middle - eye, forward), texture, uint32_t(quadVertices.size())});
  quadVertices.insert(quadVertices.end(), corners, corners + 4);
}

}  // namespace engine
