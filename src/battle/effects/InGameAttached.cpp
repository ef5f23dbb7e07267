/*
 * Runs the states a fighter can carry, such as a curse, poison, frost, a shield or a stun. An Init
 * ties the object to its carrier through Attach and then stores what the state needs. From then on
 * Tick asks Follow whether the carrier still stands, and the timed states count down by
 * Clock::delta. ReturnObject lets Release undo what was done to the carrier and hands the object
 * back to its pool. The stun differs: it is just switched off and stays where it is.
 */
#include "battle/effects/InGameAttached.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/HeroPartner.h"
#include "battle/companions/Heroes.h"
#include "data/records/SkillData.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffect.h"

void InGameAttached::Attach(bool follow, Character* carrier) {
  // An object still in use lets go of its old carrier first, while target still points to him.
  // Release may also clear fields, so an Init has to store its own values after this call.
  if (attached_) Release();
  isFollow = follow;
  target = carrier;
  attached_ = true;
}

void InGameAttached::Init(bool follow, Character* carrier, std::shared_ptr<CharacterData> data) {
  Attach(follow, carrier);
  characterData = std::move(data);
}
// This and the next overloads drop their last arguments; a subclass that needs them overrides the
// one it uses.
void InGameAttached::Init(bool follow, Character* carrier, float) { Attach(follow, carrier); }
void InGameAttached::Init(bool follow, Character* carrier, std::shared_ptr<DamageData>, int) {
  Attach(follow, carrier);
}
void InGameAttached::Init(bool follow, Character* carrier, std::shared_ptr<SkillData>) {
  Attach(follow, carrier);
}
void InGameAttached::Init(bool follow, Character* carrier, std::shared_ptr<SkillData>, Character*) {
  Attach(follow, carrier);
}

void InGameAttached::Awake() {
  if (auto* particles = object->GetInChildren<ParticleSystem>(true))
    particles->onStopped.Add(this, [this] {
      // A stop that is reported after the object has gone back must not return it a second time.
      if (attached_) ReturnObject();
    });
}

void InGameAttached::ReturnObject(GameObject* parent) {
  if (attached_) {
    // Cleared before Release, so that a nested or later return doesn't undo the effect twice.
    attached_ = false;
    Release();
  }
  PoolObject::ReturnObject(parent);
}

bool InGameAttached::Follow() {
  if (!attached_) return false;
  // A carrier that is gone, switched off or dead ends the state here, so a Tick must leave its
  // object alone once this returns false.
  if (!target || !target->object->Active() || target->state == CharacterState::DEAD) {
    ReturnObject();
    return false;
  }
  if (isFollow) object->SetPosition(target->Position());
  return true;
}

void InGameAttached::Tick() { Follow(); }

// Not an override: the base has no such parameters, so it must be called through this type.
void InGameAttachedCurse::Init(bool follow, Character* carrier, float value,
                               std::shared_ptr<SkillData> skill, Character* by) {
  Attach(follow, carrier);
  skillData = std::move(skill);
  curseRuneDamage = value;
  attacker = by;
  damageTime = 0;
  isSpawned = false;
  carrier->ShowSpecialDamage(DamageType::CURSE);
}

void InGameAttachedCurse::Release() {
  if (target) target->SetAttachedCurse(false);
}

void InGameAttachedCurse::Tick() {
  constexpr int kDarkBuff = 10201;
  // Has to come before Follow, which returns the curse of a dead carrier and clears attached_;
  // after that the skull could no longer rise.
  if (attached_ && !isSpawned && target && target->state == CharacterState::DEAD && skillData &&
      skillData->isCollectionSkill && skillData->id == kDarkBuff)
    RaiseSkull();
  // The clock stands still while the carrier is immune, and goes on from the same point
  // afterwards.
  if (!Follow() || target->Data()->immuneCurse || curseRuneDamage == 0) return;
  damageTime += Clock::delta;
  if (damageTime < 1) return;
  // Starts again from zero, so one long frame gives one hit, not several.
  damageTime = 0;
  auto hit = std::make_shared<DamageData>(DamageType::CURSE_DMG, attacker);
  // A share of what is left now, which is why a new record is made for each hit: 0.05 of 1000 hit
  // points is 50, and of 900 it is 45.
  hit->damage =
      NumberUtil::BigIntMultiply(target->Data()->curHp, NumberUtil::RoundFloat(curseRuneDamage, 2));
  target->Hit({.damage = hit, .isShare = true});
}

void InGameAttachedCurse::RaiseSkull() {
  // Set before the checks below, so a missing hero or map uses up the one try.
  isSpawned = true;
  Hero* hero = Battle::PlayersHero();
  auto* map = CurrentMap();
  if (!hero || !map) return;
  auto* skull = CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10201_c_Skull",
                                                map->SpawnTransform(), object->Position(),
                                                object->Rotation());
  if (!skull) return;
  skull->Init(false, hero, nullptr, hero->heroData, skillData);
  // Scatters the skulls up to 3 units along x and z, so that several don't stand in one spot.
  skull->object->SetPosition(skull->object->Position() +
                             glm::vec3(Random::Range(-3.0f, 3.0f), 0, Random::Range(-3.0f, 3.0f)));
  if (auto* partner = skull->Get<HeroPartner>()) partner->InitHeroData(hero->heroData, false);
}

// Without damageData Tick does nothing but follow, so this mark has no end of its own.
void InGameAttachedPoison::Init(bool follow, Character* carrier, float) {
  Attach(follow, carrier);
  damageData = nullptr;
  isCounting = false;
  carrier->ShowSpecialDamage(DamageType::POISON);
}

