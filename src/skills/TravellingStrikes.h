#pragma once

#include <vector>

#include "skills/SkillStrike.h"

// Flies straight through all enemies on its way and strikes each once.
class InGameSkillEffectHolyArrow : public InGameSkillEffectStrike {
 public:
  using InGameSkillEffectStrike::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData) override;
  void Init(bool isFollow, Character* character, const glm::vec3& targetDir,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData);
  void Finish() override;
  void Tick() override;
  void FindEnemy();

  std::vector<int> hitMonsterSeqList;
  float runeStat = 0;
  bool isFindEnemy = false;

 private:
  void Fly(const glm::vec3& direction);
};

// Flies from one enemy to the next and strikes each once.
class InGameSkillEffectChainLightening : public InGameSkillEffectStrike {
 public:
  using InGameSkillEffectStrike::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData) override;
  void Tick() override;
  Character* ChangeTarget();  // null after the last: it is gone

  std::vector<int> targetList;
};
