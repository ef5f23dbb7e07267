#pragma once

#include <memory>
#include <vector>

#include "engine/audio/Audio.h"
#include "foundation/core/PoolObject.h"
#include "rules/DamageData.h"

class Character;
class Heroes;
struct CharacterData;
struct SkillData;

// A state that a fighter carries for a while, with its look. Used as it is it marks a raging boss.
class InGameAttached : public PoolObject {
 public:
  virtual void Init(bool isFollow, Character* target, std::shared_ptr<CharacterData> data);
  virtual void Init(bool isFollow, Character* target, float value);
  virtual void Init(bool isFollow, Character* target, std::shared_ptr<DamageData> damageData,
                    int times);
  virtual void Init(bool isFollow, Character* target, std::shared_ptr<SkillData> skillData);
  virtual void Init(bool isFollow, Character* target, std::shared_ptr<SkillData> skillData,
                    Character* attacker);

  // Undoes whatever it did to its carrier, however it ends.
  void ReturnObject(GameObject* parent = nullptr) override;
  void Awake() override;
  void Tick() override;

  Ref<Character> target;
  std::shared_ptr<CharacterData> characterData;
  bool isFollow = false;

 protected:
  void Attach(bool follow, Character* carrier);
  virtual void Release() {}
  bool Follow();  // false when the carrier is lost: this went back to its pool
  bool attached_ = false;
};

// Takes a share of the carrier's hit points each second, and its defence.
class InGameAttachedCurse : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, float value, std::shared_ptr<SkillData> skillData,
            Character* attacker);
  void Tick() override;

  std::shared_ptr<SkillData> skillData;
  float damageTime = 0;
  float curseRuneDamage = 0;
  bool isSpawned = false;
  Ref<Character> attacker;

 protected:
  void Release() override;

 private:
  void RaiseSkull();
};

// Deals its damage once a second, past all defences.
class InGameAttachedPoison : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, float value) override;  // only marks the carrier
  void Init(bool isFollow, Character* target, std::shared_ptr<DamageData> damageData,
            int times) override;
  void Tick() override;

  float damageTime = 0;
  std::shared_ptr<DamageData> damageData;
  float damageCount = 0;
  bool isCounting = false;

 protected:
  void Release() override;
};

class InGameAttachedFrozen : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, float value) override;
  void Tick() override;

  Ref<Heroes> heroes;  // the carrier, when it is a companion
  float runningTime = 0;
};

class InGameAttachedRebirthBuff : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, int value);

  std::vector<Ref<GameObject>> buffList;  // shown by name
};

// Raises the carrier's defence for two seconds.
class InGameSkillEffectShield : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, std::shared_ptr<SkillData> skillData) override;
  void Tick() override;

  float runningTime = 0;
  bool isAction = false;
  BigInteger additionalDefense = 0;
  std::shared_ptr<SkillData> skillData;

 protected:
  void Release() override;

 private:
  std::shared_ptr<CharacterData> raised_;  // the record that holds the bonus
};

// A fixed child of each fighter, shown while it is stunned.
class InGameAttachedStun : public InGameAttached {
 public:
  using InGameAttached::Init;
  void Init(bool isFollow, Character* target, float time) override;
  void ReturnObject(GameObject* parent = nullptr) override;
  void Tick() override;
  void OnDisable() override;

  float runningTime = 0;
  bool isAction = false;
  AudioObjectPtr stunSound;
};
