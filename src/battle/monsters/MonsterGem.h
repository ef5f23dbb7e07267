#pragma once

#include "battle/BattleMap.h"
#include "battle/monsters/Monster.h"

// Is struck for the score: it never strikes back and never breaks.
class MonsterGem : public Monster {
 public:
  bool Hit(const DamagePtr& damageData, Force = {}, float stunTime = 0, bool isAnimate = false,
           bool isPercent = false, bool isTrueDamage = false, bool = false) override {
    if (invincibleTime > 0) return Monster::Hit(damageData);
    damageData->isHeroDamage = false;
    const bool killed = Monster::Hit(damageData, {}, stunTime, isAnimate, isPercent, isTrueDamage);
    // Its damage counts twice: once as a monster's, once as the score's.
    if (auto* map = CurrentMap()) map->AddDamage(damageData->realDamage, nullptr);
    return killed;
  }
  void OnAttackHit() override {}
  void OnAttackSkill() override {}
  void Die() override {}

 protected:
  Routine PlayAttack() override { co_await NextFrame(); }
};
