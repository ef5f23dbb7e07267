/*
 * Carries out companion strikes that are described by the data in kind. Init places the effect and
 * starts a routine, which calls Pulse for each beat; Pulse picks the victims and Strike hits each
 * of them with the damage from Roll. Tick holds the object until the routine is done and the
 * particles have stopped. Variants change the damage through Roll, react through OnKill, or fill
 * in kind before they call the base Init, since the routine reads it from then on.
 */
#include "skills/CompanionStrikes.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/InGameAttached.h"
#include "data/records/HeroesData.h"
#include "data/spec/NumberConst.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/Gains.h"
#include "rules/PromotionManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeroesGuanyu.h"

namespace {

Hero* LivingHero() {
  Hero* hero = Battle::PlayersHero();
  return hero && hero->GetState() != CharacterState::DEAD ? hero : nullptr;
}

void ReportKill() { QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true); }

}  // namespace

void InGameSkillEffectHeroesStrike::Init(bool follow, Character* caster, Character* at,
                                         std::shared_ptr<CharacterData> data,
                                         std::shared_ptr<HeroesData> companion, Character* side,
                                         std::shared_ptr<const HeroesMasteryStatus> masteries) {
  PlayStartSound();
  InGameSkillEffectHeroes::Init(follow, caster, at, std::move(data), std::move(companion), side,
                                std::move(masteries));
  if (kind.isAtTarget && target) object->SetPosition(target->Position());
  // Set before the routine starts, because the routine clears it as its last step and Tick gives
  // the object back only once it is false.
  isPulsing_ = true;
  StartRoutine(HitNearTarget());
}

// Without a living player's hero the strike is skipped together with its cooldown roll, and only
// the flag is cleared. Otherwise three pulses with an interval of 0.5 land at 0, 0.5 and 1 second
// after the delay. The caster is checked before each pulse since it may vanish during a wait. With
// an interval of 0 all pulses fall in the same frame.
Routine InGameSkillEffectHeroesStrike::HitNearTarget() {
  if (LivingHero()) {
    kind.shake.Play();
    if (kind.delay > 0) co_await WaitSeconds{kind.delay};
    for (int left = kind.pulses; left > 0 && character; --left) {
      kind.each.Play();
      Pulse();
      if (kind.interval > 0) co_await WaitSeconds{kind.interval};
    }
    CheckResetCoolTime();
    // The hero is looked up again because he may have died during the waits, and his heroData is
    // read just below.
    if (kind.leavesFire && LivingHero())
      if (auto* ground = CreateEffect<InGameSkillEffectHeroes>(
              "Heroes/HERO_SkillEffects/Skill_HERO_40003_G", object->Parent(), object->Position()))
        ground->Init(false, character.get(), nullptr,
                     IsPlayers() ? std::shared_ptr<CharacterData>(LivingHero()->heroData) : chaData,
                     heroesData, owner.get(), nullptr);
  }
  isPulsing_ = false;
}

// HeroReach keeps the length of the hero's forward vector, while HeroView cuts it to one.
// Otherwise the direction runs from the caster to the main target, and Pulse uses that one force
// for all victims of an area.
Character::Force InGameSkillEffectHeroesStrike::Push() const {
  const Hero* hero = LivingHero();
  if (kind.way == CompanionPush::HeroReach)
    return hero ? Character::Force(hero->Forward()) : std::nullopt;
  if (kind.way == CompanionPush::HeroView)
    return hero ? Character::Force(Unit(hero->Forward())) : std::nullopt;
  if (kind.push == 0 || !target) return {};
  return Unit(target->Position() - character->Position()) * kind.push;
}

void InGameSkillEffectHeroesStrike::Pulse() {
  auto* game = Battle::Now();
  if (!game) return;
  const glm::vec3 here = object->Position();
  const Character::Force force = Push();
  if (kind.victims == CompanionVictims::Target) {
    if (!target) return;
    Strike(target.get(), force);
    // Rob checks target anew, since the strike just before may have removed it.
    if (kind.isRobbing) Rob();
    return;
  }
  // Against the player's side the hero is the only possible victim, and he is not pushed.
  if (!IsPlayers()) {
    Hero* hero = LivingHero();
    if (hero && (kind.victims == CompanionVictims::All ||
                 glm::distance(hero->Position(), here) <= kind.range))
      Strike(hero, {});
    return;
  }
  const auto found = kind.victims == CompanionVictims::All
                         ? game->FindTargetAll()
                         : game->FindTargetsByPosition(here, kind.range);
  // Caps the work of one pulse: of 60 found, the first 41 are struck. They are held as refs, so
  // one that disappears during the loop reads as null and is skipped.
  constexpr size_t kMost = 41;
  const std::vector<Ref<Character>> victims(
      found.begin(), found.begin() + std::ptrdiff_t(std::min(found.size(), kMost)));
  for (auto& victim : victims)  // a kill may clear the map
    if (victim) Strike(victim.get(), force);
}

