#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "foundation/core/Sounds.h"

class Character;
struct CharacterData;
struct DamageData;
struct SkillData;

// What a cast skill does, on the object of its template. It runs by itself once initialised.
class InGameSkillEffect : public Component {
 public:
  virtual void Init(bool isFollow, Character* character, Character* target,
                    std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData);
  virtual void Init(bool isFollow, Character* character, Character* target,
                    std::shared_ptr<CharacterData> chaData);
  virtual void Finish();
  // Goes on for another caster.
  virtual void SwitchOwner(Character* character, std::shared_ptr<CharacterData> chaData);
  void ForceReturnObject();  // ends it at once
  void UpdateFxObjs();       // by the player's option for effects

  void Awake() override;
  void Tick() override;

  std::function<void(InGameSkillEffect*)> FinishDelegate;  // called once
  bool needDelete = false;                                 // its caster drops it
  SoundFX soundFx = SoundFX::NONE;
  std::vector<Ref<GameObject>> fxObjs;
  bool isFollow = false;
  Ref<Character> character, target;
  std::shared_ptr<DamageData> damageData;
  std::shared_ptr<SkillData> skillData;
  std::shared_ptr<CharacterData> chaData;
  int hitCount = 1;     // pulses that share the damage
  int accHitCount = 1;  // left

 protected:
  virtual void OnParticlesStopped();
  void PlayStartSound();
  float Rune(RuneID rune) const;  // the caster's
  void ChargeHp(float share);     // of what the caster has left
  bool ShrinkOut(float rate);     // true once it is too small to see
  void RollSkull();               // the rune that raises one with a dark skill
};
