/*
 * Runs the life of a spring bud, which is hidden and reopened instead of being destroyed. InitDie
 * puts it to sleep, Rebirth opens it and enters it in the map's list of monsters, and Hit wears it
 * down until Die takes it out again. The DEAD state stands for hidden as well as felled, and blows
 * are refused throughout.
 */
#include "battle/monsters/MonsterSpring.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/Hero.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/SoundManager.h"
#include "rules/StatCalculator.h"

void MonsterSpring::InitDie() {
  isKnockbackLock = true;
  isShowing = false;
  knockbackForceValue = 10;
  if (animController) animController->SetState(AnimState::HIDE);
  // Set directly and not through Die, so that no kill is reported for a bud that was never open.
  state = CharacterState::DEAD;
  if (hpBar) hpBar->object->SetActive(false);
}

void MonsterSpring::Rebirth() {
  if (body) body->SetActive(true);
  SetBodyColor({});
  if (hpBar) hpBar->object->SetActive(true);
  // Ends a PlayDie that may still be running, which would otherwise switch the body off again
  // after the rebirth.
  StopAllRoutines();
  StartRoutine(PlayRebirth());
}

Routine MonsterSpring::PlayRebirth() {
  co_await animController->PlayAnim(AnimState::REBIRTH, 1);
  // Only now can it be struck, as Hit refuses while the state is DEAD. The entry in the map's list
  // matches the removal in Die, so each rebirth adds it once.
  state = CharacterState::IDLE;
  if (auto* map = CurrentMap()) map->monsters.push_back(this);
  co_await animController->PlayAnim(AnimState::IDLE, 1);
}

bool MonsterSpring::Hit(const Blow& blow) {
  const DamagePtr& damageData = blow.damage;
  const auto* game = Battle::Now();
  if (!data || HasDied() || !damageData->attacker || (game && game->noHit)) return false;
  FlashHit();
  StartRoutine(PlayHit());
  if (auto* sounds = SoundManager::Instance())
    sounds->PlaySFX(damageData->damageType == DamageType::ULTRA_CRITICAL
                        ? SoundFX::sfx_attack_ultra_critical
                    : damageData->isCritical ? SoundFX::sfx_attack_critical
                                             : SoundFX::sfx_attack);
  if (hitFx) ParticleSystem::PlayAll(hitFx.get());
  // What the hero has learned elsewhere doesn't count here; his spirits bring their own strength.
  const CharacterType from = damageData->attacker->GetCharacterType();
  // Replaces the damage worked out before: an upgrade stat of 4 makes every blow of the hero or
  // his companions cost 5.
  if (from == CharacterType::HERO || from == CharacterType::HEROES)
    damageData->realDamage =
        int(1 + StatCalculator::GetSpringUpgradeStat(SpringUpgradeType::SPRING_ATK));
  CheckDps(*damageData, false);
  ShowDamage(damageData);
  // Held at zero, so the test below also catches a blow larger than what was left: 3 minus 5
  // becomes 0 and the bud falls.
  data->curHp = std::max(BigInteger(0), BigInteger(data->curHp - damageData->realDamage));
  if (data->curHp == 0) Die();
  return false;
}

Routine MonsterSpring::PlayHit() {
  co_await animController->PlayAnim(AnimState::HIT, 1);
  if (!HasDied()) co_await animController->PlayAnim(AnimState::IDLE, 1);
}

void MonsterSpring::Die() {
  if (HasDied()) return;
  state = CharacterState::DEAD;
  if (Hero* hero = Battle::PlayersHero(); hero && IsPlayerTarget) hero->CleanTarget();
  if (hpBar) hpBar->object->SetActive(false);
  // Must come before PlayDie is started, or it would stop that too. It also ends a PlayHit whose
  // clips would get in the way.
  StopAllRoutines();
  // Nobody strikes at one that has fallen.
  if (auto* game = Battle::Now()) {
    game->RemoveMonster(this);
    game->KilledMonster(this);
  }
  if (object->Active()) StartRoutine(PlayDie());
}

Routine MonsterSpring::PlayDie() {
  co_await animController->PlayAnim(AnimState::DEAD, 1);
  isAttachedCurse = false;
  co_await animController->PlayAnim(AnimState::HIDE, 1);
  // Only the body is switched off; the object stays, so that Rebirth can use it again.
  if (body) body->SetActive(false);
}

void MonsterSpring::OnKnockback() {
  const auto* map = CurrentMap();
  if (!map) return;
  const auto about =
      map->FindSceneCharactersAll(CharacterType::MONSTER_SPRING, knockbackDistance, Position());
  CharactersKnockback({about.begin(), about.end()});
}

void MonsterSpring::OnDie() {
  if (dieEffect) ParticleSystem::PlayAll(dieEffect.get());
}
