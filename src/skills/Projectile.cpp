/*
 * Flies its object toward a target on every tick and, on arrival, hits it with the damage from
 * Init; isLive keeps Tick idle before Init and after the end.
 */
#include "skills/Projectile.h"

#include "battle/Character.h"
#include "engine/math/Rotation.h"

void Projectile::Init(std::shared_ptr<DamageData> damageData, Character* at) {
  damage = std::move(damageData);
  target = at;
  isLive = true;
}

bool Projectile::FlyToTarget(float speed) {
  if (!target || target->GetState() == CharacterState::DEAD) {
    isLive = false;
    Destroy(object);
    return false;
  }
  const glm::vec3 goal = target->Position();
  const glm::vec3 now = MoveTowards(object->Position(), goal, speed * Clock::delta);
  if (goal != object->Position()) object->SetRotation(LookRotation(goal - object->Position()));
  object->SetPosition(now);
  const glm::vec3 left = goal - now;
  // A squared distance: arrived means within 1e-5 units of the goal, without a square root.
  return glm::dot(left, left) < 1e-10f;
}

void Projectile::Tick() {
  if (!isLive || !FlyToTarget(90)) return;
  target->Hit({damage});
  isLive = false;
  Destroy(object);
}
