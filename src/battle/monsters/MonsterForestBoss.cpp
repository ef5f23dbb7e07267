/*
 * Plays the forest boss's attack and deals its damage. PlayAttack only picks and plays a clip; the
 * damage comes from Strike, reached through OnAttackHit and OnAttackSkill, which checks target,
 * record and reach when the blow lands.
 */
#include "battle/monsters/MonsterForestBoss.h"

#include "foundation/core/SoundManager.h"
#include "rules/StatCalculator.h"

Routine MonsterForestBoss::PlayAttack() {
  isAttackLock = true;
  const bool isSkill = Random::Range(0, 3) == 0;
  co_await animController->PlayAnim(isSkill ? AnimState::SKILL : GetAttackAnim(), 1.5f);
  StartIdle();
}

void MonsterForestBoss::OnAttackHit() {
  if (!HasDied()) Strike(SoundFX::sfx_monster_boss_atack, false);
}

void MonsterForestBoss::Strike(SoundFX sound, bool isAnimate) {
  if (!target || !data || !InReach(GetTargetDistance())) return;
  if (auto* sounds = SoundManager::Instance(); sounds && data->cType == CharacterType::BOSS)
    sounds->PlaySFX(sound);
  const auto hit = StatCalculator::GetNormalDamageData(this, *data, AttackType::NONE);
  // A true result means the target fell, so it is let go.
  if (target->Hit({.damage = hit, .push = glm::vec3(0), .isThrow = isAnimate})) target = nullptr;
}
