/*
 * Drives the raid dragons, which share one flow and differ only in the RaidStyle that GetStyle
 * returns. CheckAction starts an attack once the target is in reach, PlayAttack picks the clip,
 * and the attack callbacks pass the matching blow of the style to Strike. Strike deals damage,
 * shove, stun, freeze and poison.
 */
#include "battle/monsters/MonsterRaid.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/InGameAttached.h"
#include "battle/hero/Hero.h"
#include "engine/app/Driver.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"

namespace {

constexpr float kFreezeSeconds = 2.5f, kFreezeRange = 20, kShoveReach = 56.568542f;
constexpr float kSkillSpeed = 1.5f;
constexpr int kPoisonTicks = 4;
constexpr float kPoisonShare = 0.03f;

}  // namespace

const RaidStyle& MonsterRaid::GetStyle() const {
  // Static, so that every call hands out the same object: Strike recognises the skill by its
  // address, which a style returned by value would break.
  static const RaidStyle style;
  return style;
}
const RaidStyle& MonsterRaidRed::GetStyle() const {
  static const RaidStyle style{.normalSpeed = 2, .hasSkills = true};
  return style;
}
const RaidStyle& MonsterRaidGreen::GetStyle() const {
  static const RaidStyle style{.normalSpeed = 1.5f, .hasSkills = true, .poisons = true};
  return style;
}
const RaidStyle& MonsterRaidBlue::GetStyle() const {
  // A blow named here replaces the header's default as a whole. The blue skill therefore has push
  // 0 and stun 0, not the 10 and 1 of the plain style.
  static const RaidStyle style{
      .normalSpeed = 1.5f,
      .hasSkills = true,
      .normal = {5, 0.8f},
      .skill = {.isShove = false},
      .special = {.stun = kFreezeSeconds, .onlyBossStuns = false, .freezes = true}};
  return style;
}
const RaidStyle& MonsterRaidGold::GetStyle() const {
  static const RaidStyle style{
      .normalSpeed = 2,
      .hasSkills = true,
      .normal = {5, 0.8f},
      .skill = {10, kFreezeSeconds, true, false},
      .special = {.push = 80, .stun = kFreezeSeconds, .onlyBossStuns = false, .freezes = true},
      .poisons = true};
  return style;
}

int MonsterRaid::RandomAttackState() {
  return cheatChangeAttackState != -1 && Driver::Running() ? cheatChangeAttackState
                                                           : Random::Range(0, 5);
}

// Goes straight to Character::Tick, so whatever Monster::Tick adds doesn't run for a dragon.
void MonsterRaid::Tick() {
  if (!target) target = Battle::PlayersHero();
  Character::Tick();
}

void MonsterRaid::CheckAction() {
  const float distance = GetTargetDistance();
  // The check for ATK keeps a running attack from being started anew on each tick.
  if (distance < 0 || !InReach(distance) || state == CharacterState::ATK) return;
  atkDelay = 0;
  state = CharacterState::ATK;
}

Routine MonsterRaid::PlayAttack() {
  isAttackLock = true;
  const RaidStyle& style = GetStyle();
  const bool draws = style.hasSkills && data->cType == CharacterType::BOSS;
  // Without a draw the value is -1, which falls through to the normal attack, so only a boss with
  // skills uses the other clips.
  const int drawn = draws ? RandomAttackState() : -1;
  if (drawn == 0)
    co_await animController->PlayAnim(AnimState::SKILL, kSkillSpeed);
  else if (drawn == 1)
    co_await animController->PlayAnim(AnimState::SPECIAL_ATK, kSkillSpeed);
  else
    co_await animController->PlayAnim(GetAttackAnim(), style.normalSpeed);
  StartIdle();  // its clips would stand at their end
}

void MonsterRaid::Strike(const RaidBlow& blow) {
  if (HasDied() || !data) return;
  // Comes before the test of reach, since the freeze strikes those about even when the target
  // itself is too far away or gone.
  if (blow.freezes) FreezeAll();
  if (!target || !InReach(GetTargetDistance())) return;
  const bool isBoss = data->cType == CharacterType::BOSS;
  if (isBoss)
    PlaySound(&blow == &GetStyle().skill ? SoundFX::sfx_monster_boss_skill
                                         : SoundFX::sfx_monster_boss_atack);
  const auto hit = StatCalculator::GetNormalDamageData(
      this, *data, isBoss && blow.isShove ? AttackType::KNOCKBACK : AttackType::NONE);
  // A blow that doesn't shove carries an empty force, which is not the same as a push of length
  // zero.
  const Force force = blow.isShove ? Force(Unit(body->Forward()) * blow.push) : Force();
  // With the default normal blow a boss stuns for 0.2 seconds and a lesser dragon not at all;
  // blows with onlyBossStuns off stun from either.
  const float stun = isBoss || !blow.onlyBossStuns ? blow.stun : 0;
  if (target->Hit({.damage = hit,
                   .push = force,
                   .stun = stun,
                   .isThrow = blow.isAnimate,
                   .freezes = blow.freezes}))
    target = nullptr;
  else if (GetStyle().poisons)
    Poison();
}

void MonsterRaid::FreezeAll() {
  for (Character* character :
       Battle::Now()->FindSceneCharactersAll(GetCharacterType(), kFreezeRange))
    if (character != this) character->Frozen(kFreezeSeconds);
}

// The mark of a curse keeps a second poison away while one works.
void MonsterRaid::Poison() {
  auto* pools = ObjectPoolManager::Instance();
  if (!pools || target->IsAttachedCurse() || !target->SetAttachedCurse(true)) return;
  auto damage = std::make_shared<DamageData>(DamageType::CURSE, this);
  // Worked out once, from the hit points left at this moment: 1000 left give a damage of 30,
  // handed over with 4 ticks.
  damage->damage = NumberUtil::BigIntMultiply(target->GetCurHP(), kPoisonShare);
  if (auto* made =
          pools->GetObjectFromPool(PoolObjectType::game_attached_poison, target->Position()))
    made->Get<InGameAttached>()->Init(true, target.get(), damage, kPoisonTicks);
}

void MonsterRaid::OnKnockback() {
  const auto found = Battle::Now()->FindSceneCharactersAll(GetCharacterType(), knockbackRanage);
  CharactersKnockback({found.begin(), found.end()});
}

void MonsterRaid::CharactersKnockback(const std::vector<Ref<Character>>& characters) {
  for (auto& character : characters) {
    if (!character || character->state == CharacterState::DEAD) continue;
    const glm::vec3 way = character->Position() - Position();
    // The shove weakens with distance: at 0 the share is 1, at about 28.3 it is 0.5, which makes a
    // force of 15 with the dragon's value of 30. Past kShoveReach the share turns negative and
    // would pull, so knockbackRanage should stay below it.
    const float share = 1 - glm::length(way) / kShoveReach;
    StartRoutine(character->NonStateKnockback(Unit(way) * share * knockbackForceValue, 0, false));
  }
}

// Passes on the damage alone, which drops push, stun and freeze; a shared blow is refused
// outright.
bool MonsterRaid::Hit(const Blow& blow) { return !blow.isShare && Monster::Hit({blow.damage}); }
