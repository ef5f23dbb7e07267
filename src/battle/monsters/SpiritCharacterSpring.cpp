/*
 * Runs a summoned spirit: InitData gives it a record for its tier, StartUp plays the entrance, and
 * FindTarget, PlayAttack and OnAttackHit do the fighting. Merge ends the fight by setting
 * mergePlace, from then on LateTick pulls the spirit there, and HasArrived() reports when it is
 * close enough. Renew clears both merge fields so that the same object can serve again.
 */
#include "battle/monsters/SpiritCharacterSpring.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "rules/StatCalculator.h"

namespace {

constexpr float kSpeed = 9, kPull = 40, kMergeReach = 2, kSlowFrom = 5;

}  // namespace

int SpiritCharacterSpring::DamageOf(SpringCharacterID tier) {
  int base = 1;
  // Five times the damage for each step above TIER1, so two steps up give 1 * 5 * 5 = 25. The
  // upgrade share is added afterwards and the fraction is cut off.
  for (int i = ToInt(SpringCharacterID::TIER1); i < ToInt(tier); ++i) base *= 5;
  return int(float(base) *
             (1 + StatCalculator::GetSpringUpgradeStat(SpringUpgradeType::SPRING_ATK)));
}

void SpiritCharacterSpring::Renew() {
  mergePlace.reset();
  hasArrived = false;
  Character::Renew();
}

void SpiritCharacterSpring::InitData(SpringCharacterID tier) {
  // Must be read before SetRecord, which would make a first use look like a repeat. On a repeat,
  // Start comes last because Tier() reads the id set here.
  const bool isAgain = Data();
  if (isAgain) Renew();
  auto record = std::make_shared<CharacterData>();
  record->cType = CharacterType::SPIRIT_SPRING;
  record->id = id = ToInt(tier);
  record->speed = kSpeed;
  record->range = attackRange;
  SetRecord(std::move(record));
  if (isAgain) Start();
}

Routine SpiritCharacterSpring::StartUp() {
  co_await Character::StartUp();
  // The great ones descend.
  if (Tier() > SpringCharacterID::TIER3 && animController) {
    isNonStateKnockbackLock = true;
    co_await animController->PlayAnim(AnimState::SUMMON, 1);
    // Merge may have begun during the animation; its knockback lock must then stay on.
    if (mergePlace) co_return;
    isNonStateKnockbackLock = false;
  }
  isShowing = false;
}

bool SpiritCharacterSpring::FindTarget() {
  const auto* game = Battle::Now();
  target = game ? game->FindTarget(object) : nullptr;
  return bool(target);
}

Routine SpiritCharacterSpring::PlayAttack() {
  isAttackLock = true;
  static constexpr AnimState kAttacks[] = {AnimState::ATK1, AnimState::ATK2, AnimState::ATK3};
  // Counts the usable entries of kAttacks, so it must not exceed that array's length.
  const int known = Tier() > SpringCharacterID::TIER3 ? 3 : 2;
  co_await animController->PlayAnim(kAttacks[Random::Range(0, known)], 1);
  isAttackLock = false;
}

void SpiritCharacterSpring::OnAttackHit() {
  // The target can be gone or out of reach by the time the swing lands.
  if (state == CharacterState::DEAD || !target || !InReach(GetTargetDistance())) return;
  auto hit = std::make_shared<DamageData>(DamageType::SUPER_CRITICAL, this);
  hit->damage = hit->realDamage = DamageOf(Tier());
  target->Hit({hit, Unit(Forward()) * 2.0f});
}

void SpiritCharacterSpring::Merge(const glm::vec3& place) {
  Character::Die();
  isNonStateKnockbackLock = true;
  mergePlace = place;
  // Has to come before StartRoutine, or the idle animation would be stopped along with the attack.
  StopAllRoutines();
  if (animController) StartRoutine(animController->PlayAnim(AnimState::IDLE, 1));
}

void SpiritCharacterSpring::LateTick() {
  Character::LateTick();
  if (!mergePlace) return;
  const float distance = glm::distance(Position(), *mergePlace);
  hasArrived = distance <= kMergeReach;
  if (hasArrived) return;
  // Softly at the end.
  const float share = distance > kMergeReach + kSlowFrom ? 1 : std::min(distance / kSlowFrom, 0.5f);
  // At distance 10 the pull is the full 40 a second, at 6 it is half, and at 2.2 it is 2.2 / 5 of
  // it, 17.6.
  object->SetPosition(MoveTowards(Position(), *mergePlace, share * kPull * Clock::delta));
  TurnTo(*mergePlace);
}
