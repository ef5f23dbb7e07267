/*
 * Holds the numbers a fighter brings into battle, with base values beside the buffs laid over
 * them, and adds mana for the hero and companions. Both structs list their members for the JSON
 * layer, so a new member is read and written only once it is in that list too.
 */
#pragma once

#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/json/Fields.h"

// The battle numbers of one fighter.
struct CharacterData {
  CharacterType cType = CharacterType::HERO;
  int id = 0;
  BigInteger atk;
  float range = 0;
  BigInteger maxHp, curHp, heal;
  float speed = 0, atkDelay = 0, criRate = 0;
  double superCriRate = 0, ultraCriRate = 0, hyperCriRate = 0, criPower = 0;
  BigInteger def;
  double damageRed = 0;
  BigInteger coin;
  int64_t stone = 0;
  float atkBuff = 1, atkSpeedBuff = 1, speedBuff = 0, criRateBuff = 0, superCriBuff = 0;
  BigInteger additionalDefenseBuff, additionalAtkBuff;
  float additionalUltraCritBuff = 0, additionalHyperCritBuff = 0, bossAtkRate = 1, avoidHitRate = 0;
  bool immuneSturn = false, immunePoison = false, immuneCurse = false, immuneFear = false,
       immuneSlow = false, immuneKnockback = false;
  float rageTime = 20;

  // Virtual so that a HeroData can be destroyed through a pointer to its base.
  virtual ~CharacterData() = default;
  // Adds only the flat bonus; atkBuff and bossAtkRate are not applied here.
  BigInteger GetAtk() const { return atk + additionalAtkBuff; }

  FIELDS(CharacterData, cType, id, atk, range, maxHp, curHp, heal, speed, atkDelay, criRate,
         superCriRate, ultraCriRate, hyperCriRate, criPower, def, damageRed, coin, stone, atkBuff,
         atkSpeedBuff, speedBuff, criRateBuff, superCriBuff, additionalDefenseBuff,
         additionalAtkBuff, additionalUltraCritBuff, additionalHyperCritBuff, bossAtkRate,
         avoidHitRate, immuneSturn, immunePoison, immuneCurse, immuneFear, immuneSlow,
         immuneKnockback, rageTime)
};

// Of the hero and the companions.
struct HeroData : CharacterData {
  float maxMana = 0, curMana = 0;
  int manaHeal = 0;

  // Names the base as well, so its fields go along with the three mana fields.
  FIELDS_OF(HeroData, CharacterData, maxMana, curMana, manaHeal)
};
