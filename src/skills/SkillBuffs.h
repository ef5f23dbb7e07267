#pragma once

#include "engine/math/BigInteger.h"
#include "skills/InGameSkillEffect.h"

class InGameHpBar;

// Raises its caster's numbers for as long as the skill tells, then shrinks away.
class InGameSkillEffectBuff : public InGameSkillEffect {
 public:
  using InGameSkillEffect::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData) override;
  void Finish() override;  // takes back what it gave, once
  void Tick() override;

  float runningTime = 0;
  bool isFinish = false;
  float shrinkRate = 1;

 protected:
  virtual void Raise(int sign) = 0;  // 1: gives, -1: takes back
  virtual void Begin() {}

 private:
  bool isRaised_ = false;
};

// Both its plain and its collection form.
class InGameSkillEffectBerserk : public InGameSkillEffectBuff {
 protected:
  void Raise(int sign) override;
  void Begin() override;
};

class InGameSkillEffectDivineBuff : public InGameSkillEffectBuff {
 public:
  engine::BigInteger additionalAtk = 0;

 protected:
  void Raise(int sign) override;
  void Begin() override;

 private:
  std::shared_ptr<CharacterData> raised_;  // the record that holds the bonus
};

// The time of a clone or a skull, which fights on the same object.
class InGameSkillEffectSummon : public InGameSkillEffect {
 public:
  using InGameSkillEffect::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData) override;
  void Tick() override;

  bool isClone = false;
  float runningTime = 0, totalTime = 0;
  Ref<InGameHpBar> spawnBar;  // of the time that is left

 private:
  void ShowAppear();
};
