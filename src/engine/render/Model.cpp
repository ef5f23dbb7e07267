/*
 * Turns glTF files into Models, keeps them by path, and builds scene objects from them. Parse
 * lists the nodes with parents first, mirrors x in poses, skin and meshes alike, and gathers mesh
 * nodes into parts by name. Load adds the facts of the JSON file and remembers what succeeded;
 * Instantiate then chooses between skinned and rigid renderers by whether the model has joints. A
 * mesh drawn as scenery makes its GPU copy at the first DrawStill, sorted into cells that can be
 * skipped separately.
 */
#include "engine/render/Model.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <unordered_map>

#include "engine/anim/Animator.h"
#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/Gltf.h"
#include "engine/render/Gpu.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rig.h"
#include "engine/render/View.h"
#include "engine/scene/GameObject.h"
#include "engine/storage/Files.h"

namespace engine {

Mesh::~Mesh() = default;

// The sphere sits about the middle of the bounding box, so it holds every vertex but needn't be
// the smallest. Without vertices the two limits cancel out: centre and radius are 0.
void Mesh::UpdateBounds() {
  glm::vec3 low(1e9f), high(-1e9f);
  for (auto& v : vertices) low = glm::min(low, v.at), high = glm::max(high, v.at);
  centre = (low + high) * 0.5f;
  radius = 0;
  for (auto& v : vertices) radius = std::max(radius, glm::distance(v.at, centre));
}

void Mesh::MakeStill() const {
  struct Textured {
    LitVertex lit;
    glm::vec2 uv;
  };
  using Kind = VertexBuffer::Kind;
  // Offsets into LitVertex hold for Textured as well, because `lit` is its first member.
  still_ = std::make_unique<VertexBuffer>(
      int(sizeof(Textured)),
      std::vector<VertexBuffer::Attribute>{{0, 3, Kind::Float, offsetof(LitVertex, at)},
                                           {1, 4, Kind::Byte, offsetof(LitVertex, normal), true},
                                           {2, 4, Kind::UByte, offsetof(LitVertex, colour), true},
                                           {3, 4, Kind::UByte, offsetof(LitVertex, flash), true},
                                           {4, 2, Kind::Float, offsetof(Textured, uv)}});
  std::vector<Textured> all(vertices.size());
  for (size_t i = 0; i < all.size(); ++i)
    all[i] = {vertices[i], uvs.empty() ? glm::vec2(0) : uvs[i]};
  still_->SetVertices(all.data(), all.size());

  // Triangles by where they are, so that a map costs only what is seen of it.
  constexpr float kCell = 8;
  // Ordered by z, then x: neighbours along x follow one another in the index buffer, and DrawStill
  // can join them into one call.
  std::map<std::pair<int, int>, std::vector<uint32_t>> places;
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    const glm::vec3& at = vertices[indices[i]].at;
    // A triangle belongs to the cell of its first corner. floor, unlike a plain cast, keeps both
    // sides of 0 apart: x = -3 falls in cell -1 and x = 3 in cell 0.
    auto& to = places[{int(std::floor(at.z / kCell)), int(std::floor(at.x / kCell))}];
    to.insert(to.end(), &indices[i], &indices[i] + 3);
  }
  std::vector<uint32_t> sorted;
  for (auto& [place, own] : places) {
    Cell cell;
    cell.first = int(sorted.size());
    cell.count = int(own.size());
    // A triangle may reach over the edge of its cell, so the bounds come from its vertices and not
    // from the grid.
    for (uint32_t index : own) {
      cell.low = glm::min(cell.low, vertices[index].at);
      cell.high = glm::max(cell.high, vertices[index].at);
    }
    sorted.insert(sorted.end(), own.begin(), own.end());
    cells_.push_back(cell);
  }
  still_->SetIndices(sorted);
}