void InGameAttachedPoison::Init(bool follow, Character* carrier, std::shared_ptr<DamageData> hit,
                                int times) {
  Attach(follow, carrier);
  damageData = std::move(hit);
  // With 3 the hits fall after about 1, 2 and 3 seconds; the last brings the count to 0 and the
  // next Tick returns the object.
  damageCount = float(times);
  damageTime = 0;
  isCounting = true;
  carrier->ShowSpecialDamage(DamageType::POISON);
}

void InGameAttachedPoison::Release() {
  damageData = nullptr;
  if (target) target->SetAttachedCurse(false);
}

void InGameAttachedPoison::Tick() {
  if (!Follow()) return;
  if (isCounting && damageCount <= 0) return ReturnObject();
  if (!damageData) return;
  damageTime += Clock::delta;
  if (damageTime < 1) return;
  damageTime = 0;
  if (target->Data()->immunePoison) {
    // Immunity is looked at when a hit is due, and ends a counted poison on the next Tick.
    damageCount = 0;
    return;
  }
  if (isCounting) --damageCount;
  target->Hit({.damage = damageData, .isShare = true, .isPiercing = true});
}

void InGameAttachedFrozen::Init(bool follow, Character* carrier, float seconds) {
  Attach(follow, carrier);
  runningTime = seconds;
  // Null for any other carrier; Tick then keeps the place that Follow gave.
  heroes = dynamic_cast<Heroes*>(carrier);
}

void InGameAttachedFrozen::Tick() {
  if (!Follow()) return;
  // Overrules the place that Follow has just set, so it must come after it.
  if (heroes && isFollow && heroes->rootTransform)
    object->SetPosition(heroes->rootTransform->Position());
  runningTime -= Clock::delta;
  if (runningTime <= 0) ReturnObject();
}

void InGameAttachedRebirthBuff::Init(bool follow, Character* carrier, int value) {
  Attach(follow, carrier);
  // Shows the child whose name is the number: 3 shows "3" and hides the others. A value without a
  // child hides them all.
  for (auto& buff : buffList)
    if (buff) buff->SetActive(buff->name == std::to_string(value));
}

void InGameSkillEffectShield::Init(bool follow, Character* carrier,
                                   std::shared_ptr<SkillData> skill) {
  Attach(follow, carrier);
  skillData = std::move(skill);
  // The last use left it shrunken, as Tick scales it down before it goes back.
  object->SetLocalScale(glm::vec3(1));
  runningTime = 2;
  isAction = true;
  // The skill must not be null here. One that isn't a collection skill gets the look without the
  // defence.
  if (!skillData->isCollectionSkill || !carrier->Data()) return;
  // Keeps the record itself, so the bonus is taken from where it was added even when the carrier
  // is gone.
  raised_ = carrier->GetCharacterData();
  // Worked out once and kept, so that Release takes off the same amount if def changes meanwhile:
  // 200 at a rate of 0.5 adds 100 and later removes 100.
  additionalDefense = NumberUtil::BigIntMultiply(raised_->def, skillData->ColDamageRate());
  raised_->additionalDefenseBuff += additionalDefense;
  StatCalculator::Changed();
}

void InGameSkillEffectShield::Release() {
  // Tick calls this on each frame of the shrinking and ReturnObject once more; the empty raised_
  // makes the repeats harmless.
  if (!raised_) return;
  raised_->additionalDefenseBuff -= additionalDefense;
  raised_ = nullptr;
  StatCalculator::Changed();
}

void InGameSkillEffectShield::Tick() {
  if (!Follow() || !isAction) return;
  if (runningTime > 0) {
    runningTime -= Clock::delta;
    return;
  }
  Release();
  // Shrinks by a part of what is left: a frame of 0.02 seconds keeps 0.96 of it. The length starts
  // at about 1.73 and passes 0.55 after some 0.57 seconds.
  const glm::vec3 scale = object->LocalScale() * (1 - std::clamp(2 * Clock::delta, 0.0f, 1.0f));
  object->SetLocalScale(scale);
  if (glm::length(scale) > 0.55f) return;
  isAction = false;
  ReturnObject();
}

void InGameAttachedStun::Init(bool follow, Character* carrier, float time) {
  Attach(follow, carrier);
  carrier->ShowSpecialDamage(DamageType::STUN);
  // A new stun during an old one would otherwise lose the handle of a sound that still plays.
  if (stunSound) stunSound->Stop();
  if (auto* sounds = SoundManager::Instance()) stunSound = sounds->PlaySFX(SoundFX::sfx_stun);
  carrier->SetState(CharacterState::KNOCKBACK);
  runningTime = time;
  isAction = true;
}

// Replaces the pool's return, as the fighter keeps this child for the next stun. Follow ends up
// here too when the carrier is lost.
void InGameAttachedStun::ReturnObject(GameObject*) {
  attached_ = false;
  object->SetActive(false);
}

// The sound is stopped here and not in ReturnObject, so it also ends when something else switches
// the object off.
void InGameAttachedStun::OnDisable() {
  isAction = false;
  if (stunSound) stunSound->Stop();
  stunSound = nullptr;
}

void InGameAttachedStun::Tick() {
  // Switched on without an Init, it hides itself again at once.
  if (!isAction) return ReturnObject();
  if (!Follow()) return;
  if (runningTime > 0) {
    runningTime -= Clock::delta;
    const CharacterData& carrier = *target->Data();
    // Immunity gained during the stun ends it through the same path as time does, one Tick later.
    if (carrier.immuneSturn || carrier.immuneFear) runningTime = 0;
    return;
  }
  if (target->state != CharacterState::DEAD) target->SetState(CharacterState::IDLE);
  ReturnObject();
}
