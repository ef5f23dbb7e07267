#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/ClipSet.h"
#include "engine/json/JsonValue.h"

namespace engine {

class GameObject;
class VertexBuffer;
class View;

// How the shaders take a vertex.
struct LitVertex {
  glm::vec3 at;
  glm::i8vec4 normal;
  glm::u8vec4 colour;               // square roots of linear red, green and blue; how much is lit
  glm::u8vec4 flash{0, 0, 0, 255};  // added light; opacity
};

struct Mesh {
  ~Mesh();

  std::vector<LitVertex> vertices;
  std::vector<uint32_t> indices;
  std::vector<glm::vec3> normals;   // what the skinning turns
  std::vector<glm::u8vec4> joints;  // empty when rigid
  std::vector<glm::vec4> weights;   // falling; the first 0 ends them
  std::vector<glm::vec2> uvs;       // empty without a texture
  glm::vec3 centre{0};
  float radius = 0;

  void UpdateBounds();
  // Draws it from a copy on the GPU, for what is large and doesn't change: only the parts that the
  // view sees. Answers the number of triangles.
  int DrawStill(const View& view, const glm::mat4& world) const;

 private:
  struct Cell {
    int first = 0, count = 0;  // of the indices
    glm::vec3 low{1e9f}, high{-1e9f};
  };
  void MakeStill() const;
  mutable std::unique_ptr<VertexBuffer> still_;
  mutable std::vector<Cell> cells_;
};

// A figure, a piece of equipment or a map, as the bake leaves it: nodes, meshes in two details, the
// skin, and the facts of its JSON file. The files hold the right-handed space of glTF; in the game
// x goes to the right of who looks along z, so x is turned round on loading.
class Model {
 public:
  struct Node {
    std::string name;
    int parent;  // stands before its children
    JointPose rest;
  };
  struct Part {
    std::string name;                                  // empty: the figure itself
    std::vector<std::shared_ptr<const Mesh>> details;  // finest first
  };

  std::string path;
  std::vector<Node> nodes;
  std::vector<int> joints;  // nodes, in the order of the skin
  std::vector<glm::mat4> inverseBind;
  std::vector<Part> parts;
  JsonValue facts;  // height, attackRange, ...

  int Find(std::string_view node) const;

  // `path` without its ending, such as "figures/Mon_11101". Kept until Forget; null (and a warning)
  // when missing or damaged. A headless game gets no meshes.
  static std::shared_ptr<const Model> Load(const std::string& path);
  static std::shared_ptr<Model> Parse(std::string_view glb);
  static void Forget();  // what nobody uses
};

// A scene object that shows the model, with each optional part as a child of its name (hidden for
// figures, shown for maps). Figures get a Rig; fighters an Animator and a BlobShadow too. Anchors
// such as "muzzle" are made when first asked for: Rig::Anchor. A map brings its mood with it.
GameObject* Instantiate(const std::shared_ptr<const Model>& model, GameObject* parent = nullptr);
GameObject* Instantiate(const std::string& path,
                        GameObject* parent = nullptr);  // null when missing

}  // namespace engine
