#pragma once

#include "battle/monsters/Monster.h"

// Goes for the tower of the frozen valley and minds nobody else.
class MonsterFrozen : public Monster {
 public:
  void Tick() override;

 protected:
  DamagePtr RollHit() override;
  Routine PlayDie() override;
};
