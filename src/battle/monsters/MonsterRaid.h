#pragma once

#include "battle/monsters/Monster.h"

struct RaidBlow {
  float push = 0;  // along the dragon's view
  float stun = 0;
  bool isAnimate = false;
  bool onlyBossStuns = true;
  bool isShove = true;
  bool freezes = false;  // everybody about, in reach or not
};

// What the colours of the dragons differ in.
struct RaidStyle {
  float normalSpeed = 1;   // of the attack's clip
  bool hasSkills = false;  // beside the normal attack
  RaidBlow normal{5, 0.2f}, skill{10, 1, true, false}, special{80, 0.2f};
  bool poisons = false;
};

// A dragon of the raids: never walks, strikes whatever comes into its reach, and can't be pushed,
// stunned or poisoned.
class MonsterRaid : public Monster {
 public:
  MonsterRaid() { knockbackForceValue = 30; }

  bool Hit(const Blow& blow) override;
  bool SetAttachedCurse(bool) override { return isAttachedCurse = false; }
  void OnAttackHit() override { Strike(GetStyle().normal); }
  void OnAttackSkill() override { Strike(GetStyle().skill); }
  void OnAttackSpecialAttack() override { Strike(GetStyle().special); }
  void OnKnockback() override;
  void CharactersKnockback(const std::vector<Ref<Character>>& characters) override;
  void Tick() override;
  virtual int RandomAttackState();  // 0 the skill, 1 the special attack, else a normal one

  float knockbackRanage = 40;
  int cheatChangeAttackState = -1;  // what a play script makes it draw; -1: chance decides

 protected:
  virtual const RaidStyle& GetStyle() const;

  void CheckAction() override;
  bool AwaitsHero() const override { return false; }
  Routine PlayAttack() override;

 private:
  void Strike(const RaidBlow& blow);
  void FreezeAll();
  void Poison();
};

class MonsterRaidRed : public MonsterRaid {
 protected:
  const RaidStyle& GetStyle() const override;
};
class MonsterRaidGreen : public MonsterRaid {
 protected:
  const RaidStyle& GetStyle() const override;
};
class MonsterRaidBlue : public MonsterRaid {
 protected:
  const RaidStyle& GetStyle() const override;
};
class MonsterRaidGold : public MonsterRaid {
 protected:
  const RaidStyle& GetStyle() const override;
};
