/*
 * Extends the common skill effect with what a companion's leader skill needs: the companion, its
 * data, its owner and its masteries. The longer Init must run before the cooldown roll can do
 * anything.
 */
#pragma once

#include "skills/InGameSkillEffect.h"

class Heroes;
struct HeroesData;
struct HeroesMasteryStatus;

// The leader skill of a companion.
class InGameSkillEffectHeroes : public InGameSkillEffect {
 public:
  using InGameSkillEffect::Init;
  virtual void Init(bool isFollow, Character* character, Character* target,
                    std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
                    Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus);
  // Has an empty body in this class, so calling it on a skill without an override stores nothing.
  virtual void Init(int summonerID, bool isFollow, Character* character, Character* target,
                    std::shared_ptr<CharacterData> chaData, std::shared_ptr<HeroesData> heroesData,
                    Character* owner, std::shared_ptr<const HeroesMasteryStatus> masteryStatus);
  void CheckResetCoolTime();
  bool IsPlayers() const;  // and not a rival's or a monster's
  void Tick() override;

  std::shared_ptr<HeroesData> heroesData;
  Ref<Character> owner;
  // Null when the caster is not a Heroes.
  Ref<Heroes> horoes;
  std::shared_ptr<const HeroesMasteryStatus> masteryStatus;
};
