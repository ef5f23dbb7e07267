#pragma once

#include "battle/Character.h"
#include "battle/monsters/ModeWaves.h"

// A spirit that fights for the player in the spring garden. Five of a tier are drawn together and
// become one of the next; nothing hurts them.
class SpiritCharacterSpring : public Character {
 public:
  void InitData(SpringCharacterID tier);
  void Merge(const glm::vec3& place);  // stops fighting and is drawn there
  bool HasArrived() const { return hasArrived; }
  SpringCharacterID Tier() const { return static_cast<SpringCharacterID>(id); }

  static int DamageOf(SpringCharacterID tier);

  bool Hit(const Blow&) override { return false; }
  void Frozen(float) override {}
  void OnAttackHit() override;
  void OnAttackKick() override {}
  void OnAttackSkill() override {}
  void OnAttackSpecialAttack() override {}
  void OnKnockback() override {}
  void OnDie() override {}
  void LateTick() override;

 protected:
  void Renew() override;
  Routine StartUp() override;
  bool FindTarget() override;
  Routine PlayAttack() override;

 private:
  std::optional<glm::vec3> mergePlace;
  bool hasArrived = false;
};
