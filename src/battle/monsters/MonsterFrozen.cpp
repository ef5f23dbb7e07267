/*
 * Binds a monster to the frozen valley's tower: every tick takes the target afresh from the
 * battle, and the usual monster logic runs only while that tower exists.
 */
#include "battle/monsters/MonsterFrozen.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"

void MonsterFrozen::Tick() {
  const auto* game = Battle::Now();
  target = game ? game->frozenTower : Ref<Character>();
  if (target)
    Monster::Tick();
  else if (!isShowing && !HasDied() && animController &&
           animController->State() != AnimState::IDLE &&
           animController->IsAnimationAttackFinish(true))
    StartIdle();
}

Character::DamagePtr MonsterFrozen::RollHit() {
  auto hit = std::make_shared<DamageData>(DamageType::NORMAL, this);
  // Attack power is used as it stands, raised to 1 if it is lower.
  hit->damage = std::max(BigInteger(1), data->atk);
  return hit;
}

// The fight goes on: no boss ends the music here.
Routine MonsterFrozen::PlayDie() {
  // The fade runs beside the death clip; removal waits for the clip.
  StartRoutine(FadeOut(0.3f, 1));
  if (animController) co_await animController->PlayAnim(AnimState::DEAD, 1);
  if (auto* game = Battle::Now()) game->RemoveMonster(this);
  Leave();
}
