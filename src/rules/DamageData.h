#pragma once

#include "engine/engine.h"
#include "engine/json/Enum.h"
#include "engine/math/BigInteger.h"

class Character;

ENUM(AttackType, int, NONE, KNOCKBACK)

ENUM(DamageType, int, NONE = -1, NORMAL, CRITICAL, HIT_PLAYER, MISS, BLOCKED, POISON, CURSE, STUN,
     CURSE_DMG, POISON_DMG, SUPER_CRITICAL, ULTRA_CRITICAL, HYPER_CRITICAL, REFLECT)

// One hit. The attacker rolls it, the target's intake fills in what it really took.
struct DamageData {
  Ref<Character> attacker;  // may be gone by the time the hit lands
  BigInteger damage = 0;    // before the target's defences
  BigInteger realDamage = 0;
  bool isCritical = false;
  bool isHeroDamage = false;  // of the hero's side; the intake sets it
  AttackType attackType = AttackType::NONE;
  DamageType damageType = DamageType::NORMAL;
  float bossDamageRate = 1;

  DamageData() = default;
  explicit DamageData(Ref<Character> attacker) : attacker(std::move(attacker)) {}
  DamageData(DamageType type, Ref<Character> attacker)
      : attacker(std::move(attacker)), damageType(type) {}
};
