#pragma once

#include "battle/hero/Hero.h"

// A hero that a map brings along: waits for its boss, dashes at it and fights on. Nothing hurts
// him, and his blows are for show.
class DummyHero : public Hero {
 public:
  using Hero::ActionSkill;
  using Hero::InitHeroData;
  void InitHeroData();
  bool ActionSkill(int skillID);
  void Wear(const std::vector<int>& equipment);  // ids of the tables

  bool Hit(const Blow&) override { return false; }
  void Frozen(float) override {}
  void Start() override;
  void Tick() override;
  void LateTick() override { LateTickUnhurt(); }

  std::shared_ptr<SkillData> currentSkillData;  // a lock of his own

 protected:
  Routine PlayAttack() override;

 private:
  Routine StartDummyHero();
};
