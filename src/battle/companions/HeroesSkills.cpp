/*
 * Decides when a companion casts and what each skill does. HandleAutoSKill runs the cooldown and
 * starts either the skill animation or a charge; ActionLeaderSkill then picks a target and creates
 * the effects for the skill in the row. currentHeroesSkillID blocks a second cast while one is in
 * progress. Most skills clear it in the same call, but a charge keeps it set, and ChargeStep
 * carries on from Tick until it ends.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/Heroes.h"
#include "data/records/HeroesData.h"
#include "data/spec/NumberConst.h"
#include "foundation/core/SoundManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeroesGuanyu.h"

namespace {

constexpr const char* kEffects = "Heroes/HERO_SkillEffects/Skill_HERO_";

GameObject* SpawnPlace() {
  auto* map = CurrentMap();
  return map ? map->SpawnTransform() : nullptr;
}

}  // namespace

void Heroes::HandleAutoSKill() {
  const auto& row = *heroesData->metaData;
  // A row without a cooldown is never cast from here.
  if (row.skill_cd == 0) return;
  heroesData->Cool = std::max(0.0f, heroesData->Cool - Clock::smoothDelta);
  // The cooldown runs every frame, but whether it is over is looked at only once per checkDelay,
  // so a cast can come slightly late.
  if (checkDelay > 0) {
    checkDelay -= Clock::smoothDelta;
    return;
  }
  checkDelay = NumberConst::CHECK_AUTO_SKILL_DELAY_TIME;
  if (heroesData->Cool > 0) return;
  // The cooldown restarts before the cast, so a cast that then finds no target has still used it
  // up.
  heroesData->Cool = row.skill_cd;
  Battle::CompanionCast(row.id);
  // Read before StopAllActions, which may change the state.
  const bool wasRunning = state == CharacterState::RUN;
  StopAllActions();
  if (row.skill_id != HeroesSkillID::skill_defenseAtk) {
    isAttackLock = true;
    StartRoutine(PlaySkill());
  } else if (target && !wasRunning) {
    isAttackLock = false;
    // This skill has no cast animation: setting the id is enough for Tick to call ChargeStep.
    // Without a target, or if the companion was already running, no charge begins.
    currentHeroesSkillID = HeroesSkillID::skill_defenseAtk;
    StartRoutine(PlayRun());
  }
}

// Most skills just play their animation here. Strike and swing instead arm smiteFx, which makes
// PlayAttack use the skill animation for the next attack; one that is already armed is kept.
Routine Heroes::PlaySkill() {
  const HeroesSkillID skill = heroesData->metaData->skill_id;
  if (skill != HeroesSkillID::skill_strike && skill != HeroesSkillID::skill_swing) {
    co_await animController->PlayAnim(AnimState::SKILL, 1);
    isAttackLock = false;
    co_return;
  }
  isAttackLock = false;
  if (smiteFx) co_return;
  smiteFx = CreateEffect<InGameSkillEffectHeroes>(std::string(kEffects) + "Smite", SpawnPlace(),
                                                  Position(), animController->object->Rotation());
  if (smiteFx) smiteFx->Init(true, this, this, heroData, heroesData, nullptr, nullptr);
}

InGameSkillEffectHeroes* Heroes::CreateLeaderEffect(const glm::vec3& place,
                                                    const glm::quat& rotation) {
  skillFxHeroes = CreateEffect<InGameSkillEffectHeroes>(
      kEffects + std::to_string(heroesData->metaData->id), SpawnPlace(), place, rotation);
  return skillFxHeroes.get();
}

void Heroes::Cast(const glm::vec3& place, bool isFollow, Character* passedOwner) {
  if (auto* effect = CreateLeaderEffect(place, animController->object->Rotation()))
    effect->Init(isFollow, this, target.get(), heroData, heroesData, passedOwner, masteryStatus);
}

void Heroes::ActionLeaderSkill() {
  if (isShowing || isFrozen || !MapReady() || !heroData ||
      currentHeroesSkillID != HeroesSkillID::NONE)
    return;
  const HeroesSkillID skill = heroesData->metaData->skill_id;
  // Picks a new target for the cast. Alchemy is cast on the companion itself and so goes ahead
  // without one.
  if (!FindTarget() && skill != HeroesSkillID::skill_alchemy) {
    StopAllActions();
    StartIdle();
    return;
  }
  if (smiteFx) {
    // Out of reach the effect stays armed for a later attack. With an attack range of 3 and a
    // target range of 1, up to 5 is near enough.
    if (GetTargetDistance() > attackRange + target->characterRange + 1) return;
    Destroy(smiteFx->object);
    smiteFx = nullptr;
  }
  currentHeroesSkillID = skill;
  LookAt();
  switch (skill) {
    case HeroesSkillID::skill_strike:
    case HeroesSkillID::skill_rob:
    case HeroesSkillID::skill_poison:
      Cast(target->Position(), false, nullptr);
      break;
    case HeroesSkillID::skill_fear:
      Cast(Position(), false, nullptr);
      break;
    case HeroesSkillID::skill_swift:
    case HeroesSkillID::skill_superCrit:
    case HeroesSkillID::skill_swift_2:
      Cast(Position(), true, nullptr);
      break;
    case HeroesSkillID::skill_swing:
    case HeroesSkillID::skill_ultrabomb:
    case HeroesSkillID::skill_divinesword:
      Cast(target->Position(), false, owner.get());
      break;
    case HeroesSkillID::skill_alchemy:
      if (auto* effect = CreateLeaderEffect(Position(), animController->object->Rotation()))
        effect->Init(true, this, this, heroData, heroesData, owner.get(), masteryStatus);
      break;
    case HeroesSkillID::skill_summon:
      CastSummon();
      break;
    case HeroesSkillID::skill_lavaBreath:
      CastLavaBreath();
      break;
    case HeroesSkillID::skill_transform:
      CastTransform();
      break;
    case HeroesSkillID::skill_fire:
      CurrentMap()->StartRoutine(PlayFireSkill());  // the next attack ends the companion's own
      break;
    case HeroesSkillID::skill_guanyu:
      Cast(Position(), true, owner.get());
      // With an effect in place the id stays set, and ChargeStep takes over from the next Tick. If
      // none could be made, the id is cleared below like that of other skills.
      if (skillFxHeroes) return;  // the charge ends it
      break;
    case HeroesSkillID::skill_defenseAtk:
    case HeroesSkillID::skill_transform_2:
      return;
    default:
      Cast(Position(), true, owner.get());
      break;
  }
  currentHeroesSkillID = HeroesSkillID::NONE;
}

void Heroes::CastSummon() {
  // A companion that was not summoned itself passes on its own id; a summoned one hands down the
  // id it was given.
  if (summonerID == 0) summonerID = heroesData->id;
  const glm::vec3 behind = Position() + 8.0f * Unit(Position() - target->Position());
  const glm::vec3 right = Unit(object->Rotation() * glm::vec3(1, 0, 0));
  for (int i = 0; i < 3; ++i) {
    const float aside = Random::Range(-8.0f, 8.0f);
    const glm::vec3 place(behind.x + right.x * aside, behind.y, behind.z + right.z * aside);
    if (auto* effect = CreateLeaderEffect(place, object->Rotation()))
      effect->Init(summonerID, false, this, target.get(), heroData, heroesData, owner.get(),
                   masteryStatus);
  }
}

void Heroes::CastLavaBreath() {
  // The rate is the number of effects, rounded down: 3.7 makes 3, and below 1 there are none.
  const int count = int(std::floor(heroesData->leaderSkillRate()));
  for (int i = 0; i < count; ++i) {
    auto* effect = CreateLeaderEffect(Position(), animController->object->Rotation());
    if (!effect) return;
    // The parent is set first because the offset that follows is relative to the body.
    effect->object->SetParent(body.get());
    effect->object->SetLocalPosition(
        {Random::Range(-1.3f, 1.3f), Random::Range(1.8f, 2.1f), Random::Range(-0.8f, -0.5f)});
    effect->Init(false, this, target.get(), heroData, heroesData, owner.get(), masteryStatus);
  }
}

void Heroes::CastTransform() {
  CreateEffect(std::string(kEffects) + "Monkey_Appear", SpawnPlace(), Position());
  if (object->ActiveSelf()) {
    PlaySound(SoundFX::sfx_hero_skill_wukong);
    if (!CreateLeaderEffect(Position(), object->Rotation())) return;  // nobody would show it again
    object->SetActive(false);
  }
  // Reached with the effect just made, or, if the companion was already hidden, with the one from
  // before, which is then started again.
  if (skillFxHeroes)
    skillFxHeroes->Init(false, this, target.get(), heroData, heroesData, owner.get(),
                        masteryStatus);
}

Routine Heroes::PlayFireSkill() {
  // The routine runs on the map and can outlive the companion, so `self` is tested after each wait
  // before a member is touched.
  const Ref<Heroes> self = this;
  PlaySound(SoundFX::sfx_hero_skill_dragonlord);
  const glm::vec3 centre = Position() + 3.5f * Unit(target->Position() - Position());
  for (int i = 0; i < 15; ++i) {
    const glm::vec3 offset(Random::Range(-17.0f, 17.0f), 0, Random::Range(-17.0f, 17.0f));
    if (auto* effect = CreateLeaderEffect(centre + offset, animController->object->Rotation()))
      effect->Init(false, this, target.get(), heroData, heroesData, owner.get(), nullptr);
    // Waits after the effects 0, 3, 6, 9 and 12: one falls at once, then three after each wait and
    // two after the last, spread over 2.25 seconds. A freeze breaks it off.
    if (i % 3 == 0) co_await WaitSeconds{0.45};
    if (!self || isFrozen) co_return;
  }
  co_await WaitSeconds{0.3};
  if (!self) co_return;
  // An rdcCT of 0.25 makes the skill ready again almost at once in about a quarter of the casts.
  if (masteryStatus && Random::Value() <= masteryStatus->rdcCT) heroesData->Cool = 0.01f;
}

void Heroes::ChargeStep() {
  const bool isGuanyu = currentHeroesSkillID == HeroesSkillID::skill_guanyu;
  if (!isGuanyu && currentHeroesSkillID != HeroesSkillID::skill_defenseAtk) return;
  if (!target) {
    EndRun();
    // A charge whose effect is gone has nothing to go on for.
    if (!isGuanyu || !skillFxHeroes) currentHeroesSkillID = HeroesSkillID::NONE;
    return;
  }
  const glm::vec3 there = target->Position();
  // Stops at striking distance, not on the target: from x 0 to a target at 10 with ranges 1 and 2
  // the goal is 7.
  const glm::vec3 goal = there + Unit(Position() - there) * (target->characterRange + attackRange);
  if (!DashTo(goal, heroData->speed * 4)) return;
  EndRun();
  if (!isGuanyu) {
    if (auto* effect = CreateLeaderEffect(Position(), object->Rotation()))
      effect->Init(true, this, target.get(), heroData, heroesData, owner.get(), masteryStatus);
    currentHeroesSkillID = HeroesSkillID::NONE;
    return;
  }
  auto* blade = dynamic_cast<InGameSkillEffectHeroesGuanyu*>(skillFxHeroes.get());
  // Passed to the effect to name the next target, so the charge goes from enemy to enemy until it
  // gets null. The Ref covers a call that comes after the companion is gone.
  const auto next = [self = Ref<Heroes>(this)](Character* another) {
    if (!self) return;
    self->target = another;
    if (!another) self->currentHeroesSkillID = HeroesSkillID::NONE;
  };
  if (blade)
    blade->DecreaseHitCount(target.get(), next);
  else
    currentHeroesSkillID = HeroesSkillID::NONE;
}

void Heroes::ForceActionSkill() {
  // A second call before the attack would save the unlimited range as the base and lose the real
  // one.
  if (attackRange == std::numeric_limits<float>::max()) return;
  baseAtkRange = attackRange;
  attackRange = std::numeric_limits<float>::max();
}