// Joins visible cells that lie side by side in the index buffer. With three cells of 30 indices
// and the middle one unseen, it draws 0 to 30, then 60 to 90. The vertex buffer is made at the
// first call, so later changes to the vertices don't show. The scale is read from the x axis
// alone, which counts on even scaling.
int Mesh::DrawStill(const View& view, const glm::mat4& world) const {
  if (!still_) MakeStill();
  int drawn = 0, first = 0, count = 0;
  float scale = glm::length(glm::vec3(world[0]));
  for (auto& cell : cells_) {
    glm::vec3 middle(world * glm::vec4((cell.low + cell.high) * 0.5f, 1));
    if (!view.Sees(middle, glm::distance(cell.low, cell.high) * 0.5f * scale)) continue;
    if (first + count != cell.first) {
      still_->Draw(first, count);
      first = cell.first, count = 0;
    }
    count += cell.count;
    drawn += cell.count / 3;
  }
  // The last run is still open when the loop ends; its count is 0 if nothing was seen.
  still_->Draw(first, count);
  return drawn;
}

int Model::Find(std::string_view node) const {
  for (size_t i = 0; i < nodes.size(); ++i)
    if (nodes[i].name == node) return int(i);
  return -1;
}

static glm::i8vec4 PackNormal(const glm::vec3& n) {
  return glm::i8vec4(glm::round(glm::vec4(n, 0) * 127.0f));
}

// Puts the weights in falling order, so that skinning may stop at the first 0.
static void SortWeights(glm::u8vec4& joints, glm::vec4& weights) {
  // An insertion sort; joints move along with their weights, or the pairs would come apart.
  for (int i = 1; i < 4; ++i)
    for (int k = i; k > 0 && weights[k] > weights[k - 1]; --k) {
      std::swap(weights[k], weights[k - 1]);
      std::swap(joints[k], joints[k - 1]);
    }
  // Makes the sum 1 again: 0.6 and 0.2 become 0.75 and 0.25. Weights that are all 0 stay so,
  // rather than being divided by 0.
  float sum = weights.x + weights.y + weights.z + weights.w;
  if (sum > 0) weights /= sum;
}

// Joins all primitives of a glTF mesh into one. Their indices count from 0 within each primitive,
// hence `first`, the number of vertices already there.
static std::shared_ptr<Mesh> ReadMesh(const tinygltf::Model& gltf, const tinygltf::Mesh& from,
                                      const glm::mat4& place) {
  auto mesh = std::make_shared<Mesh>();
  for (auto& primitive : from.primitives) {
    uint32_t first = uint32_t(mesh->vertices.size());
    auto read = [&](const char* name) {
      auto found = primitive.attributes.find(name);
      return found == primitive.attributes.end() ? GltfNumbers{} : GltfNumbers(gltf, found->second);
    };
    GltfNumbers at = read("POSITION"), normal = read("NORMAL"), colour = read("COLOR_0"),
                joints = read("JOINTS_0"), weights = read("WEIGHTS_0"), uv = read("TEXCOORD_0");
    glm::mat3 turn(place);
    for (size_t i = 0; i < at.count; ++i) {
      LitVertex v;
      v.at = glm::vec3(place * glm::vec4(at.Vec3(i), 1));
      // Mirrored after `place`, which is still in the file's space. Mirroring also turns the
      // winding of the triangles round; the indices keep the file's order.
      v.at.x = -v.at.x;
      glm::vec3 n = normal.count ? turn * normal.Vec3(i) : glm::vec3(0, 1, 0);
      n.x = -n.x;
      // The tiny step up saves a normal of length 0 from a division by 0: it becomes (0, 1, 0).
      n = glm::normalize(n + glm::vec3(0, 1e-12f, 0));
      v.normal = PackNormal(n);
      glm::vec4 c = colour.count ? colour.Vec4(i, 1) : glm::vec4(1);
      // The square root spends more of the 256 steps on dark colours: linear 0.04 is stored as 51
      // instead of 10. Alpha is stored as it is.
      v.colour = glm::u8vec4(
          glm::round(glm::vec4(glm::sqrt(glm::clamp(glm::vec3(c), 0.0f, 1.0f)), c.a) * 255.0f));
      mesh->vertices.push_back(v);
      mesh->normals.push_back(n);
      if (joints.count) {
        glm::u8vec4 bones(joints.Vec4(i, 0));
        glm::vec4 shares = weights.Vec4(i, 0);
        SortWeights(bones, shares);
        mesh->joints.push_back(bones);
        mesh->weights.push_back(shares);
      }
      if (uv.count) mesh->uvs.push_back({uv.Get(i, 0), uv.Get(i, 1)});
    }
    if (primitive.indices >= 0) {
      GltfNumbers indices(gltf, primitive.indices);
      for (size_t i = 0; i < indices.count; ++i)
        mesh->indices.push_back(first + uint32_t(indices.Get(i, 0)));
    } else {
      for (uint32_t i = 0; i < at.count; ++i) mesh->indices.push_back(first + i);
    }
  }
  mesh->UpdateBounds();
  return mesh;
}

