/*
 * Leaves an object at each particle hit, turned along the surface normal, and removes these and
 * then the effect after a delay.
 */
#include "skills/InGameSkillGateInstance.h"

#include "engine/math/Rotation.h"

void InGameSkillGateInstance::OnParticleCollision(const std::vector<ParticleHit>& hits) {
  for (const ParticleHit& hit : hits) {
    GameObject* left = gateInstance ? gateInstance(object) : nullptr;
    if (!left) continue;
    left->SetPosition(hit.place);
    left->SetRotation(LookRotation(hit.normal));
    StartRoutine(End(left, DestroyTimeDelay));
  }
  // Half a second after the rest: 5.5 with the default 5.
  StartRoutine(End(object, DestroyTimeDelay + 0.5f));
}

Routine InGameSkillGateInstance::End(Ref<GameObject> what, float seconds) {
  co_await WaitSeconds{seconds};
  if (what) Destroy(what.get());
}
