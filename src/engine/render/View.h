#pragma once

#include <glm/glm.hpp>
#include <memory>
#include <vector>

#include "engine/render/Model.h"

namespace engine {

class Texture;

// The look of one mesh on the screen.
struct MeshStyle {
  glm::vec4 tint{1};   // alpha below 1 lets shine through
  glm::vec3 flash{0};  // added light
  bool outline = true;
  bool halo = false;  // a light edge around the whole
};

struct QuadVertex {
  glm::vec3 at;
  float add = 0;  // 0 covers, 1 adds its light to what is behind
  glm::vec2 uv;
  glm::u8vec4 colour{255};
};

// What one camera sees of a frame: the components add themselves to it, the renderer draws it.
class View {
 public:
  glm::mat4 viewProjection{1};
  glm::vec3 eye{0}, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
  bool orthographic = false;
  float pixels = 1;     // of one unit at distance 1; anywhere, when orthographic
  float fineSize = 60;  // meshes larger than this many pixels are drawn in full detail
  glm::vec4 planes[6];

  void SetCamera(const glm::mat4& camera, const glm::mat4& projection, int height);
  bool Sees(const glm::vec3& centre, float radius) const;
  // The length of one unit there, on the screen.
  float PixelsAt(const glm::vec3& place) const;

  void AddMesh(const Mesh& mesh, const glm::mat4& world, const MeshStyle& style);
  // `joints` leads from the mesh to the world, one for each joint of its skin.
  void AddSkinned(const Mesh& mesh, const std::vector<glm::mat4>& joints, const MeshStyle& style);
  // Not copied: for large meshes that don't change.
  void AddStill(const Mesh& mesh, const glm::mat4& world, const Texture* texture,
                const MeshStyle& style);
  // Four corners, round the quad. A lower order is drawn first; within one, the far before the
  // near.
  void AddQuad(const QuadVertex* corners, const Texture* texture, int order,
               const glm::vec3& middle);

  struct StillItem {
    const Mesh* mesh;
    glm::mat4 world;
    const Texture* texture;
    MeshStyle style;
  };
  struct QuadItem {
    int order;
    float distance;
    const Texture* texture;
    uint32_t first;
  };
  std::vector<LitVertex> vertices;
  std::vector<uint32_t> solid, outlined, fading, fadingOutlined, haloed;  // indices
  std::vector<StillItem> still;
  std::vector<QuadVertex> quadVertices;
  std::vector<QuadItem> quads;

  void Clear();

 private:
  void AddIndices(const Mesh& mesh, uint32_t first, const MeshStyle& style);
};

}  // namespace engine
