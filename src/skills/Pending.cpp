/*
 * Reports each of these calls through NotBuilt and does no work of its own.
 */
#include "foundation/core/NotBuilt.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeal.h"
#include "skills/InGameSkillEffectHeroesGuanyu.h"

GameObject* CreateEffect(const std::string&, GameObject*, const glm::vec3&, const glm::quat&) {
  NotBuilt("make the effect of a skill");
  return nullptr;
}

void InGameSkillEffectHeal::Tick() { NotBuilt("end a healing light"); }

void InGameSkillEffectHeroesGuanyu::DecreaseHitCount(Character*,
                                                     const std::function<void(Character*)>& next) {
  NotBuilt("strike with a charge");
  // Null tells the caller that no target is left, so it is not kept waiting for one.
  next(nullptr);
}
