/*
 * Strikes the enemies around a centre in timed pulses, as a StrikeKind tells. Init aims, starts
 * the coroutine HitNearTarget and charges health; the coroutine calls Pulse, which hands the
 * victims it finds to Strike, and Strike rolls the damage, shares it by hitCount and hits. Tick
 * runs beside the coroutine and returns the object once the time, the pulses and the particles or
 * the shrinking are over. The subclasses change single steps through the virtual methods. Init,
 * the coroutine and Strike share kind, hitCount and accHitCount, so the order in which StartPulses
 * sets them matters.
 */
#include "skills/SkillStrike.h"

#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameAttached.h"
#include "data/records/HeroesData.h"
#include "data/records/SkillData.h"
#include "engine/math/Rotation.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "skills/EffectTemplates.h"

namespace {

// Only the player's skills cool down here.
void RefreshCooldown(const CharacterData& caster, const SkillData& skill) {
  if (caster.cType == CharacterType::HERO) Hero::ResetCoolDown(skill.id);
}

}  // namespace

void CameraShake::Play() const {
  auto* camera = CameraManager::Instance();
  if (camera && amount > 0) camera->Shake(amount, seconds);
}

void InGameSkillEffectStrike::Init(bool follow, Character* caster, Character* at,
                                   std::shared_ptr<CharacterData> data,
                                   std::shared_ptr<SkillData> skill) {
  InGameSkillEffect::Init(follow, caster, at, std::move(data), std::move(skill));
  PlayStartSound();
  // Without an aim it ends here, before a pulse is started or health is charged.
  if (!Aim()) {
    Finish();
    Destroy(object);
    return;
  }
  if (kind.isDark) RollSkull();
  StartPulses();
  if (kind.hpCost <= 0) return;
  const float cost = (1 - Rune(RuneID::skill_normal_decreasehp)) * kind.hpCost;
  ChargeHp(kind.isExactCost ? cost : NumberUtil::RoundFloat(cost, 2));
}

void InGameSkillEffectStrike::StartPulses() {
  // The skill's time replaces lasts and sets the number of pulses: 4.6 seconds give 5 pulses, and
  // 0.3 would round to 0 but still gives 1.
  if (kind.isTimed) {
    kind.lasts = StatCalculator::GetBuffSkillDamageData(*chaData, *skillData, false);
    kind.pulses = std::max(1, int(std::nearbyint(kind.lasts)));
  }
  runningTime = kind.lasts;
  // Set before the coroutine starts, since one without a pulse to do can end at once and clear it;
  // set afterwards, it would stay true.
  isPulsing_ = true;
  // The full opening counts on StartRoutine running the coroutine up to its first wait and on a
  // delay of 0. The first pulse then sees a hitCount of 1 and the opening range, and the values
  // set after the start hold for the rest. With 4 pulses that makes one hit of the whole damage
  // and then four of a quarter each.
  hitCount = accHitCount = kind.hasFullOpening ? 1 : kind.pulses;
  const float range = kind.range;
  if (kind.openingRange > 0) kind.range = kind.openingRange;
  StartRoutine(HitNearTarget());
  kind.range = range;
  if (kind.hasFullOpening) hitCount = accHitCount = kind.pulses;
}

// Fixes the place at the moment of the cast, with the effect's own place as the fallback. Ahead
// ignores how far the target is: with ahead at 10 and a target 40 away, the centre lies 10 from
// the effect.
bool InGameSkillEffectStrike::Aim() {
  const glm::vec3 here = object->Position();
  targetPosition = here;
  if (kind.at == StrikeAt::CastPlace && character)
    targetPosition = character->Position();
  else if (kind.at == StrikeAt::Target && target)
    targetPosition = target->Position();
  else if (kind.at == StrikeAt::Ahead && target)
    targetPosition = here + kind.ahead * Unit(target->Position() - here);
  return true;
}

// Asked anew for each pulse, so an area at Effect or Caster moves along, while the other kinds
// keep the place that Aim stored. A lost caster falls back to that place too.
glm::vec3 InGameSkillEffectStrike::Centre() const {
  if (kind.at == StrikeAt::Effect) return object->Position();
  if (kind.at == StrikeAt::Caster && character) return character->Position();
  return targetPosition;
}