// Makes a new hit on each call. Ordinary strikes leave the sum to StatCalculator; ultra strikes
// multiply attack, critical power, leader skill rate and a constant themselves.
std::shared_ptr<DamageData> InGameSkillEffectHeroesStrike::Roll() {
  // The companion's own: some effects get none, since their end resets no cooldown.
  if (!kind.isUltra)
    return StatCalculator::GetHeroesSkillDamageData(
        character, *chaData, *heroesData, horoes ? horoes->GetMasteryStatus() : nullptr, 0);
  auto hit = std::make_shared<DamageData>(DamageType::ULTRA_CRITICAL, character);
  hit->damage =
      NumberUtil::BigIntMultiply(chaData->atk, Quarnel::Utils::RoundDouble(chaData->criPower, 2) *
                                                   double(heroesData->leaderSkillRate()) *
                                                   NumberConst::ULTRA_CRI_MULTIPLE_DMG);
  if (!masteryStatus) return hit;
  float skill = masteryStatus->atkSkill;
  // The boss bonus goes in first and the skill bonus then multiplies the raised sum. From 1000, a
  // boss mastery of 0.2 gives 1200, and a skill mastery of 0.5 with a friendship stat of 0.1 makes
  // that 1920.
  if (target && target->GetCharacterType() == CharacterType::BOSS) {
    skill = NumberUtil::RoundFloat(skill, 2);
    hit->damage +=
        NumberUtil::BigIntMultiply(hit->damage, NumberUtil::RoundFloat(masteryStatus->atkBoss, 2));
  }
  hit->damage += NumberUtil::BigIntMultiply(
      hit->damage, skill + Data().GetHeroesFriendshipStat(StatKey::hero_skill_damage));
  return hit;
}

bool InGameSkillEffectHeroesStrike::Strike(Character* victim, Character::Force force) {
  const CharacterData* numbers = victim->Data();
  if (!numbers) return false;
  // Immunity to fear makes a stunning strike miss altogether: neither damage nor poison follows.
  if (kind.stun > 0 && numbers->immuneFear) {
    victim->ShowSpecialDamage(DamageType::MISS);
    return false;
  }
  // Rolled anew for each victim, so damageData holds the latest hit. The poison below starts from
  // that same hit.
  damageData = Roll();
  const bool isKill = victim->Hit({damageData, force, kind.stun});
  if (isKill && IsPlayers()) {
    ReportKill();
    OnKill();
  }
  if (!kind.isPoison) return isKill;
  auto* pools = ObjectPoolManager::Instance();
  // Immunity to poison stops only the poison, since the damage has already landed. A victim that
  // already carries a curse gets no second one, and the result still tells only whether the hit
  // killed.
  if (numbers->immunePoison) {
    victim->ShowSpecialDamage(DamageType::MISS);
  } else if (pools && !victim->IsAttachedCurse() && victim->SetAttachedCurse(true)) {
    if (auto* poison =
            pools->GetObjectFromPool(PoolObjectType::game_attached_poison, victim->Position()))
      poison->Get<InGameAttachedPoison>()->Init(true, victim, damageData, 4);
  }
  return isKill;
}

// The bonuses compound in this order. 100 coins at a coin rate of 1.5 are 150, doubled 300, with a
// skill rate of 0.2 they are 360, and with a promotion of 0.5 they are 540. Only normal targets
// can be robbed.
void InGameSkillEffectHeroesStrike::Rob() {
  auto* player = DataManager::Instance();
  if (!player || !target || target->GetCharacterType() != CharacterType::NORMAL) return;
  BigInteger coin = NumberUtil::BigIntMultiply(target->Data()->coin, Gains::CoinRate());
  if (player->IsDoubleCoin()) coin *= 2;
  coin += NumberUtil::BigIntMultiply(coin, heroesData->leaderSkillRate());
  if (auto* promotion = PromotionManager::Instance())
    coin += NumberUtil::BigIntMultiply(coin, promotion->CoinPromotion());
  player->AddCoin(coin, CurrencyLocation::MONSTER, false);
}

