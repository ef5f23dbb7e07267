#pragma once

#include "skills/InGameSkillEffectHeroes.h"

class HeroesMonkeyKing;
class InGameHpBar;

// The time of a companion that another one called; both are on the same object.
class InGameSkillEffectHeroesSummon : public InGameSkillEffectHeroes {
 public:
  using InGameSkillEffectHeroes::Init;
  void Init(int summonerID, bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
            Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void Finish() override;
  void Tick() override;

  // The row of whom that companion calls; 0: nobody.
  static int CalledBy(int heroesID);

  Ref<Heroes> heroes;
  float runningTime = 0, totalTime = 0;
  Ref<InGameHpBar> spawnBar;  // of the time that is left
};

// Burns its caster's target each second, more each time while that stays the same.
class InGameSkillEffectHeroesBeam : public InGameSkillEffectHeroes {
 public:
  using InGameSkillEffectHeroes::Init;
  void Start() override { PlayStartSound(); }
  void Tick() override;

  Ref<Character> beamTarget;
  int accCount = 0;
  float elapsedTime = 0.5f;  // until the next hit
  float runningTime = 10;

 protected:
  void OnParticlesStopped() override {}
};

// Puts a giant in its caster's place, which leaps at the foe and strikes all around.
class InGameSkillEffectHeroesTransform : public InGameSkillEffectHeroes {
 public:
  using InGameSkillEffectHeroes::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
            Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void Finish() override;  // shows the caster again
  void Tick() override;

  Ref<HeroesMonkeyKing> heroes;
  float runningTime = 0;
  Ref<InGameHpBar> spawnBar;  // of the time that is left
  glm::vec3 targetMovePos{0};
  bool isLeaping = false;

 private:
  Routine HitMonkeyKing();
  void Smash();
};
