#pragma once

#include <functional>

#include "battle/Character.h"

class CharacterPartsController;
struct SkillData;

// What every hero can, the player's own and another player's, whichever kind of fighter he is: he
// wears equipment, has mana, and casts skills that his clones repeat.
template <class Fighter>
class HeroOf : public Fighter {
 public:
  // True when the cast started. `finishCallback` is for Berserk and ChainLightening.
  virtual bool ActionSkill(int skillID, bool isFree,
                           std::function<void(InGameSkillEffect*)> finishCallback = {}) = 0;
  void CleanTarget() { this->target = nullptr; }
  void CleanHeroShadow() { shadowHeros.clear(); }

  std::shared_ptr<HeroData> GetHeroData() const override { return heroData; }
  float HpRate() const override { return this->HpShare(); }
  int Mana() const;
  float ManaRate() const;
  void OnDestroy() override;

  Ref<CharacterPartsController> partsController;
  std::shared_ptr<HeroData> heroData;
  std::shared_ptr<SkillData> currentSkillData;  // being cast: no other starts
  std::vector<Ref<HeroOf>> shadowHeros;
  bool partsReady = false;
  int priorTargetSeq = 0;

 protected:
  virtual glm::vec3 DashGoal() const = 0;
  virtual void InitClone(HeroOf& clone, float more) = 0;

  void SetHeroRecord(std::shared_ptr<HeroData> data);
  std::shared_ptr<HeroData> CloneRecord(const HeroData& source, float more) const;
  void GainMana(float amount);
  bool Cast(std::shared_ptr<SkillData> skill,
            const std::function<void(InGameSkillEffect*)>& finishCallback);
  // An effect of the skill, initialised and remembered.
  InGameSkillEffect* CreateSkillEffect(const std::shared_ptr<SkillData>& skill,
                                       const glm::vec3& place, const glm::quat& rotation,
                                       bool isFollow, Character* at, const char* kind = "");
  // Some skills begin with a dash. At its end it strikes and forgets the skill.
  void DashStep(std::shared_ptr<SkillData>& skill, float stompSpeed);
  Routine PlayRun();
  Routine PlayHolyArrow(std::shared_ptr<SkillData> skill);

  float leapDistance = 8, leapSeconds = 0.6f;
  const char* cloneKind = "";  // of the template that brings a clone
  bool isShadow = false;

 private:
  void CastDarkShadow(int index);
};
