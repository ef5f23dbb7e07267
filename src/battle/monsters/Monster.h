#pragma once

#include "battle/Character.h"
#include "data/records/MonsterData.h"

// The enemy of every mode. Its target is the player's hero.
class Monster : public Character {
 public:
  // Right after it was made. Each monster needs a record of its own: it holds the hit points.
  void InitData(std::shared_ptr<MonsterData> monsterData, Force spawnPosition, int sequence);
  const std::shared_ptr<MonsterData>& GetMonsterData() const { return data; }
  void ForceDie() { Die(); }  // clears a map

  bool Hit(const Blow& blow) override;
  float HpRate() const override;
  void Die() override;
  // A boss shoves the party.
  virtual void CharactersKnockback(const std::vector<Ref<Character>>& characters);

  void OnAttackHit() override;
  void OnAttackKick() override {}
  void OnAttackSkill() override;
  void OnAttackSpecialAttack() override {}
  void OnKnockback() override {}
  void OnDie() override {}

  void SetBody(GameObject* model) override;
  void Tick() override;
  void LateTick() override;

  bool IsCoin = false;  // pays coins, in the dungeon
  bool IsJewel = false;
  bool IsPlayerTarget = false;  // the hero picked it
  bool isMelee = true;
  Ref<GameObject> hitFx;
  Force spawnPos;
  std::shared_ptr<MonsterData> data;
  float knockbackForceValue = 20;

 protected:
  void Renew() override;
  Routine StartUp() override;
  void StartProgress() override;
  bool FindTarget() override;
  void CheckAction() override;
  virtual bool AwaitsHero() const;  // before it appears
  float MoveRate() const override;
  Routine PlayAttack() override;
  Routine PlayKnockback() override;
  virtual Routine PlayDie();
  virtual DamagePtr RollHit();  // of a normal attack
  Routine PlayShow();
  void Leave();  // for its pool, or for good
  bool HasDied() const { return state == CharacterState::DEAD; }

 private:
  bool CoversHero() const;
  float veil_ = 0;     // how far the hero shines through
  float circled_ = 0;  // seconds, on the way to its side of the hero
};

// The dummy of the training ground: shows what it takes, and never loses a hit point.
class TrainingMonster : public Monster {
 public:
  bool Hit(const Blow& blow) override;
};