Routine InGameSkillEffectStrike::HitNearTarget() {
  kind.opening.Play();
  if (kind.delay > 0) co_await WaitSeconds{kind.delay};
  // A strike around its caster ends early when the caster is gone; the other kinds go on without
  // one.
  while (accHitCount >= 1 && (kind.at != StrikeAt::Caster || character)) {
    kind.each.Play();
    Pulse();
    // Counted down before the wait, because StartPulses may put in the count for the remaining
    // pulses while this coroutine sleeps. After the wait, the decrement would take one of those
    // away.
    --accHitCount;
    // Waits after the last pulse as well: with a delay of 1, an interval of 0.5 and 3 pulses, they
    // fall at 1, 1.5 and 2 seconds, and AfterPulses runs at 2.5.
    co_await WaitSeconds{kind.interval};
  }
  AfterPulses();
  isPulsing_ = false;
}

void InGameSkillEffectStrike::Pulse() {
  auto* game = Battle::Now();
  if (!game || !chaData) return;
  const glm::vec3 centre = Centre();
  // The player's side searches the battle for enemies. A rival's side can strike nobody but the
  // player's hero, who must be in range unless the kind rolls AsHero; that strike never leads to
  // OnKill.
  if (chaData->cType == CharacterType::HERO || chaData->cType == CharacterType::HEROES) {
    const auto found = game->FindTargetsByPosition(centre, kind.range);
    const std::vector<Ref<Character>> enemies(found.begin(), found.end());
    for (auto& enemy : enemies)  // a kill may clear the map
      if (enemy && Strike(enemy.get())) OnKill();
  } else if (Hero* hero = Battle::PlayersHero();
             IsDuel() && hero &&
             (kind.duel == DuelRate::AsHero ||
              glm::distance(hero->Position(), centre) <= kind.range)) {
    Strike(hero);
  }
}

// Null means that no damage can be rolled, and Strike then leaves the victim unhurt. Companions
// roll a normal attack at their leader rate and need no skillData; the other casters can't do
// without it.
std::shared_ptr<DamageData> InGameSkillEffectStrike::Roll() {
  const CharacterType type = chaData->cType;
  if (type == CharacterType::HEROES || type == CharacterType::OTHER_HEROES) {
    const auto* companion = dynamic_cast<Heroes*>(character.get());
    if (!companion || !companion->heroesData) return nullptr;
    auto hit = StatCalculator::GetNormalDamageData(
        character, *chaData, companion->heroesData->leaderSkillRate(), AttackType::NONE);
    StatCalculator::RaiseHeroesSkill(*hit, companion->GetMasteryStatus());
    return hit;
  }
  if (!skillData || (type != CharacterType::HERO && type != CharacterType::HERO_PVP))
    return nullptr;
  const bool isCollection = kind.isCollectionRate && skillData->isCollectionSkill,
             isExtra = kind.isCollectionExtra && skillData->isCollectionSkill;
  const bool isAsHero = type == CharacterType::HERO || kind.duel == DuelRate::AsHero;
  // Tested before the plain collection rate, so a kind with both flags takes this way, with a
  // multiple of 1.
  if (isAsHero && isExtra)
    return StatCalculator::GetColWhirlwindDamageData(character, *chaData, *skillData, 1);
  if (isAsHero)
    return StatCalculator::GetSkillDamageData(character, *chaData, *skillData, isCollection);
  // A rival's skill is rolled as a normal attack at the summed rate: 2 plus a collection rate of
  // 0.5 gives 2.5. Unless the kind is Plain, typeDRate then scales the result, so 1000 at 0.3
  // becomes 300.
  auto hit = StatCalculator::GetNormalDamageData(
      character, *chaData,
      skillData->DamageRate() + (isCollection || isExtra ? skillData->ColDamageRate() : 0),
      AttackType::NONE);
  if (kind.duel != DuelRate::Plain)
    hit->damage = NumberUtil::BigIntMultiply(hit->damage,
                                             kind.duel == DuelRate::Exact
                                                 ? skillData->typeDRate
                                                 : NumberUtil::RoundFloat(skillData->typeDRate, 2));
  return hit;
}

