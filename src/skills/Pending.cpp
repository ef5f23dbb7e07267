#include "foundation/core/NotBuilt.h"
#include "skills/EffectTemplates.h"

GameObject* CreateEffect(const std::string&, GameObject*, const glm::vec3&, const glm::quat&) {
  NotBuilt("make the effect of a skill");
  return nullptr;
}
