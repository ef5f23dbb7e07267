#pragma once

#include "battle/monsters/Monster.h"

// A bud of the spring garden: stands in its bed, takes whatever comes, hides when it has had enough
// and opens again in a later wave.
class MonsterSpring : public Monster {
 public:
  void InitDie();  // hidden until its first wave
  void Rebirth();  // open to blows once it stands
  bool IsHidden() const { return animController && animController->State() == AnimState::HIDE; }

  // Never tells an attacker that it was felled.
  bool Hit(const Blow& blow) override;
  void Die() override;
  void OnAttackHit() override {}
  void OnAttackSkill() override {}
  void OnKnockback() override;  // it shoots up and shoves those about
  void OnDie() override;
  void Tick() override { UpdateHpBar(); }

  float knockbackDistance = 20;  // of those who don't fight
  Ref<GameObject> dieEffect;

 protected:
  Routine StartUp() override { return Character::StartUp(); }
  Routine PlayDie() override;
  void LookAt() override {}

 private:
  Routine PlayRebirth();
  Routine PlayHit();
};
