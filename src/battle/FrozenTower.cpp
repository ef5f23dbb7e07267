/*
 * Keeps the tower's hit points: StartUp fills them, Hit takes from them and, at 0, leads through
 * Die to PlayDie, which reports false to the map and fades the tower out.
 */
#include "battle/FrozenTower.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameHpBar.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/SoundManager.h"
#include "rules/StatCalculator.h"

float FrozenTower::FullHp() const {
  // The upgrade is a share on top: 5 with a stat of 0.2 gives 6.
  return defaultMaxTowerHp *
         (1 + StatCalculator::GetFrozenSpiritUpgradeStat(FrozenUpgradeType::FROZEN_TOWER_HP));
}

Routine FrozenTower::StartUp() {
  isShowing = false;
  maxTowerHp = currentTowerHp = FullHp();
  return Character::StartUp();
}

Routine FrozenTower::PlayShow(bool) {
  co_await FadeIn(0.5f);
  isShowing = false;
}

void FrozenTower::UpgradeTowerHp() {
  const float full = FullHp();
  // Adds only the gain: 3 of 5 becomes 4 of 6 when the full value rises by 1.
  currentTowerHp += full - maxTowerHp;
  maxTowerHp = full;
}

// True when no hit points are left after the blow.
bool FrozenTower::Hit(const Blow& blow) {
  if (const auto* game = Battle::Now(); game && game->noHit) return false;
  currentTowerHp = std::max(0.0f, currentTowerHp - blow.damage->damage.convert_to<float>());
  if (auto* camera = CameraManager::Instance()) camera->Shake(4, 0.25f);
  if (hitFx) ParticleSystem::PlayAll(hitFx.get());
  if (currentTowerHp > 0) return false;
  Die();
  return true;
}

void FrozenTower::Die() {
  // A tower already dead returns before the map is told again.
  if (state == CharacterState::DEAD) return;
  Character::Die();
  if (hpBar) hpBar->object->SetActive(false);
  StartRoutine(PlayDie());
}

Routine FrozenTower::PlayDie() {
  PlaySound(SoundFX::sfx_died);
  if (auto* map = CurrentMap()) map->FinishGamePrograss(false);
  co_await FadeOut(0.5f, 0.5f);
}