// Uses three tables by the file's node numbers: parentOf, placeOf (the number in the model) and
// places (the matrix from the node to the file's root).
std::shared_ptr<Model> Model::Parse(std::string_view glb) {
  tinygltf::Model gltf;
  if (!ReadGltf(glb, gltf)) return nullptr;
  auto model = std::make_shared<Model>();

  // Parents first, whatever order the file has.
  std::vector<int> parentOf(gltf.nodes.size(), -1), placeOf(gltf.nodes.size(), -1), order;
  for (size_t i = 0; i < gltf.nodes.size(); ++i)
    for (int child : gltf.nodes[i].children) parentOf[child] = int(i);
  for (size_t i = 0; i < gltf.nodes.size(); ++i)
    if (parentOf[i] < 0) order.push_back(int(i));
  // The list grows while it is walked, which is why it goes by index. Each node brings its
  // children in after itself, so a parent's placeOf and matrix are ready when a child needs them.
  for (size_t i = 0; i < order.size(); ++i)
    for (int child : gltf.nodes[order[i]].children) order.push_back(child);

  std::vector<glm::mat4> places(gltf.nodes.size(), glm::mat4(1));  // in the file's own space
  for (int id : order) {
    auto& node = gltf.nodes[id];
    Node made{node.name, parentOf[id] < 0 ? -1 : placeOf[parentOf[id]], {}};
    auto &t = node.translation, &r = node.rotation, &s = node.scale;
    glm::mat4 own(1);
    if (t.size() == 3) {
      own = glm::translate(own, glm::vec3(t[0], t[1], t[2]));
      made.rest.position = {-t[0], t[1], t[2]};
    }
    if (r.size() == 4) {
      own = own * glm::mat4_cast(glm::quat(float(r[3]), float(r[0]), float(r[1]), float(r[2])));
      // Mirroring x keeps the turn about x and reverses those about y and z. The matrix `own`
      // stays unmirrored, as ReadMesh mirrors the finished vertices.
      made.rest.rotation = glm::quat(float(r[3]), float(r[0]), -float(r[1]), -float(r[2]));
    }
    if (s.size() == 3) {
      made.rest.scale = {s[0], s[1], s[2]};
      own = glm::scale(own, made.rest.scale);
    }
    places[id] = parentOf[id] < 0 ? own : places[parentOf[id]] * own;
    placeOf[id] = int(model->nodes.size());
    model->nodes.push_back(std::move(made));
  }

  if (!gltf.skins.empty()) {
    auto& skin = gltf.skins[0];
    GltfNumbers inverse;
    if (skin.inverseBindMatrices >= 0) inverse = GltfNumbers(gltf, skin.inverseBindMatrices);
    for (size_t i = 0; i < skin.joints.size(); ++i) {
      model->joints.push_back(placeOf[skin.joints[i]]);
      // Stays the identity when the skin has no inverse bind matrices.
      glm::mat4 m(1);
      for (int k = 0; k < 16 && inverse.count; ++k) {
        // Mirroring on both sides of a matrix changes the sign where either the row or the column
        // is x, but not both. The numbers go column by column: k = 12, the shift along x, is
        // turned; k = 0 is turned twice and so stays.
        bool turned = (k % 4 == 0) != (k / 4 == 0);  // x on one side only
        m[k / 4][k % 4] = turned ? -inverse.Get(i, k) : inverse.Get(i, k);
      }
      model->inverseBind.push_back(m);
    }
  }

  for (size_t i = 0; i < gltf.nodes.size(); ++i) {
    auto& node = gltf.nodes[i];
    if (node.mesh < 0) continue;
    std::string name = node.name;
    // "goldWing.lod0" becomes "goldWing", and a bare "lod0" becomes the empty name of the figure
    // itself. Details are added as the nodes come, so the file must have the finer one first.
    if (size_t at = name.rfind("lod"); at != std::string::npos)
      name.resize(at > 0 ? at - 1 : 0);  // "goldWing.lod0"
    auto part = std::find_if(model->parts.begin(), model->parts.end(),
                             [&](const Part& p) { return p.name == name; });
    // Made in a headless game too, with no details, so that Instantiate creates the same children
    // there.
    if (part == model->parts.end()) part = model->parts.insert(part, Part{name, {}});
    // A skinned mesh goes where its joints are, not where its node is.
    if (!Gpu::Headless())
      part->details.push_back(
          ReadMesh(gltf, gltf.meshes[node.mesh], node.skin >= 0 ? glm::mat4(1) : places[i]));
  }
  return model;
}

