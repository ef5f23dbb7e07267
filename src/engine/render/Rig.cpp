/*
 * Poses a skeleton at most once per frame and moves the anchor objects that hang on its joints. A
 * pose starts from the model's rest values, an Animator on the same object may change it, and it
 * is then turned into matrices relative to the rig's object. Matrices, new anchors and anchor
 * updates all go through that one step, so they agree within a frame.
 */
#include "engine/render/Rig.h"

#include "engine/anim/Animator.h"
#include "engine/render/Gpu.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"

namespace engine {

static std::vector<Rig*> rigs;
const std::vector<Rig*>& Rig::All() { return rigs; }

void Rig::OnEnable() { rigs.push_back(this); }
void Rig::OnDisable() { std::erase(rigs, this); }

void Rig::SetModel(std::shared_ptr<const Model> model) {
  model_ = std::move(model);
  // Frames count from 0, so -1 makes the next request pose the new model even within this frame.
  frame_ = -1;
}

static glm::mat4 Matrix(const JointPose& p) {
  glm::mat3 m = glm::mat3_cast(p.rotation);
  return {glm::vec4(m[0] * p.scale.x, 0), glm::vec4(m[1] * p.scale.y, 0),
          glm::vec4(m[2] * p.scale.z, 0), glm::vec4(p.position, 1)};
}

void Rig::UpdatePose() {
  if (frame_ == Clock::frame || !model_) return;
  frame_ = Clock::frame;
  auto& nodes = model_->nodes;
  pose_.resize(nodes.size());
  for (size_t i = 0; i < nodes.size(); ++i) pose_[i] = nodes[i].rest;
  auto* animator = object->Get<Animator>();
  if (animator && !Gpu::Headless()) animator->Pose(*this, pose_);
  matrices_.resize(nodes.size());
  for (size_t i = 0; i < nodes.size(); ++i) {
    glm::mat4 own = Matrix(pose_[i]);
    // Reads the parent's finished matrix, so the model must list parents before their children.
    matrices_[i] = nodes[i].parent < 0 ? own : matrices_[nodes[i].parent] * own;
  }
}

const std::vector<glm::mat4>& Rig::Matrices() {
  UpdatePose();
  return matrices_;
}

static void Place(GameObject* anchor, const glm::mat4& m) {
  glm::vec3 scale(glm::length(glm::vec3(m[0])), glm::length(glm::vec3(m[1])),
                  glm::length(glm::vec3(m[2])));
  // The floor is for the division only; the anchor still gets the true scale, even 0.
  glm::vec3 safe = glm::max(scale, glm::vec3(1e-6f));
  glm::mat3 turn(glm::vec3(m[0]) / safe.x, glm::vec3(m[1]) / safe.y, glm::vec3(m[2]) / safe.z);
  anchor->SetLocalPlace(glm::vec3(m[3]), glm::normalize(glm::quat_cast(turn)), scale);
}

GameObject* Rig::Anchor(std::string_view name) {
  int joint = FindJoint(name);
  if (joint < 0) return nullptr;
  // An anchor that has been destroyed is passed over, and a new one is made for its joint.
  for (auto& [at, anchor] : anchors_)
    if (at == joint && anchor) return anchor.get();
  auto* anchor = GameObject::Create(std::string(name), object);
  anchor->layer = object->layer;
  anchors_.emplace_back(joint, anchor);
  Place(anchor, Matrices()[joint]);
  return anchor;
}

void Rig::UpdateAnchors() {
  if (anchors_.empty()) return;
  UpdatePose();
  for (auto& [joint, anchor] : anchors_)
    if (anchor) Place(anchor.get(), matrices_[joint]);
}

}  // namespace engine