// Directions start at the effect, not at Centre. For a victim 3 away and a force of 5, Away pushes
// with 5 and Apart with 15. Facing leaves kind.force out and takes the player's hero whoever cast
// it: an attackRange of 4 gives 5.
Character::Force InGameSkillEffectStrike::PushOn(const Character& victim) const {
  const glm::vec3 way = victim.Position() - object->Position();
  switch (kind.push) {
    case StrikePush::Away:
      return Unit(way) * kind.force;
    case StrikePush::Apart:
      return way * kind.force;
    case StrikePush::FromCaster:
      if (!character) return {};
      return Unit(victim.Position() - character->Position()) * kind.force;
    case StrikePush::Facing:
      if (const Hero* hero = Battle::PlayersHero())
        return Unit(hero->Forward()) * (1 + hero->attackRange);
      return {};
    default:
      return {};
  }
}

bool InGameSkillEffectStrike::IsDuel() const {
  return chaData->cType == CharacterType::HERO_PVP || chaData->cType == CharacterType::OTHER_HEROES;
}

bool InGameSkillEffectStrike::Strike(Character* victim) {
  const bool isDuel = IsDuel();
  if (kind.isCursing) {
    // An immune victim leaves before the roll and takes no damage at all; in a duel the immunity
    // isn't asked.
    if (kind.isOnlyCurse && !isDuel && victim->Data() && victim->Data()->immuneCurse) {
      victim->ShowSpecialDamage(DamageType::MISS);
      return false;
    }
    auto* pools = ObjectPoolManager::Instance();
    // The pool manager is tested first, so that no victim is marked as cursed when there is
    // nothing to fetch a curse from. One who is already cursed gets no second curse but still
    // takes the damage below.
    if (pools && !victim->IsAttachedCurse() && victim->SetAttachedCurse(true)) {
      if (auto* curse =
              pools->GetObjectFromPool(PoolObjectType::game_attached_curse, victim->Position()))
        curse->Get<InGameAttachedCurse>()->Init(true, victim, Rune(RuneID::skill_dark_darkCurse),
                                                skillData, character.get());
    }
  }
  damageData = Roll();
  if (!damageData) return false;
  // Divides by hitCount, which stays the same over the pulses, and not by the falling accHitCount:
  // 1000 over 4 pulses is 250 each time. The roll is new for each victim, so the division doesn't
  // add up.
  if (!isDuel || !kind.isDuelWhole) damageData->damage /= hitCount;
  const float stun = isDuel ? kind.duelStun : kind.stun;
  const bool isKill = victim->Hit({damageData, PushOn(*victim), stun, stun > 0});
  if (isKill && chaData->cType == CharacterType::HEROES)
    QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
  return isKill;
}

void InGameSkillEffectStrike::Tick() {
  InGameSkillEffect::Tick();
  // OnTimeUp runs once, on the tick that brings the time to zero or below. A kind whose lasts is 0
  // never gets there.
  if (runningTime > 0) {
    runningTime -= Clock::delta;
    if (runningTime <= 0) OnTimeUp();
  }
  // Who shrinks doesn't wait for the pause after the last pulse.
  if (runningTime > 0 || (isPulsing_ && !kind.isShrinking)) return;
  auto* particles = Get<ParticleSystem>();
  // isFinish makes sure that looping particles are told to stop just once; the later ticks wait
  // until they have died down. Without a particle system the object goes back at once.
  if (!isFinish) {
    isFinish = true;
    if (particles && particles->recipe && particles->recipe->Loops()) particles->Stop();
  }
  if (kind.isShrinking ? ShrinkOut(5) : !particles || !particles->Playing()) ForceReturnObject();
}

void InGameSkillEffectFrontSpike::OnKill() {
  auto* hero = dynamic_cast<Hero*>(character.get());
  if (!hero || !skillData->isCollectionSkill) return;
  // SetHeal gets the new total, not the gain: 300 of 1000 health at a rate of 0.1 passes 400.
  hero->SetHeal(chaData->curHp +
                NumberUtil::BigIntMultiply(chaData->maxHp,
                                           NumberUtil::RoundFloat(skillData->ColDamageRate(), 2)));
}

