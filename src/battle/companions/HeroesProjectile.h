#pragma once

#include "skills/Projectile.h"

struct HeroData;

// A companion's shot. The damage is rolled when it arrives.
class HeroesProjectile : public Projectile {
 public:
  using Projectile::Init;
  void Init(Character* attacker, std::shared_ptr<HeroData> data, Character* target, float bossAtk);
  void Tick() override;

  Ref<Character> attacker;
  std::shared_ptr<HeroData> heroesData;
  float bossAtk = 0;
};