static std::unordered_map<std::string, std::shared_ptr<const Model>> loaded;

std::shared_ptr<const Model> Model::Load(const std::string& path) {
  auto found = loaded.find(path);
  if (found != loaded.end()) return found->second;
  auto bytes = Files::ReadResource(path + ".glb");
  auto model = bytes ? Parse(*bytes) : nullptr;
  if (!model) {
    LogWarning("no model %s", path.c_str());
    return nullptr;  // not remembered: its bundle may still come
  }
  model->path = path;
  if (auto facts = Files::ReadResource(path + ".json")) model->facts = JsonValue::Parse(*facts);
  loaded[path] = model;
  return model;
}

void Model::Forget() {
  // A count of 1 means that the table itself is the last owner.
  std::erase_if(loaded, [](auto& entry) { return entry.second.use_count() == 1; });
}

GameObject* Instantiate(const std::shared_ptr<const Model>& model, GameObject* parent) {
  if (!model) return nullptr;
  // "figures/Mon_11101" is called "Mon_11101". Without a slash, npos + 1 wraps to 0 and the whole
  // path is taken.
  auto* made = GameObject::Create(model->path.substr(model->path.rfind('/') + 1), parent, false);
  if (parent) made->layer = parent->layer;
  bool skinned = !model->joints.empty();
  Rig* rig = nullptr;
  if (skinned) {
    rig = made->Add<Rig>();
    rig->SetModel(model);
  }
  for (auto& part : model->parts) {
    auto* node = made;
    if (!part.name.empty()) {
      // Scenery of other moods waits for the game to choose it, as do a figure's extras.
      node = GameObject::Create(part.name, made, !skinned && !part.name.starts_with("mood"));
      node->layer = made->layer;
    }
    if (skinned) {
      auto* renderer = node->Add<SkinnedMeshRenderer>();
      renderer->details = part.details;
      // Extras follow the figure's own rig at first; ChangeBones can move them to another.
      renderer->SetRig(rig, model);
    } else {
      auto* renderer = node->Add<MeshRenderer>();
      renderer->details = part.details;
      renderer->outline = part.name.empty();
      // Texture coordinates mark a mesh with baked light, whose picture lies beside the model
      // under the same path.
      if (!part.details.empty() && !part.details[0]->uvs.empty())
        renderer->texture = Texture::Load(model->path + ".jpg", TextureFilter::Mipmaps);
    }
  }
  if (skinned && model->facts.Has("characterRange")) {
    auto* animator = made->Add<Animator>();
    animator->clips = ClipSet::Load("skeletons/" + model->facts["skeleton"].Text());
    auto* shadow = made->Add<BlobShadow>();
    shadow->radius = float(model->facts["modelDiameter"].Double(2)) * 0.6f;
  }
  if (model->facts.Has("mood")) {
    // Back to the defaults first: Read leaves alone what the JSON lacks, and the last map's values
    // would linger.
    Renderer::mood = Mood();
    Renderer::mood.Read(model->facts["mood"]);
  }
  // Switched on last, when rig, renderers and clips are in place.
  made->SetActive(true);
  return made;
}

GameObject* Instantiate(const std::string& path, GameObject* parent) {
  return Instantiate(Model::Load(path), parent);
}

}  // namespace engine
