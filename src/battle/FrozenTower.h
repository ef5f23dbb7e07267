#pragma once

#include "battle/Character.h"

// What the frozen valley defends: a few hit points, more by the player's levels.
class FrozenTower : public Character {
 public:
  bool Hit(const Blow& blow) override;
  float HpRate() const override { return maxTowerHp > 0 ? currentTowerHp / maxTowerHp : 0; }
  void UpgradeTowerHp();  // what it has lost stays lost
  void ForceDie() { Die(); }
  void ShowUI() { SetBodyColor({}); }
  virtual Routine PlayShow(bool isInvincible);
  void Die() override;

  void OnAttackHit() override {}
  void OnAttackKick() override {}
  void OnAttackSkill() override {}
  void OnAttackSpecialAttack() override {}
  void OnKnockback() override {}
  void OnDie() override {}
  void Tick() override { UpdateHpBar(); }

  Ref<GameObject> hitFx;
  float defaultMaxTowerHp = 5, maxTowerHp = 5, currentTowerHp = 5;

 protected:
  Routine StartUp() override;
  bool FindTarget() override { return false; }

 private:
  float FullHp() const;
  Routine PlayDie();
};
