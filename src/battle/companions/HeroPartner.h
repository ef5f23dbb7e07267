#pragma once

#include "battle/hero/Hero.h"

// Fights beside the hero with half its attack for as long as the effect that carries it.
class HeroPartner : public Hero {
 public:
  using Hero::InitHeroData;
  void InitHeroData(std::shared_ptr<HeroData> data, bool isSwitched) override;
  bool Hit(const Blow&) override { return false; }
  void LateTick() override;

 protected:
  void StartProgress() override;
  bool FindTarget() override;
};

// A clone of the hero as it was at the cast; repeats each of its skills.
class HeroShadow : public Hero {
 public:
  using Hero::InitHeroData;
  // `collectionSkillRate` is added to the attack. Without a record the player's numbers count.
  void CopyHero(const HeroData* data, float collectionSkillRate);
  bool Hit(const Blow&) override { return false; }
  void InstantiateHeroes() override {}
  void LateTick() override;

 protected:
  AnimState GetAttackAnim() override { return AnimState::ATK1; }
};
