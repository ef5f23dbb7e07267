#pragma once

#include <functional>

#include "skills/InGameSkillEffectHeroes.h"

// Six charges, each at another enemy.
class InGameSkillEffectHeroesGuanyu : public InGameSkillEffectHeroes {
 public:
  void Start() override;
  // Strikes the monster. `next` gets the next target, or null after the last.
  void DecreaseHitCount(Character* monster, const std::function<void(Character*)>& next);

  int charges = 0;
};
