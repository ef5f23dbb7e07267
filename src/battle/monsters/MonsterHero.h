#pragma once

#include "battle/hero/HeroOf.h"
#include "battle/monsters/Monster.h"

class Heroes;
struct RemoteHeroData;

// Another player's hero, made of its snapshot: the opponent in the arena. There it loses no hit
// points; what hits it only counts for the duel.
class MonsterHero : public HeroOf<Monster> {
 public:
  MonsterHero() {
    leapDistance = 10;
    leapSeconds = 0.35f;
    cloneKind = "_R";
  }
  using Monster::InitData;
  void InitData(std::shared_ptr<RemoteHeroData> data, Force spawnPosition);
  void InitHeroData(std::shared_ptr<RemoteHeroData> data);
  bool ActionSkill(int skillID, bool isFree,
                   std::function<void(InGameSkillEffect*)> finishCallback = {}) override;
  virtual void InstanciateHeroes();
  float GetRuneStatByID(int id) const;

  bool Hit(const Blow& blow) override;
  void OnAttackHit() override;
  void Die() override;
  void Tick() override;
  void LateTick() override;

  std::shared_ptr<RemoteHeroData> remoteHeroData;
  float waitTime = 0;  // before it begins
  float checkDelay = 1;
  std::vector<Ref<Heroes>> leaderHeroesList;

 protected:
  Routine StartUp() override;
  Routine PlayAttack() override;
  Routine PlayDie() override;
  Routine PlayAppear();
  void InitBody();
  void CheckSkills();
  glm::vec3 DashGoal() const override;
  void InitClone(HeroOf& clone, float more) override;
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
