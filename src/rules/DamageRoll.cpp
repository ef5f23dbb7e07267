/*
 * Turns an attacker's attack value and a rate into a DamageData that holds the tier of the hit and
 * its damage before defences. Each function that returns a hit ends up in Roll, which decides the
 * tier with random draws. Normal attacks call it directly with their own buffs, while skills go
 * through RollSkill, and those of the hero are multiplied further by RollHeroSkill. Skills of the
 * heroes reuse the leader's roll and are then raised by mastery. No state is kept between calls.
 */
#include "data/records/CharacterData.h"
#include "data/records/HeroesData.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/records/SkillData.h"
#include "data/spec/NumberConst.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

using NumberUtil::BigIntMultiply;
using Quarnel::Utils::RoundDouble;
using Quarnel::Utils::RoundFloat;

namespace {

// The two odds that differ between normal attacks and skills. Roll reads the hyper and super odds
// from the character itself, buffs included, so those are the same for both.
struct Chances {
  double ultra;
  float critical;
};

// Tries the tiers from the highest down; each that fails costs one draw. `rate` is the strength of
// the attack against `base`.
void Roll(DamageData& hit, const CharacterData& charData, const BigInteger& base, float rate,
          Chances chances) {
  // The rate is folded in here, so the critical tiers multiply the bare base just once. With a
  // base of 1000, a criPower of 1.5 and a rate of 2, a plain critical deals 3000.
  const double critical = RoundDouble(charData.criPower, 2) * rate;
  auto land = [&](DamageType tier, double multiple) {
    hit.damageType = tier;
    hit.damage = BigIntMultiply(base, critical * multiple);
  };
  // The order matters: the first tier that passes ends the chain, so a lower tier's real chance is
  // its rate times the odds that all higher ones failed. A hit that passes none keeps its NORMAL
  // type, and at a rate of exactly 1 it takes the base without a multiplication.
  if (charData.hyperCriRate + charData.additionalHyperCritBuff >= Random::Value())
    land(DamageType::HYPER_CRITICAL, NumberConst::HYPER_CRI_MULTIPLE_DMG);
  else if (chances.ultra >= Random::Value())
    land(DamageType::ULTRA_CRITICAL, NumberConst::ULTRA_CRI_MULTIPLE_DMG);
  else if (charData.superCriRate + charData.superCriBuff >= Random::Value())
    land(DamageType::SUPER_CRITICAL, Random::Range(float(NumberConst::SUPER_CRI_MULTIPLE_DMG),
                                                   NumberConst::SUPER_CRI_MULTIPLE_DMG + 0.5f));
  else if (chances.critical >= Random::Value())
    land(DamageType::CRITICAL, 1);
  else
    hit.damage = rate == 1 ? base : BigIntMultiply(base, rate);
}

// Rounds the rate to two decimals before rolling and passes the plain ultra and critical rates,
// leaving out the buffs that normal attacks add to them.
StatCalculator::Damage RollSkill(Ref<Character> attacker, const CharacterData& charData,
                                 float rate) {
  auto hit = std::make_shared<DamageData>(std::move(attacker));
  Roll(*hit, charData, charData.GetAtk(), RoundFloat(rate, 2),
       {charData.ultraCriRate, charData.criRate});
  // Set for the plain critical tier only; the higher tiers have to be told from damageType.
  hit->isCritical = hit->damageType == DamageType::CRITICAL;
  return hit;
}

// A skill of the hero also grows with its school and with the attack buff.
StatCalculator::Damage RollHeroSkill(Ref<Character> attacker, const CharacterData& charData,
                                     const SkillData& skillData, float rate) {
  auto hit = RollSkill(std::move(attacker), charData, rate);
  const float school = StatCalculator::GetSkillDamageRateByType(skillData.metaData->type, false);
  // Both factors are applied after the roll, so they scale critical and ordinary hits alike. 1000
  // damage with a school rate of 1.2 and an attack buff of 1.5 becomes 1200, then 1800.
  hit->damage = BigIntMultiply(hit->damage, RoundFloat(school, 2));
  hit->damage = BigIntMultiply(hit->damage, RoundFloat(charData.atkBuff, 2));
  hit->bossDamageRate = charData.bossAtkRate;
  return hit;
}

float RateOf(const SkillData& skillData, bool isCollectionSkill) {
  return isCollectionSkill ? skillData.ColDamageRate() : skillData.DamageRate();
}

}  // namespace

