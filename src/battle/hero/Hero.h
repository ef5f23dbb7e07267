#pragma once

#include <functional>

#include "battle/hero/HeroOf.h"

class Heroes;
struct HeroesData;
struct HeroesMasteryStatus;

// The player's hero in every mode. Companions, clones and summoned partners derive from it.
class Hero : public HeroOf<Character> {
 public:
  // Without a record the numbers come from the player's state, with full hit points and mana; the
  // running record is filled anew and keeps its buffs. With one, it is taken over.
  virtual void InitHeroData(std::shared_ptr<HeroData> data, bool isSwitched);
  virtual void InitHeroData(Hero* owner, std::shared_ptr<HeroesData> heroesData,
                            std::shared_ptr<const HeroesMasteryStatus> masteryStatus);
  // Reads the player's numbers again; mana stays, hit points follow the maximum.
  virtual void UpdateData();
  virtual void InstantiateHeroes();  // the party
  virtual Routine PlayShow(bool isInvincible);

  bool ActionSkill(int skillID, bool isFree,
                   std::function<void(InGameSkillEffect*)> finishCallback = {}) override;

  // What the player casts, by hand or by itself: costs mana and cools down.
  bool CastSkill(const std::shared_ptr<SkillData>& skill);
  bool IsReady(const SkillData& skill) const;  // cooled down and affordable
  static void ResetCoolDown(int skillID);      // nearly ready

  Routine Arrive(bool isInvincible);
  void SetReady();
  void ForceDisable();
  void RefreshParts();
  GameObject* GetRootTransform() const { return rootTransform.get(); }
  void ShowUI() { SetBodyColor({}); }
  void TakeOverSkinData(Hero* dest);

  void ChangeHeroes();  // after a change of the party
  void RefreshHeroesStat();
  void UpdateDarkKnightSkillStat(bool isOn, float rate);
  void UpdateYubiSkillStat(bool isOn, float rate);

  bool Hit(const Blow& blow) override;
  bool IsForceMove() const { return isForceMove; }
  bool PartsReady() const { return partsReady; }
  bool IsStun() const { return stunFx && stunFx->ActiveSelf(); }
  const std::vector<Ref<Heroes>>& currentHeroes() const { return heroesList; }
  const std::vector<Ref<Heroes>>& currentSummonHeroes() const { return summonHeroesList; }
  void Die() override;

  void OnAttackHit() override { AttackProgress(false); }
  void OnAttackKick() override { AttackProgress(true); }
  void OnAttackSkill() override {}
  void OnAttackSpecialAttack() override {}
  void OnKnockback() override {}
  void OnDie() override {}

  void Tick() override;
  void LateTick() override;

  bool isSwitchedSkin = false;  // the companions came with the former hero
  bool isUI = false;            // stands in a screen
  Ref<GameObject> rootTransform;
  int attackSeq = 0;
  float normalUniqueRuneTime = 0;  // blood is sucked
  std::vector<Ref<Heroes>> heroesList;
  std::vector<Ref<Heroes>> summonHeroesList;

 protected:
  Routine StartUp() override;
  void StartProgress() override;
  bool FindTarget() override;
  AnimState GetAttackAnim() override;
  glm::vec3 DashGoal() const override;
  void InitClone(HeroOf& clone, float more) override;
  Routine PlayAttack() override;
  Routine PlayDie();
  void InitBody();
  void StandOut();
  bool MapReady() const;
  void FillRecord(HeroData& data) const;  // from the player's numbers; hit points and mana stay
  void LateTickUnhurt();                  // of those that take no damage: nothing heals

 private:
  void TickSkills();
  void AttackProgress(bool isKick);
  Heroes* PlaceHeroes(const std::shared_ptr<HeroesData>& record, int spread, bool onHero);
};
