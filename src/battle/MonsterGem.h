#pragma once

#include "battle/Monster.h"

// Is struck for the score: it never strikes back and never breaks.
class MonsterGem : public Monster {
 public:
  bool Hit(const DamagePtr& damageData, Force = {}, float stunTime = 0, bool isAnimate = false,
           bool isPercent = false, bool isTrueDamage = false, bool = false) override {
    return Monster::Hit(damageData, {}, stunTime, isAnimate, isPercent, isTrueDamage);
  }
  void OnAttackHit() override {}
  void OnAttackSkill() override {}
  void Die() override {}

 protected:
  Routine PlayAttack() override { co_await NextFrame(); }
};
