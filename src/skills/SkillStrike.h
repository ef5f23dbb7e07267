#pragma once

#include <vector>

#include "battle/Character.h"
#include "skills/InGameSkillEffect.h"

// Where a strike's area lies.
enum class StrikeAt { Effect, Caster, CastPlace, Target, Ahead };
// Which way it throws its victims. Apart grows with the distance.
enum class StrikePush { None, Away, FromCaster, Facing, Apart };
// How another player's hero rolls it: by his damage factor, rounded or not, without it, or as the
// player's hero does.
enum class DuelRate { Rounded, Exact, Plain, AsHero };

struct CameraShake {
  float amount = 0, seconds = 0;
  void Play() const;
};

// Everything by which one area strike differs from another.
struct StrikeKind {
  float range = 0;
  int pulses = 1;      // share the damage
  float delay = 0;     // until the first
  float interval = 0;  // between two
  StrikeAt at = StrikeAt::Effect;
  float ahead = 0;              // toward the target, for StrikeAt::Ahead
  bool hasFullOpening = false;  // one pulse more, at once and with the whole damage
  float openingRange = 0;       // of that one; 0: as the others
  StrikePush push = StrikePush::None;
  float force = 0;
  float stun = 0, duelStun = 0;
  bool isCursing = false;
  bool isOnlyCurse = false;  // does nothing to who is immune
  bool isDark = false;       // may raise a skull
  // Its collection form deals that form's damage, or both.
  bool isCollectionRate = false, isCollectionExtra = false;
  float lasts = 0;           // at least; the particles may take longer
  bool isTimed = false;      // lasts as long as the skill tells, with a pulse a second
  bool isShrinking = false;  // at its end
  float hpCost = 0;
  bool isExactCost = false;  // not rounded
  CameraShake opening{}, each{};
  DuelRate duel = DuelRate::Rounded;
  bool isDuelWhole = false;  // the damage isn't shared
};

// Strikes all in its area, in pulses, and is gone with its particles.
class InGameSkillEffectStrike : public InGameSkillEffect {
 public:
  using InGameSkillEffect::Init;
  void Init(bool isFollow, Character* character, Character* target,
            std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData) override;
  void Tick() override;

  StrikeKind kind;
  glm::vec3 targetPosition{0};
  float runningTime = 0;
  bool isFinish = false;

 protected:
  virtual bool Aim();  // false: there is nothing to strike
  virtual void Pulse();
  virtual std::shared_ptr<DamageData> Roll();  // one victim's, before it is shared
  virtual void OnKill() {}
  virtual void AfterPulses() {}
  virtual void OnTimeUp() {}
  void OnParticlesStopped() override {}  // pulses may be left
  void StartPulses();
  glm::vec3 Centre() const;
  bool Strike(Character* victim);  // true when it kills
  bool IsDuel() const;             // cast by a rival's side, at the player

 private:
  Routine HitNearTarget();
  Character::Force PushOn(const Character& victim) const;
  bool isPulsing_ = false;
};

class InGameSkillEffectFrontSpike : public InGameSkillEffectStrike {
 protected:
  void OnKill() override;
};

class InGameSkillEffectWhirlwind : public InGameSkillEffectStrike {
 public:
  void Finish() override;
  void Tick() override;

 protected:
  bool Aim() override;
  std::shared_ptr<DamageData> Roll() override;
  void OnTimeUp() override;
};

class InGameSkillEffectTornado : public InGameSkillEffectStrike {
 public:
  void Tick() override;
};

class InGameSkillEffectLightening : public InGameSkillEffectStrike {
 protected:
  bool Aim() override;
  void Pulse() override;
};

class InGameSkillEffectMeteor : public InGameSkillEffectStrike {
 public:
  int count = 0;  // still to fall, with this one

 protected:
  bool Aim() override;
  void AfterPulses() override;
};

class InGameSkillEffectGreatSword : public InGameSkillEffectStrike {
 protected:
  bool Aim() override;
};

class InGameSkillEffectGate : public InGameSkillEffectStrike {
 public:
  // Once more, at the place of the former one.
  void ReInit(bool isFollow, Character* character, const glm::vec3& targetPos,
              std::shared_ptr<CharacterData> chaData, std::shared_ptr<SkillData> skillData);

 protected:
  bool Aim() override;
  void OnTimeUp() override;

 private:
  bool hasPlace_ = false;
};
