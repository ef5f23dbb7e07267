#pragma once

#include "battle/monsters/Monster.h"

class CharacterPartsController;
class Heroes;
class MonsterHeroShadow;
struct RemoteHeroData;
struct SkillData;

// Another player's hero, made of its snapshot: the opponent in the arena. There it loses no hit
// points; what hits it only counts for the duel.
class MonsterHero : public Monster {
 public:
  using Monster::InitData;
  void InitData(std::shared_ptr<RemoteHeroData> data, Force spawnPosition);
  void InitHeroData(std::shared_ptr<RemoteHeroData> data);
  virtual bool ActionSkill(int skillID, bool isFree);
  virtual void InstanciateHeroes();
  float GetRuneStatByID(int id) const;
  void CleanTarget() { target = nullptr; }
  void CleanHeroShadow() { shadowHeros.clear(); }

  std::shared_ptr<HeroData> GetHeroData() const override { return heroData; }
  bool Hit(const Blow& blow) override;
  float HpRate() const override { return HpShare(); }
  int Mana() const;
  float ManaRate() const;
  void OnAttackHit() override;
  void Die() override;
  void Tick() override;
  void LateTick() override;
  void OnDestroy() override;

  Ref<CharacterPartsController> partsController;
  Ref<InGameSkillEffect> skillFx;  // the latest
  std::shared_ptr<HeroData> heroData;
  std::shared_ptr<SkillData> currentSkillData;
  std::vector<Ref<MonsterHeroShadow>> shadowHeros;
  std::shared_ptr<RemoteHeroData> remoteHeroData;
  bool partsReady = false;
  int priorTargetSeq = 0;
  float waitTime = 0;  // before it begins
  float checkDelay = 1;
  std::vector<Ref<Heroes>> leaderHeroesList;

 protected:
  Routine StartUp() override;
  Routine PlayAttack() override;
  Routine PlayDie() override;
  Routine PlayAppear();
  Routine PlayRun();
  void InitBody();
  void CheckSkills();
  void DashStep();
  void Cast();
  void CastDarkShadow(int index, float rate);
  Routine PlayHolyArrow(std::shared_ptr<SkillData> skill);
  InGameSkillEffect* CreateSkillEffect(const glm::vec3& place, const glm::quat& rotation,
                                       bool isFollow, Character* at);
  void SetHeroRecord(std::shared_ptr<HeroData> data);
};

// A clone that the opponent's skill made.
class MonsterHeroShadow : public MonsterHero {
 public:
  using MonsterHero::InitHeroData;
  void InitHeroData(std::shared_ptr<HeroData> data);  // fights by that very record
  void CopyHero(const HeroData& data, std::shared_ptr<RemoteHeroData> snapshot,
                float collectionStat);
  void LateTick() override;
  void InstanciateHeroes() override {}
};
