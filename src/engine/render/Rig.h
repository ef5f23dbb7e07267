#pragma once

#include <glm/glm.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Model.h"
#include "engine/scene/Component.h"

namespace engine {

class Animator;

// The skeleton of a figure. Its joints are no scene objects; where something is to hang on one, an
// anchor object follows it.
class Rig : public Component {
 public:
  void SetModel(std::shared_ptr<const Model> model);
  int FindJoint(std::string_view name) const { return model_ ? model_->Find(name) : -1; }

  // An object that goes with the joint or anchor of that name; null when there is none. Headless it
  // stands where the figure at rest has it.
  GameObject* Anchor(std::string_view name);

  // The matrices of all nodes in this object's space, posed for this frame.
  const std::vector<glm::mat4>& Matrices();
  void UpdateAnchors();

  void OnEnable() override;
  void OnDisable() override;
  static const std::vector<Rig*>& All();

 private:
  void UpdatePose();

  std::shared_ptr<const Model> model_;
  std::vector<JointPose> pose_;
  std::vector<glm::mat4> matrices_;
  int64_t frame_ = -1;
  std::vector<std::pair<int, Ref<GameObject>>> anchors_;
};

}  // namespace engine
