#pragma once

#include <glm/glm.hpp>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Color.h"
#include "engine/render/Model.h"
#include "engine/render/Visual.h"

namespace engine {

class Rig;
class Texture;
struct MeshStyle;

// What all meshes in the world have in common. Every renderer has its own colours.
class ModelRenderer : public Visual {
 public:
  std::vector<std::shared_ptr<const Mesh>> details;  // finest first
  Color baseColor;                                   // tints; alpha fades
  Color color{0, 0, 0, 0};  // a flash: its red, green and blue are added, times its alpha
  bool outline = true;
  bool halo = false;  // a light edge around the whole figure
  float ahead = 0;    // covers what stands up to so much nearer to the camera

 protected:
  const Mesh* PickDetail(const View& view, const glm::vec3& centre, float scale) const;
  MeshStyle Style() const;
  glm::mat4 Ahead(const View& view, const glm::mat4& world) const;
};

// A mesh that moves as a whole.
class MeshRenderer : public ModelRenderer {
 public:
  std::shared_ptr<Texture> texture;  // unlit: its light is baked
  void Draw(View& view) override;
};

// A mesh that follows the joints of a rig: its own, or that of the figure that wears it.
class SkinnedMeshRenderer : public ModelRenderer {
 public:
  void SetRig(Rig* rig, std::shared_ptr<const Model> model);
  // Follows another rig by the names of the joints; those that it lacks stay where the figure's
  // origin is.
  void ChangeBones(Rig* rig);
  Rig* GetRig() const { return rig_.get(); }
  std::vector<std::string> BoneNames() const;
  const std::vector<int>& Bones() const { return bones_; }  // nodes of the rig, -1: none

  void Draw(View& view) override;

 private:
  Ref<Rig> rig_;
  std::shared_ptr<const Model> model_;  // that the mesh came with
  std::vector<int> bones_;
};

}  // namespace engine