bool InGameSkillEffectWhirlwind::Aim() {
  // Finish clears this flag again, so both must stay paired.
  if (character) character->IsPlayingSkill = true;
  return InGameSkillEffectStrike::Aim();
}

// Its collection form grows with each percent of health that the caster lacks.
std::shared_ptr<DamageData> InGameSkillEffectWhirlwind::Roll() {
  if (!skillData || !skillData->isCollectionSkill) return InGameSkillEffectStrike::Roll();
  // The lost health in whole percent: 400 of 1000 left gives 60, and so 60 times the collection
  // rate. At full health, or with a maxHp of 0, the multiple is still 1.
  const float lost = chaData->maxHp > 0
                         ? std::nearbyint(NumberUtil::BigIntDivideByFloat(
                                              chaData->maxHp - chaData->curHp, chaData->maxHp) *
                                          100)
                         : 0;
  const float multiple = lost >= 2 ? lost : 1;
  if (chaData->cType == CharacterType::HERO)
    return StatCalculator::GetColWhirlwindDamageData(character, *chaData, *skillData, multiple);
  auto hit = StatCalculator::GetNormalDamageData(
      character, *chaData, skillData->DamageRate() + multiple * skillData->ColDamageRate(),
      AttackType::NONE);
  hit->damage = NumberUtil::BigIntMultiply(hit->damage, skillData->typeDRate);
  return hit;
}

void InGameSkillEffectWhirlwind::OnTimeUp() {
  // The rune is a chance: at 0.2 about one whirlwind in five resets the cooldown.
  if (Random::Value() < Rune(RuneID::skill_normal_whirlwind)) RefreshCooldown(*chaData, *skillData);
  ForceReturnObject();
}

void InGameSkillEffectWhirlwind::Finish() {
  if (character) character->IsPlayingSkill = false;
  InGameSkillEffectStrike::Finish();
}

void InGameSkillEffectWhirlwind::Tick() {
  InGameSkillEffectStrike::Tick();
  // The base Tick may just have given the object up, hence needDelete. The turn is multiplied from
  // the left, so the body spins about the upright axis however it leans: 40 degrees in a frame of
  // 0.02 seconds.
  if (!needDelete && character && character->body)
    character->body->SetRotation(
        glm::angleAxis(glm::radians(-2000 * Clock::delta), glm::vec3(0, 1, 0)) *
        character->body->Rotation());
}

void InGameSkillEffectTornado::Tick() {
  isFollow = false;  // it walks by itself
  InGameSkillEffectStrike::Tick();
  if (isFinish) return;
  // Looking for a new target takes the whole tick, and the walk goes on with the next one. If none
  // is found, it stands still and searches again.
  if (!target || target->GetState() == CharacterState::DEAD) {
    auto* game = Battle::Now();
    target = game ? game->FindTarget(object) : nullptr;
  } else {
    object->SetPosition(MoveTowards(object->Position(), target->Position(), 30 * Clock::delta));
  }
}

bool InGameSkillEffectLightening::Aim() {
  if (!target) {
    // A cast without a target ends in Init, so the cooldown is reset for it.
    RefreshCooldown(*chaData, *skillData);
    return false;
  }
  object->SetRotation(LookRotation(target->Position() - object->Position()));
  return InGameSkillEffectStrike::Aim();
}

void InGameSkillEffectLightening::Pulse() {
  if (!target || !chaData) return;
  Hero* hero = Battle::PlayersHero();
  const CharacterType type = chaData->cType;
  // For casters other than HERO this also ensures that hero isn't null in the lines below.
  if (type != CharacterType::HERO &&
      (!hero || glm::distance(hero->Position(), Centre()) > kind.range))
    return;
  if (type == CharacterType::OTHER_HEROES) target = hero;
  if (Strike(target.get())) {
    RefreshCooldown(*chaData, *skillData);
  } else if (type == CharacterType::HERO && skillData->isCollectionSkill &&
             Random::Value() < skillData->ColDamageRate()) {
    // No kill, but a lucky roll against the collection rate: the skill is ready again and its mana
    // is given back.
    skillData->Cool = 0;
    if (auto* record = dynamic_cast<HeroData*>(chaData.get()))
      record->curMana += float(skillData->metaData->mana);
  }
  if (type == CharacterType::HERO_PVP) hero->Hit({damageData});
}

