#pragma once

#include <vector>

#include "engine/engine.h"

struct ParticleHit {
  glm::vec3 place, normal;
};

// Leaves something for a while wherever the particles of an effect strike.
class InGameSkillGateInstance : public Component {
 public:
  void OnParticleCollision(const std::vector<ParticleHit>& hits);

  std::function<GameObject*(GameObject* parent)> gateInstance;  // makes one
  float DestroyTimeDelay = 5;

 private:
  Routine End(Ref<GameObject> what, float seconds);
};
