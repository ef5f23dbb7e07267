#pragma once

#include "battle/hero/Hero.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/spec/Kinds.h"

class InGameSkillEffectHeroes;
class Monster;
class MonsterHero;

// A companion: fights for its owner with a share of the owner's numbers, takes no damage, and casts
// its leader skill whenever that is ready.
class Heroes : public Hero {
 public:
  // One for each kind of owner. The record's cooldown starts full.
  void InitHeroData(Hero* owner, std::shared_ptr<HeroesData> heroesData,
                    std::shared_ptr<const HeroesMasteryStatus> masteryStatus) override;
  void InitHeroData(Hero* owner, std::shared_ptr<HeroesData> heroesData,
                    std::shared_ptr<const HeroesMasteryStatus> masteryStatus, int summonerID);
  void InitHeroData(MonsterHero* owner, std::shared_ptr<HeroesData> heroesData,
                    std::shared_ptr<const HeroesMasteryStatus> masteryStatus);
  void InitHeroData(Monster* monsterOwner, std::shared_ptr<HeroesData> heroesData);
  using Hero::InitHeroData;

  void RefreshStat();  // from the owner's numbers
  void UpdateDarkKnightStat(bool isOn, float rate) { darkKnightStat = isOn ? rate : 0; }
  void UpdateYubiStat(bool isOn, float rate);
  int GetMetaDataIndex() const override;
  void ActionUIAnim();

  bool Hit(const Blow&) override { return false; }
  void Frozen(float stunTime) override;

  void ActionLeaderSkill();
  void ForceActionSkill();  // the next attack is a cast, however far the target
  virtual void HandleAutoSKill();

  void OnAttackHit() override;
  void OnAttackSkill() override { ActionLeaderSkill(); }

  void Tick() override;
  void LateTick() override;
  void OnDestroy() override;
  Routine PlayShow(bool isInvincible) override;

  const std::shared_ptr<HeroesData>& GetHeroesData() const { return heroesData; }
  const HeroesMasteryStatus* GetMasteryStatus() const { return masteryStatus.get(); }
  bool IsFrozen() const { return isFrozen; }

  bool IsLookHero = false;  // looks at the owner
  Ref<GameObject> projectileTrans;
  Ref<GameObject> atkParticle;
  Ref<InGameSkillEffectHeroes> skillFxHeroes;  // the latest
  Ref<Character> owner;
  std::shared_ptr<HeroesData> heroesData;
  std::shared_ptr<const HeroesMasteryStatus> masteryStatus;  // null: the owner has none
  float darkKnightStat = 0;
  float yubiStat = 1;
  HeroesSkillID currentHeroesSkillID = HeroesSkillID::NONE;  // in progress
  Ref<MonsterHero> monsterHero;
  Ref<Monster> monsterOwner;
  float checkDelay = 0.15f;
  Ref<InGameSkillEffectHeroes> smiteFx;  // armed: the next attack casts
  float baseAtkRange = 0;
  float figuresReach = 0;  // without masteries
  int summonerID = 0;
  bool isFrozen = false;

 protected:
  void StartProgress() override;
  bool FindTarget() override;
  float StepLength() const override;
  glm::vec3 Aside() const override;
  AnimState GetAttackAnim() override { return AnimState::ATK1; }
  Routine PlayAttack() override;

  void Strike();
  // `withoutMastery`: the extra against bosses of a shooter whose owner has no masteries.
  void Shoot(const glm::vec3& from, float withoutMastery);
  glm::vec3 Muzzle() const;

 private:
  void Adopt(Character* owner, std::shared_ptr<HeroesData> heroesData,
             std::shared_ptr<const HeroesMasteryStatus> masteryStatus);
  void InheritShares(const HeroData& from, float share);
  Routine PlaySkill();
  Routine PlayFrozen(float stunTime);
  Routine PlayFireSkill();
  void ChargeStep();
  void GiveRoom();
  InGameSkillEffectHeroes* CreateLeaderEffect(const glm::vec3& place, const glm::quat& rotation);
  void Cast(const glm::vec3& place, bool isFollow, Character* passedOwner);
  void CastSummon();
  void CastLavaBreath();
  void CastTransform();
};
