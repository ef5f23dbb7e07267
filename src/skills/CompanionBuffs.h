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

  struct Help {
    SkillID skill = SkillID::None;  // none: a heal
    float shake = 0;
  };

  float runningTime = 0;
  float buffStat = 0;
  float shrinkRate = 1;        // 0: ends at once
  bool isCoolingReset = true;  // rolled at the end

 protected:
  void OnParticlesStopped() override {}
  virtual void Raise(float sign);

 private:
  void HealOwner();
  Routine HelpOwner(Help help);
  bool isRaised_ = false;
};

// More ultra criticals for four seconds. No companion has learned it yet.
class InGameSkillEffectHeroesUltraCrit : public InGameSkillEffectHeroesBuff {
 protected:
  void Raise(float sign) override;
};
