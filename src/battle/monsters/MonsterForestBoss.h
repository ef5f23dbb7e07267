#pragma once

#include "battle/monsters/MonsterRaid.h"
#include "foundation/core/Sounds.h"

// The giant at the end of each wave of the forest.
class MonsterForestBoss : public MonsterRaid {
 public:
  void OnAttackHit() override;
  void OnAttackSkill() override { Strike(SoundFX::sfx_monster_boss_skill, true); }

 protected:
  Routine PlayAttack() override;

 private:
  void Strike(SoundFX sound, bool isAnimate);
};
