#pragma once

#include "battle/companions/Heroes.h"

// The giant that a transformation makes: strikes all around its target.
class HeroesMonkeyKing : public Heroes {
 public:
  void OnAttackHit() override;
  void OnAttackSkill() override {}  // the transformation strikes
  void HandleAutoSKill() override;  // and begins anew when the cooldown is over
  bool forceMove = false;           // it moves the giant

 protected:
  float StepLength() const override;
  void LookAt() override;
};

// Shoots three at once while its skill goes on.
class HeroesUniqueElf : public Heroes {
 public:
  void OnAttackHit() override;
  bool forceMove = false;

 private:
  Routine ContinueAtk();
};

// Its cooldown waits for the end of its skill.
class HeroesUniqueNinja : public Heroes {
 public:
  void OnAttackHit() override;
  void HandleAutoSKill() override;
  bool forceMove = false;
};