void InGameSkillEffectHeroesStrike::Tick() {
  InGameSkillEffectHeroes::Tick();
  auto* particles = Get<ParticleSystem>();
  if (isPulsing_ || needDelete) return;
  // A looping effect would never end by itself, so it is told to stop and the object is given back
  // once nothing plays any more. An effect without particles goes as soon as its pulses are over.
  if (particles && particles->recipe && particles->recipe->Loops()) particles->Stop();
  if (!particles || !particles->Playing()) ForceReturnObject();
}

// Spreads the rate over the pulses: a base hit of 100 with a rate of 2 and 5 pulses deals 40 each
// time, 200 in all. kind.pulses must not be 0.
std::shared_ptr<DamageData> InGameSkillEffectHeroesFireGround::Roll() {
  auto hit = InGameSkillEffectHeroesStrike::Roll();
  hit->damage = NumberUtil::BigIntMultiply(
      hit->damage, NumberUtil::RoundFloat(heroesData->leaderSkillRate() / float(kind.pulses), 2));
  return hit;
}

void InGameSkillEffectHeroesKatanaDance::Init(
    bool follow, Character* caster, Character* at, std::shared_ptr<CharacterData> data,
    std::shared_ptr<HeroesData> companion, Character* side,
    std::shared_ptr<const HeroesMasteryStatus> masteries) {
  constexpr float kSeconds = 2.9f;
  // Read before companion is moved away and before the base Init starts pulsing. A rate of 3.4 is
  // cut to 3 hits a second: 2.9 times 3 is 8.7, so 9 pulses a third of a second apart. Below 1
  // there is a single pulse, whose interval still fills the 2.9 seconds.
  const int hits = int(std::floor(companion->leaderSkillRate2()));  // a second, the first at once
  kind.pulses = hits > 0 ? int(std::ceil(kSeconds * float(hits))) : 1;
  kind.interval = hits > 0 ? 1 / float(hits) : kSeconds;
  if (at) caster->object->SetPosition(at->Position());
  caster->SetIsMoveLock(true);
  InGameSkillEffectHeroesStrike::Init(follow, caster, at, std::move(data), std::move(companion),
                                      side, std::move(masteries));
}

// Releases the move lock that Init put on the caster, who could not walk again without it.
void InGameSkillEffectHeroesKatanaDance::Finish() {
  if (character) character->SetIsMoveLock(false);
  InGameSkillEffectHeroesStrike::Finish();
}

void InGameSkillEffectHeroesKatanaDance::OnKill() {
  // Each kill takes a second off the cooldown, but not below 0.2: 5 becomes 4 and 1.1 becomes 0.2.
  // At 1 or less it is left alone.
  if (heroesData->Cool > 1) heroesData->Cool = std::max(heroesData->Cool - 1, 0.2f);
}

void InGameSkillEffectHeroesKatanaDance::Tick() {
  InGameSkillEffectHeroesStrike::Tick();
  // Turns the body about the upright axis by 1500 degrees a second, which is 30 degrees in a frame
  // of 0.02 seconds.
  if (!needDelete && character && character->body)
    character->body->SetRotation(
        glm::angleAxis(glm::radians(-1500 * Clock::delta), glm::vec3(0, 1, 0)) *
        character->body->Rotation());
}

void InGameSkillEffectHeroesGuanyu::Start() {
  PlayStartSound();
  CameraShake{0.1f, 0.25f}.Play();
}

// Strikes one monster and hands the next victim to the callback, or null when the chain is over.
// The sixth charge is the last; a null monster ends the chain without using one. The callback runs
// before the object is given back, so it can still use this effect.
void InGameSkillEffectHeroesGuanyu::DecreaseHitCount(Character* monster,
                                                     const std::function<void(Character*)>& next) {
  constexpr int kCharges = 6;
  Character* another = nullptr;
  if (monster) {
    ++charges;
    damageData = StatCalculator::GetHeroesSkillDamageData(character, *chaData, *heroesData,
                                                          masteryStatus.get(), 0);
    if (monster->Hit({damageData}) && IsPlayers()) ReportKill();
    if (auto* game = Battle::Now(); game && charges < kCharges)
      another = IsPlayers() ? game->FindRandomTarget() : LivingHero();
  }
  next(another);
  if (another) return;
  CheckResetCoolTime();
  ForceReturnObject();
}
