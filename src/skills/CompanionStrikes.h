#pragma once

#include <vector>

#include "battle/Character.h"
#include "skills/InGameSkillEffectHeroes.h"
#include "skills/SkillStrike.h"

enum class CompanionVictims { Target, Area, All };
// Where it throws its victims: from the companion by a force, or the way the hero looks, by one or
// as far as he reaches.
enum class CompanionPush { Away, HeroView, HeroReach };

// Everything by which one striking skill of a companion differs from another.
struct CompanionStrike {
  CompanionVictims victims = CompanionVictims::Area;
  float range = 3;
  bool isAtTarget = true;  // moves there first
  float push = 0;
  CompanionPush way = CompanionPush::Away;
  float stun = 0;
  CameraShake shake{}, each{};
  float delay = 0.001f;  // the next frame
  int pulses = 1;        // each with the whole damage
  float interval = 0;
  bool isUltra = false, isPoison = false, isRobbing = false;
  bool leavesFire = false;
};

class InGameSkillEffectHeroesStrike : public InGameSkillEffectHeroes {
 public:
  using InGameSkillEffectHeroes::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
            Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void Tick() override;

  CompanionStrike kind;

 protected:
  void OnParticlesStopped() override {}  // pulses may be left
  virtual std::shared_ptr<DamageData> Roll();
  virtual void OnKill() {}
  bool Strike(Character* victim, Character::Force force);  // true when it kills

 private:
  Routine HitNearTarget();
  void Pulse();
  Character::Force Push() const;
  void Rob();
  bool isPulsing_ = false;
};

// What a fire leaves: its ticks share the leader skill's rate once more.
class InGameSkillEffectHeroesFireGround : public InGameSkillEffectHeroesStrike {
 protected:
  std::shared_ptr<DamageData> Roll() override;
};

// Whirls around the target's place with so many hits a second.
class InGameSkillEffectHeroesKatanaDance : public InGameSkillEffectHeroesStrike {
 public:
  using InGameSkillEffectHeroesStrike::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
            Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void Finish() override;
  void Tick() override;

 protected:
  void OnKill() override;
};
