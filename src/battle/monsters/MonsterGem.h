#pragma once

#include "battle/BattleMap.h"
#include "battle/monsters/Monster.h"

// Is struck for the score: it never strikes back and never breaks.
class MonsterGem : public Monster {
 public:
  bool Hit(const Blow& blow) override {
    if (invincibleTime > 0) return Monster::Hit({blow.damage});
    blow.damage->isHeroDamage = false;
    Blow still = blow;
    still.push = {};
    const bool killed = Monster::Hit(still);
    // Its damage counts twice: once as a monster's, once as the score's.
    if (auto* map = CurrentMap()) map->AddDamage(blow.damage->realDamage, nullptr);
    return killed;
  }
  void OnAttackHit() override {}
  void OnAttackSkill() override {}
  void Die() override {}

 protected:
  Routine PlayAttack() override { co_await NextFrame(); }
};
