#include "skills/CompanionBuffs.h"

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/CameraManager.h"
#include "battle/Heroes.h"
#include "battle/MonsterHero.h"
#include "data/records/HeroesData.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// The skill of the hero that a companion casts itself.
SkillID Borrowed(HeroesSkillID skill) {
  switch (skill) {
    case HeroesSkillID::skill_tornado:
      return SkillID::Tornado;
    case HeroesSkillID::skill_berserk:
      return SkillID::Berserk;
    case HeroesSkillID::skill_chainlightening:
      return SkillID::ChainLightening;
    case HeroesSkillID::skill_divinesword:
      return SkillID::DivineSword;
    case HeroesSkillID::skill_darkorb:
      return SkillID::DarkOrb;
    default:
      return SkillID::None;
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
  if (auto* camera = CameraManager::Instance()) camera->Shake(0.1f, 0.25f);
  const float rate = heroesData->leaderSkillRate();
  const HeroesSkillID skill = heroesData->metaData->skill_id;
  runningTime = 4;
  buffStat = rate;
  switch (skill) {
    case HeroesSkillID::skill_crit:
    case HeroesSkillID::skill_superCrit:
      runningTime = rate;
      buffStat = 100;
      break;
    case HeroesSkillID::skill_swift_2:
    case HeroesSkillID::skill_yubi:
      buffStat = rate + 1;
      break;
    case HeroesSkillID::skill_hell:
      runningTime = rate;
      buffStat = heroesData->leaderSkillRate2();
      break;
    case HeroesSkillID::skill_heal:
      runningTime = 1;
      HealOwner();
      StartRoutine(LookAtOwner());
      break;
    case HeroesSkillID::skill_alchemy:
      runningTime = 2;
      RewardManager::AlchemyEquip();
      DataManager::Instance()->SaveData(DataType::Equipment);
      GameManager::RefreshUI();
      break;
    default:
      if (const SkillID hero = Borrowed(skill); hero != SkillID::None) {
        runningTime = 1;
        StartRoutine(LookAtOwner());
        std::function<void(InGameSkillEffect*)> ended;
        if (hero == SkillID::Berserk) {  // no other rage before this one is over
          runningTime = 3600;
          ended = Guard(this, [this](InGameSkillEffect*) { runningTime = 0; });
        }
        if (!horoes || !owner || !horoes->ActionSkill(ToInt(hero), true, ended)) runningTime = 1;
      }
      break;
  }
  isRaised_ = true;
  Raise(1);
}

void InGameSkillEffectHeroesBuff::Raise(float sign) {
  auto* game = Battle::Now();
  switch (heroesData->metaData->skill_id) {
    case HeroesSkillID::skill_crit:
      chaData->criRateBuff += buffStat * sign;
      break;
    case HeroesSkillID::skill_superCrit:
      chaData->superCriBuff += buffStat * sign;
      break;
    case HeroesSkillID::skill_swift:
    case HeroesSkillID::skill_swift_2:
      chaData->atkBuff += buffStat * sign;
      chaData->atkSpeedBuff += 2 * sign;
      if (horoes) horoes->RefreshStat();
      break;
    case HeroesSkillID::skill_hell:
      if (!IsPlayers()) {  // nothing for the player's party
        if (horoes) horoes->UpdateDarkKnightStat(sign > 0, buffStat);
      } else if (game) {
        game->ActionHellSkill(sign > 0, sign > 0 ? buffStat : 0);
      }
      break;
    case HeroesSkillID::skill_yubi:
      if (!IsPlayers()) {
        if (horoes) horoes->UpdateYubiStat(false, sign > 0 ? buffStat : 1);
      } else if (game && game->hero) {
        game->hero->UpdateYubiSkillStat(sign > 0, sign > 0 ? buffStat : 1);
      }
      break;
    default:
      break;
  }
}

void InGameSkillEffectHeroesBuff::HealOwner() {
  if (!owner || !owner->Data()) return;
  const CharacterData& numbers = *owner->Data();
  BigInteger amount =
      NumberUtil::BigIntMultiply(numbers.maxHp, NumberUtil::RoundFloat(buffStat, 2));
  if (masteryStatus)
    amount += NumberUtil::BigIntMultiply(
        amount, NumberUtil::RoundFloat(masteryStatus->atkSkill, 2) +
                    DataManager::Instance()->GetHeroesFriendshipStat(StatKey::hero_skill_damage));
  if (auto* hero = dynamic_cast<Hero*>(owner.get()))
    hero->SetHeal(numbers.curHp + amount);
  else if (auto* rival = dynamic_cast<MonsterHero*>(owner.get()))
    rival->SetHeal(numbers.curHp + amount);
}

Routine InGameSkillEffectHeroesBuff::LookAtOwner() {
  if (horoes) horoes->IsLookHero = true;
  co_await WaitSeconds{0.5};
  if (horoes) horoes->IsLookHero = false;
}

void InGameSkillEffectHeroesBuff::Finish() {
  InGameSkillEffectHeroes::Finish();
  if (!std::exchange(isRaised_, false)) return;
  Raise(-1);
  if (horoes) horoes->IsLookHero = false;
  if (auto* sounds = SoundManager::Instance()) sounds->StopSFX(soundFx);
}

void InGameSkillEffectHeroesBuff::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  if ((runningTime >= 0 && character) || !ShrinkOut(4)) return;
  if (heroesData->metaData->skill_id != HeroesSkillID::skill_alchemy) CheckResetCoolTime();
  ForceReturnObject();
}