StatCalculator::Damage StatCalculator::GetNormalDamageData(Ref<Character> attacker,
                                                           const CharacterData& charData,
                                                           float multiple, AttackType type) {
  auto hit = std::make_shared<DamageData>(std::move(attacker));
  hit->attackType = type;
  hit->bossDamageRate = charData.bossAtkRate;
  // The multiple goes into the base and the rate stays 1, so an ordinary hit deals the base as it
  // is and criticals multiply on top of it.
  Roll(*hit, charData, BigIntMultiply(charData.GetAtk(), multiple), 1,
       {charData.ultraCriRate + charData.additionalUltraCritBuff,
        charData.criRate + charData.criRateBuff});
  return hit;
}

StatCalculator::Damage StatCalculator::GetSkillDamageData(Ref<Character> attacker,
                                                          const CharacterData& charData,
                                                          const SkillData& skillData,
                                                          bool isCollectionSkill) {
  return RollHeroSkill(std::move(attacker), charData, skillData,
                       RateOf(skillData, isCollectionSkill));
}

// The collection rate is added to the skill's own rate, scaled by multiple: 2 and 0.5 with a
// multiple of 3 give 3.5.
StatCalculator::Damage StatCalculator::GetColWhirlwindDamageData(Ref<Character> attacker,
                                                                 const CharacterData& charData,
                                                                 const SkillData& skillData,
                                                                 float multiple) {
  return RollHeroSkill(std::move(attacker), charData, skillData,
                       skillData.DamageRate() + skillData.ColDamageRate() * multiple);
}

StatCalculator::Damage StatCalculator::GetHeroesSkillDamageData(
    Ref<Character> attacker, const CharacterData& charData, const HeroesData& heroesData,
    const HeroesMasteryStatus* masteryStatus, float notSkillValue) {
  auto hit = GetHeroesLeaderDamageData(std::move(attacker), charData, heroesData, masteryStatus,
                                       notSkillValue);
  RaiseHeroesSkill(*hit, masteryStatus);
  return hit;
}

// Without a mastery status the hit stays as it is, and the friendship bonus is not applied either.
// Otherwise the two shares are added first: 0.2 and 0.1 raise 1000 to 1300.
void StatCalculator::RaiseHeroesSkill(DamageData& hit, const HeroesMasteryStatus* masteryStatus) {
  if (!masteryStatus) return;
  const double share =
      masteryStatus->atkSkill + Data().GetHeroesFriendshipStat(StatKey::hero_skill_damage);
  hit.damage += BigIntMultiply(hit.damage, share);
}

// A notSkillValue of 0 means the leader's own skill rate; any other value replaces it. School,
// attack buff and boss rate play no part, so bossDamageRate keeps its default of 1.
StatCalculator::Damage StatCalculator::GetHeroesLeaderDamageData(Ref<Character> attacker,
                                                                 const CharacterData& charData,
                                                                 const HeroesData& heroesData,
                                                                 const HeroesMasteryStatus*,
                                                                 float notSkillValue) {
  return RollSkill(std::move(attacker), charData,
                   notSkillValue == 0 ? heroesData.leaderSkillRate() : notSkillValue);
}

// Returns a rate, not damage, and makes no random draw.
float StatCalculator::GetBuffSkillDamageData(const CharacterData&, const SkillData& skillData,
                                             bool isCollectionSkill) {
  const float rate = RateOf(skillData, isCollectionSkill);
  // Skills with a type get a whole number. In the default rounding mode halves go to the even
  // neighbour, so 2.5 becomes 2 and 3.5 becomes 4.
  return skillData.metaData->type == SkillType::NONE ? rate : std::nearbyint(rate);
}
