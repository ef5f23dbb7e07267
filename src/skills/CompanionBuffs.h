#pragma once

#include "skills/InGameSkillEffectHeroes.h"

// The skills of companions that strike nobody: they raise numbers for a while, help the whole
// party, or borrow a skill of the hero.
class InGameSkillEffectHeroesBuff : public InGameSkillEffectHeroes {
 public:
  using InGameSkillEffectHeroes::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
            Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void Finish() override;  // takes back what it gave, once
  void Tick() override;

  float runningTime = 0;
  float buffStat = 0;

 protected:
  void OnParticlesStopped() override {}

 private:
  void Raise(float sign);
  void HealOwner();
  Routine LookAtOwner();
  bool isRaised_ = false;
};
