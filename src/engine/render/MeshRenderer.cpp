/*
 * Hands meshes to the view, once they are found to be visible and a detail is picked by their size
 * on the screen. A rigid mesh goes with the matrix of its object; a skinned one goes with a matrix
 * for each of its bones, put together from the rig's current pose and the model's inverse bind
 * matrices. SetRig has to come before a skinned mesh draws, as it ties bones to joints by name.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/render/Rig.h"
#include "engine/render/View.h"
#include "engine/scene/GameObject.h"

namespace engine {

// The largest of the three axes' scales, so that a bounding sphere still holds the mesh when it is
// stretched unevenly.
static float ScaleOf(const glm::mat4& m) {
  return std::sqrt(std::max({glm::dot(m[0], m[0]), glm::dot(m[1], m[1]), glm::dot(m[2], m[2])}));
}

const Mesh* ModelRenderer::PickDetail(const View& view, const glm::vec3& centre,
                                      float scale) const {
  if (details.size() < 2) return details.empty() ? nullptr : details[0].get();
  // The diameter in pixels. Details beyond the second are not used.
  float size = 2 * details[0]->radius * scale * view.PixelsAt(centre);
  return details[size > view.fineSize ? 0 : 1].get();
}

MeshStyle ModelRenderer::Style() const {
  return {{baseColor.r, baseColor.g, baseColor.b, baseColor.a},
          glm::vec3(color.r, color.g, color.b) * color.a,
          outline,
          halo};
}

// Nearer to the eye and smaller by as much: it looks the same.
glm::mat4 ModelRenderer::Ahead(const View& view, const glm::mat4& world) const {
  const float distance = glm::dot(glm::vec3(world[3]) - view.eye, view.forward);
  // With `ahead` 1 at depth 10 the share is 0.9: the origin comes to depth 9 and the size shrinks
  // to 0.9, which cancels out in perspective. An orthographic view wouldn't cancel the shrinking.
  if (ahead <= 0 || view.orthographic || distance < 2 * ahead) return world;
  const float share = 1 - ahead / distance;
  glm::mat4 moved = world * share;
  moved[3] = glm::vec4(glm::mix(view.eye, glm::vec3(world[3]), share), 1);
  return moved;
}

void MeshRenderer::Draw(View& view) {
  if (details.empty() || baseColor.a <= 0) return;
  const glm::mat4& world = object->WorldMatrix();
  glm::vec3 centre(world * glm::vec4(details[0]->centre, 1));
  float scale = ScaleOf(world);
  if (!view.Sees(centre, details[0]->radius * scale)) return;
  const Mesh* mesh = PickDetail(view, centre, scale);
  // Scenery has no outline, and doesn't change.
  if (texture || !outline)
    view.AddStill(*mesh, world, texture.get(), Style());
  else
    view.AddMesh(*mesh, Ahead(view, world), Style());
}

void SkinnedMeshRenderer::SetRig(Rig* rig, std::shared_ptr<const Model> model) {
  model_ = std::move(model);
  ChangeBones(rig);
}

void SkinnedMeshRenderer::ChangeBones(Rig* rig) {
  rig_ = rig;
  bones_.clear();
  // Joints not found keep their place as -1, since bones_ and the model's inverseBind share their
  // indices.
  for (auto& name : BoneNames()) bones_.push_back(rig ? rig->FindJoint(name) : -1);
}

std::vector<std::string> SkinnedMeshRenderer::BoneNames() const {
  std::vector<std::string> names;
  if (model_)
    for (int joint : model_->joints) names.push_back(model_->nodes[joint].name);
  return names;
}

void SkinnedMeshRenderer::Draw(View& view) {
  if (!rig_ || details.empty() || baseColor.a <= 0) return;
  const glm::mat4& world = rig_->object->WorldMatrix();
  // Clips move a figure about its place: room for that.
  float scale = ScaleOf(world) * ScaleOf(rig_->Matrices()[0]);
  // The sphere is tested about the figure's origin, not the mesh's centre, so it grows by the
  // distance between them.
  float radius = details[0]->radius + glm::length(details[0]->centre);
  if (!view.Sees(glm::vec3(world[3]), radius * scale * 1.3f)) return;

  auto& matrices = rig_->Matrices();
  const glm::mat4 shown = Ahead(view, world);
  // Shared by all skinned renderers to spare an allocation: its contents last until the next one
  // draws.
  static std::vector<glm::mat4> joints;
  joints.resize(bones_.size());
  for (size_t i = 0; i < bones_.size(); ++i)
    joints[i] = bones_[i] < 0 ? shown : shown * matrices[bones_[i]] * model_->inverseBind[i];
  view.AddSkinned(*PickDetail(view, glm::vec3(world[3]), scale), joints, Style());
}

}  // namespace engine