bool InGameSkillEffectMeteor::Aim() {
  if (count > 0) return true;  // its predecessor aimed
  if (!target) return false;
  targetPosition = target->Position();
  // At least 4 fall. A rune of 2 makes the range for the extra ones 0 to 3; max keeps its upper
  // end at 1 or more.
  const int more = int(std::nearbyint(Rune(RuneID::skill_magic_meteor) + 1));
  count = 4 + Random::Range(0, std::max(1, more));
  return true;
}

void InGameSkillEffectMeteor::AfterPulses() {
  auto* map = CurrentMap();
  if (!map || !skillData) return;
  Hero* hero = Battle::PlayersHero();
  if (skillData->isCollectionSkill && hero) {
    // The chain's later ones have no caster.
    const bool isRivals = chaData->cType == CharacterType::HERO_PVP;
    if (auto* fire = CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10103_c_fire",
                                                     map->SpawnTransform(), object->Position(),
                                                     object->Rotation()))
      fire->Init(false, isRivals ? character.get() : hero, nullptr,
                 isRivals ? chaData : std::shared_ptr<CharacterData>(hero->heroData), skillData);
  }
  // count includes this meteor, so from 4 the next ones get 3, 2 and 1, and the last starts no
  // other.
  if (--count <= 0) return;
  auto* next = CreateEffect<InGameSkillEffectMeteor>(
      "InGame/SkillEffect/Skill_" + skillData->GetObjectID(), map->SpawnTransform(), targetPosition,
      object->Rotation());
  if (!next) return;
  // Count, sound and place must be set before Init, which plays the sound and aims: with a count
  // of 0, Aim would fail for want of a target.
  next->count = count;
  next->soundFx = SoundFX::NONE;  // the first one's is heard for all
  const float x = Random::Range(-12.0f, 12.0f), z = Random::Range(-12.0f, 12.0f);
  // Scattered around this meteor's place, not the first target's, so the chain can wander by up to
  // 12 on each axis with every fall.
  next->targetPosition = targetPosition + glm::vec3(x, 0, z);
  next->Init(false, nullptr, nullptr, chaData, skillData);
}

// Aiming happens once per cast and before the first pulse, which makes it the place to hand the
// caster a shield.
bool InGameSkillEffectGreatSword::Aim() {
  auto* pools = ObjectPoolManager::Instance();
  if (pools && character && skillData && skillData->isCollectionSkill)
    if (auto* shield =
            pools->GetObjectFromPool(PoolObjectType::game_attached_shield, character->Position()))
      shield->Get<InGameSkillEffectShield>()->Init(true, character.get(), skillData);
  return InGameSkillEffectStrike::Aim();
}

void InGameSkillEffectGate::ReInit(bool follow, Character* caster, const glm::vec3& targetPos,
                                   std::shared_ptr<CharacterData> data,
                                   std::shared_ptr<SkillData> skill) {
  // Both are set before Init, because Init calls Aim, and hasPlace_ keeps Aim from overwriting the
  // given place.
  targetPosition = targetPos;
  hasPlace_ = true;
  Init(follow, caster, nullptr, std::move(data), std::move(skill));
}

bool InGameSkillEffectGate::Aim() { return hasPlace_ || InGameSkillEffectStrike::Aim(); }

void InGameSkillEffectGate::OnTimeUp() {
  // The new gate rolls again at its own end, so the chain has no fixed length: with a rune of
  // 0.25, one in four opens again and one in sixteen twice.
  if (Random::Value() >= Rune(RuneID::skill_divine_gate)) return;
  auto* map = CurrentMap();
  auto* again = CreateEffect<InGameSkillEffectGate>(
      "InGame/SkillEffect/Skill_" + std::to_string(skillData->id),
      map ? map->SpawnTransform() : nullptr, object->Position(), object->Rotation());
  if (again) again->ReInit(isFollow, character.get(), targetPosition, chaData, skillData);
}
