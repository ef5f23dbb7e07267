/*
 * Runs companion skills that strike nobody. Init sorts them by skill id into two paths: a timed
 * raise of numbers, or a single act of help that HelpOwner carries out as a routine. Raise(1) and
 * Raise(-1) form a pair tied together by isRaised_, and both read buffStat, so that value has to
 * stay the same between them. Tick counts runningTime down, shrinks the effect, rolls the cooldown
 * where isCoolingReset allows it, and gives the object back.
 */
#include "skills/CompanionBuffs.h"

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/CameraManager.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/HeroesData.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "skills/SkillBuffs.h"
#include "skills/SkillStrike.h"

namespace {

// How a companion helps its side at once: by a skill of the hero, or by healing.
InGameSkillEffectHeroesBuff::Help HelpOf(HeroesSkillID skill) {
  // Each skill listed here needs a shake above 0, because Init takes a shake of 0 to mean that the
  // skill is no help and sends it down the raising path.
  switch (skill) {
    case HeroesSkillID::skill_heal:
      return {SkillID::None, 0.1f};
    case HeroesSkillID::skill_tornado:
      return {SkillID::Tornado, 0.1f};
    case HeroesSkillID::skill_berserk:
      return {SkillID::Berserk, 0.15f};
    case HeroesSkillID::skill_chainlightening:
      return {SkillID::ChainLightening, 0.2f};
    case HeroesSkillID::skill_divinesword:
      return {SkillID::DivineSword, 0.25f};
    case HeroesSkillID::skill_darkorb:
      return {SkillID::DarkOrb, 0.3f};
    default:
      return {};
  }
}

}  // namespace

void InGameSkillEffectHeroesBuff::Init(bool follow, Character* caster, Character* at,
                                       std::shared_ptr<CharacterData> data,
                                       std::shared_ptr<HeroesData> companion, Character* side,
                                       std::shared_ptr<const HeroesMasteryStatus> masteries) {
  PlayStartSound();
  InGameSkillEffectHeroes::Init(follow, caster, at, std::move(data), std::move(companion), side,
                                std::move(masteries));
  // From here on the fields are read and not the parameters, which were moved from in the call
  // above.
  const float rate = heroesData->leaderSkillRate();
  const HeroesSkillID skill = heroesData->metaData->skill_id;
  runningTime = 4;
  buffStat = rate;
  float shake = 0.1f;
  switch (skill) {
    case HeroesSkillID::skill_crit:
    case HeroesSkillID::skill_superCrit:
      // For both criticals the rate is the duration and the strength is fixed: a rate of 6 gives
      // 100 for six seconds.
      runningTime = rate;
      buffStat = 100;
      break;
    case HeroesSkillID::skill_hell:
      runningTime = rate;
      buffStat = heroesData->leaderSkillRate2();
      // Hell shares the stronger shake and the end without shrinking, but keeps its own buffStat
      // thanks to the test on the next line. Yubi takes a factor instead: a rate of 0.5 becomes
      // 1.5, and Raise hands over 1 to undo it.
      [[fallthrough]];
    case HeroesSkillID::skill_yubi:
      if (skill == HeroesSkillID::skill_yubi) buffStat = rate + 1;
      shake = 0.3f;
      shrinkRate = 0;
      break;
    case HeroesSkillID::skill_alchemy:
      runningTime = 2;
      isCoolingReset = false;
      shake = 0;
      Battle::CompanionCast(heroesData->metaData->id);
      RewardManager::AlchemyEquip();
      Data().SaveData(DataType::Equipment);
      GameManager::RefreshUI();
      break;
    default: {
      const Help help = HelpOf(skill);
      if (help.shake == 0) break;
      // One second outlasts the half second that HelpOwner waits before it rolls the cooldown. The
      // return below skips Raise, so isRaised_ stays false and Finish has nothing to take back.
      runningTime = 1;
      shrinkRate = 4;
      isCoolingReset = false;
      StartRoutine(HelpOwner(help));
      return;
    }
  }
  CameraShake{shake, 0.25f}.Play();
  isRaised_ = true;
  Raise(1);
}

// A heal, or a skill of the hero that the companion casts itself.
Routine InGameSkillEffectHeroesBuff::HelpOwner(Help help) {
  const Hero* hero = Battle::PlayersHero();
  if (!hero || hero->GetState() == CharacterState::DEAD) co_return;
  CameraShake{help.shake, 0.25f}.Play();
  if (horoes) horoes->IsLookHero = true;
  const bool isRage = help.skill == SkillID::Berserk;
  if (help.skill == SkillID::None) {
    HealOwner();
  } else if (horoes && owner) {
    // Only a rage passes a callback. It rolls the cooldown when the rage is over and sets
    // runningTime to 0, so that Tick then ends this effect.
    std::function<void(InGameSkillEffect*)> ended;
    if (isRage)
      ended = Guard(this, [this](InGameSkillEffect*) {
        CheckResetCoolTime();
        runningTime = 0;
      });
    // No other rage before this one is over.
    if (horoes->ActionSkill(ToInt(help.skill), true, ended) && isRage) {
      // An hour merely keeps this effect alive until the callback sets the time to 0. The next
      // lines rely on the rage just cast being the last entry in skillFxList.
      runningTime = 3600;
      if (auto* rage = dynamic_cast<InGameSkillEffectBuff*>(horoes->skillFxList.back().get()))
        rage->runningTime = buffStat;  // the companion's own
    }
  }
  co_await WaitSeconds{0.5};
  if (horoes) horoes->IsLookHero = false;
  co_await NextFrame();
  // A rage is left out because its callback does the roll; otherwise it would be rolled twice.
  if (!isRage) CheckResetCoolTime();
}

// With sign 1 it gives and with -1 it takes back. The sums add and subtract the same amount, while
// hell and yubi are set outright and go back to their neutral values, 0 and 1.
void InGameSkillEffectHeroesBuff::Raise(float sign) {
  switch (heroesData->metaData->skill_id) {
    case HeroesSkillID::skill_crit:
      chaData->criRateBuff += buffStat * sign;
      break;
    case HeroesSkillID::skill_superCrit:
      chaData->superCriBuff += buffStat * sign;
      break;
    case HeroesSkillID::skill_swift:
    case HeroesSkillID::skill_swift_2:
      chaData->atkBuff += 2 * buffStat * sign;  // of a strength that counts twice
      chaData->atkSpeedBuff += 2 * sign;
      if (horoes) horoes->RefreshStat();
      break;
    case HeroesSkillID::skill_hell:
      if (!IsPlayers()) {  // nothing for the player's party
        if (horoes) horoes->UpdateDarkKnightStat(sign > 0, buffStat);
      } else if (auto* game = Battle::Now()) {
        game->ActionHellSkill(sign > 0, sign > 0 ? buffStat : 0);
      }
      break;
    case HeroesSkillID::skill_yubi:
      if (!IsPlayers()) {
        if (horoes) horoes->UpdateYubiStat(false, sign > 0 ? buffStat : 1);
      } else if (Hero* hero = Battle::PlayersHero()) {
        hero->UpdateYubiSkillStat(sign > 0, sign > 0 ? buffStat : 1);
      }
      break;
    default:
      break;
  }
}

// SetHeal gets the new total, not the gain. With 1000 maximum health and a buffStat of 0.2 the
// heal is 200; a mastery of 0.5 and a friendship stat of 0.1 add 60 percent of that, so 320 is
// added to the current health. Owners that are neither a Hero nor a MonsterHero get nothing.
void InGameSkillEffectHeroesBuff::HealOwner() {
  if (!owner || !owner->Data()) return;
  const CharacterData& numbers = *owner->Data();
  BigInteger amount =
      NumberUtil::BigIntMultiply(numbers.maxHp, NumberUtil::RoundFloat(buffStat, 2));
  if (masteryStatus)
    amount += NumberUtil::BigIntMultiply(
        amount, NumberUtil::RoundFloat(masteryStatus->atkSkill, 2) +
                    Data().GetHeroesFriendshipStat(StatKey::hero_skill_damage));
  if (auto* hero = dynamic_cast<Hero*>(owner.get()))
    hero->SetHeal(numbers.curHp + amount);
  else if (auto* rival = dynamic_cast<MonsterHero*>(owner.get()))
    rival->SetHeal(numbers.curHp + amount);
}

void InGameSkillEffectHeroesBuff::Finish() {
  InGameSkillEffectHeroes::Finish();
  // The exchange clears the flag before taking back, so a second Finish cannot subtract the
  // numbers again.
  if (std::exchange(isRaised_, false)) Raise(-1);
  if (horoes) horoes->IsLookHero = false;
  if (auto* sounds = SoundManager::Instance()) sounds->StopSFX(soundFx);
}

void InGameSkillEffectHeroesBuff::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  // Losing the caster ends the effect early, even with time left.
  if (runningTime >= 0 && character) return;
  // ShrinkOut is asked again each frame until it reports true, so the cooldown roll below happens
  // once, after the shrinking. A shrinkRate of 0 skips this wait.
  if (shrinkRate > 0 && !ShrinkOut(shrinkRate)) return;
  if (isCoolingReset) CheckResetCoolTime();
  ForceReturnObject();
}

// Replaces the whole switch of the base. With a buffStat of 0.5 it adds 1.5 and later subtracts
// the same 1.5.
void InGameSkillEffectHeroesUltraCrit::Raise(float sign) {
  chaData->additionalUltraCritBuff += (buffStat + 1) * sign;
}
