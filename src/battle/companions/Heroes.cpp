/*
 * Runs a companion from set-up to removal. The InitHeroData overload that was called decides how
 * the numbers derive from the owner and which side the companion fights on. Tick then drives
 * skills and charges, while LateTick turns the companion and shifts it clear of its fellows.
 * Attacks go from PlayAttack to OnAttackHit, which strikes or shoots. Showing, freezing and the UI
 * pose hold parts of this back through flags tested at the top of the ticks.
 */
#include "battle/companions/Heroes.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/HeroesProjectile.h"
#include "battle/effects/InGameAttached.h"
#include "battle/monsters/Monster.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/HeroesData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeroes.h"

using NumberUtil::BigIntMultiply;

namespace {

// Gives zero without a player, which is neutral because callers add it to other bonuses.
float Friendship(StatKey key) {
  const auto* player = DataManager::Instance();
  return player ? player->GetHeroesFriendshipStat(key) : 0;
}

}  // namespace

// Shared by the overloads for every kind of owner. `data` and its metaData must be set, as both
// are read at once. The record is shared and not copied, so the cooldown written here is seen by
// whoever else holds it.
void Heroes::Adopt(Character* newOwner, std::shared_ptr<HeroesData> data,
                   std::shared_ptr<const HeroesMasteryStatus> status) {
  heroesData = std::move(data);
  heroesData->Cool = heroesData->metaData->skill_cd;
  owner = newOwner;
  masteryStatus = std::move(status);
}

void Heroes::InitHeroData(Hero* newOwner, std::shared_ptr<HeroesData> data,
                          std::shared_ptr<const HeroesMasteryStatus> status) {
  Adopt(newOwner, std::move(data), std::move(status));
  if (!newOwner) return;
  auto record = std::make_shared<HeroData>();
  record->cType = CharacterType::HEROES;
  SetHeroRecord(std::move(record));
  RefreshStat();
}

void Heroes::InitHeroData(Hero* newOwner, std::shared_ptr<HeroesData> data,
                          std::shared_ptr<const HeroesMasteryStatus> status, int summoner) {
  if (newOwner) summonerID = summoner;
  InitHeroData(newOwner, std::move(data), std::move(status));
}

// What every companion of a hero takes over, whichever side it is on.
void Heroes::InheritShares(const HeroData& from, float share) {
  // An owner's criPower of 2 at a share of 0.5 gives 1 + 1 = 2. The crit rates below are taken
  // over whole, not by share.
  heroData->criPower = 1 + from.criPower * share;
  heroData->criRate = from.criRate;
  heroData->def = BigIntMultiply(from.def, share);
  heroData->superCriRate = from.superCriRate;
  heroData->ultraCriRate = from.ultraCriRate;
  heroData->hyperCriRate = from.hyperCriRate + from.additionalHyperCritBuff;
  if (!masteryStatus) return;
  // Mastery attack speed shortens the pause: 0.5 gives 0.15, and 1 leaves none.
  heroData->atkDelay = 0.3f - masteryStatus->atkSpeed * 0.3f;
  // A forced cast that is still to come gives the reach back.
  float& reach = attackRange == std::numeric_limits<float>::max() ? baseAtkRange : attackRange;
  // The reach without masteries is kept from the first call, because this runs again at each
  // RefreshStat. With a reach of 4 and a bonus of 0.25 the result stays 5; scaling the previous
  // result would give 6.25 the second time.
  if (figuresReach == 0) figuresReach = reach;
  heroData->range = reach = figuresReach * (1 + masteryStatus->atkRange);
  heroData->speed = from.speed + from.speed * masteryStatus->mvSpeed;
}

// Can be called at any time after set-up, and does nothing while the owner or the companion has no
// record. The attack is worked out anew from the owner's, so repeated calls don't pile up; atkBuff
// is read from the companion's own record and survives.
void Heroes::RefreshStat() {
  const auto from = owner ? owner->GetHeroData() : nullptr;
  if (!from || !heroData) return;
  const float share = heroesData->InheritPercent();
  InheritShares(*from, share);
  if (masteryStatus) {
    // With an owner's attack of 1000, a share of 0.5, mastery and friendship together 1.2, a buff
    // of 0.3 and yubiStat 1, this is 500 * 1.5 = 750.
    heroData->atk = BigIntMultiply(
        BigIntMultiply(from->atk, share),
        (masteryStatus->atk + Friendship(StatKey::hero_atk) + heroData->atkBuff) * yubiStat);
    return;
  }
  // Without masteries the buff adds to the share itself: 1000 * (0.5 + 0.3) = 800.
  heroData->atk = BigIntMultiply(from->atk, (share + heroData->atkBuff) * yubiStat);
  heroData->atkDelay = 0;
  heroData->range = attackRange;
  heroData->speed = from->speed;
}

// `opponent` must not be null. Setting monsterHero is what makes FindTarget choose the player's
// hero.
void Heroes::InitHeroData(MonsterHero* opponent, std::shared_ptr<HeroesData> data,
                          std::shared_ptr<const HeroesMasteryStatus> status) {
  Adopt(opponent, std::move(data), std::move(status));
  monsterHero = opponent;
  const auto from = opponent->GetHeroData();
  if (!from) return;
  auto record = std::make_shared<HeroData>();
  record->cType = CharacterType::OTHER_HEROES;
  SetHeroRecord(std::move(record));
  const float share = heroesData->InheritPercent();
  InheritShares(*from, share);
  heroData->atk = BigIntMultiply(from->atk, share);
  if (masteryStatus) {
    // Masteries come on top of the share here: 500 with a sum of 0.2 becomes 600. Speed and range
    // are already set by InheritShares in this case, so the random spread below is for companions
    // without masteries.
    heroData->atk +=
        BigIntMultiply(heroData->atk, masteryStatus->atk + Friendship(StatKey::hero_atk));
    return;
  }
  heroData->speed = from->speed * Random::Range(1.0f, 1.3f);
  attackRange += Random::Range(-0.5f, 0.5f);
  heroData->range = attackRange;
}

// A monster's companion has no masteries and takes a flat half of the monster's attack, defence
// and crit values, whatever InheritPercent says. Both the monster and its data must exist.
void Heroes::InitHeroData(Monster* monster, std::shared_ptr<HeroesData> data) {
  Adopt(monster, std::move(data), nullptr);
  monsterOwner = monster;
  const auto& from = *monster->Data();
  auto record = std::make_shared<HeroData>();
  record->cType = CharacterType::OTHER_HEROES;
  record->atk = BigIntMultiply(from.atk, 0.5f);
  record->speed = from.speed * Random::Range(5.0f, 6.0f);
  record->criPower = from.criPower * 0.5;
  record->criRate = from.criRate * 0.5f;
  record->def = BigIntMultiply(from.def, 0.5f);
  record->superCriRate = from.superCriRate * 0.5;
  record->ultraCriRate = from.ultraCriRate * 0.5;
  record->hyperCriRate = from.hyperCriRate * 0.5;
  attackRange += Random::Range(-0.5f, 0.5f);
  record->range = attackRange;
  SetHeroRecord(std::move(record));
}

// Switching on also clears the cooldown, so the next skill check can cast. The rate is stored in
// either case, so a caller that switches off has to pass the rate that should hold from then on.
void Heroes::UpdateYubiStat(bool isOn, float rate) {
  if (isOn) heroesData->Cool = 0;
  yubiStat = rate;
  RefreshStat();
}

// A summoned companion answers with its summoner's id, so that it counts as that one; 0 means
// there is no record yet.
int Heroes::GetMetaDataIndex() const {
  return summonerID != 0 ? summonerID : heroesData ? heroesData->id : 0;
}

void Heroes::ActionUIAnim() {
  isUI = true;
  StopAllRoutines();
  if (animController) StartRoutine(animController->PlayAnim(AnimState::UI_IDLE, 1));
}

void Heroes::StartProgress() {
  InitBody();
  SetBodyColor({1, 1, 1, 0});
  StartRoutine(PlayShow(false));
}

// Clearing isShowing is what lets Tick begin its work; until then the body is transparent from
// StartProgress.
Routine Heroes::PlayShow(bool) {
  SetBodyColor({});
  isShowing = false;
  co_return;
}

void Heroes::Tick() {
  if (isShowing || isFrozen) return;
  Hero::Tick();
  if (!body || !MapReady() || isForceMove || isKnockbackLock || isUI || isShowing || !heroData)
    return;
  HandleAutoSKill();
  // On a march the speed follows the lead over the owner on x: level with the owner gives 40 / 20
  // = 2, a lead of 20 gives 1, and from 40 on the companion stands still until the owner catches
  // up.
  AdditionalForestSpeedMulti = Battle::Mode().isMarch && owner
                                   ? std::max(0.0f, (owner->Position().x + 40 - Position().x) / 20)
                                   : 1;
  if (currentHeroesSkillID != HeroesSkillID::NONE && state != CharacterState::DEAD) ChargeStep();
}

void Heroes::LateTick() {
  if (isUI || !body || !heroData || !animController) return;
  if (invincibleTime > 0) invincibleTime -= Clock::delta;
  if (state == CharacterState::DEAD) return;
  if (!IsLookHero)
    LookAt();
  else if (owner)
    TurnTo(owner->Position());
  GiveRoom();
}

// On the hero's side of the target: the company fights in a half circle.
glm::vec3 Heroes::Aside() const {
  // A negative dot product means that the side step leads to the far side of the target, so it is
  // mirrored. With the owner at (0, 0, -5) from the target, a side of (1, 0, 2) gives -10 and
  // turns into (-1, 0, -2).
  const glm::vec3 side = Hero::Aside();
  return owner && glm::dot(side, owner->Position() - target->Position()) < 0 ? -side : side;
}

// Nobody stands on another's spot, nor between the eye and the hero. Against a boss the company
// forms a half circle beside and behind him.
void Heroes::GiveRoom() {
  const Hero* hero = Battle::PlayersHero();
  const auto* map = CurrentMap();
  if (!hero || !map || owner != hero || !target || isForceMove || isMoveLock || isShowing ||
      isFrozen || state == CharacterState::RUN || Battle::Mode().isDuel || Battle::Mode().isMarch)
    return;
  // The called ones stand behind the others; a giant is moved by its skill.
  const auto& all = hero->heroesList;
  const auto& called = hero->summonHeroesList;
  // With three in heroesList, the second called one gets 3 + 1 = 4. One that is in neither list
  // ends at the sum of both sizes and is left where it is.
  auto rank = std::find(all.begin(), all.end(), this) - all.begin();
  if (rank == std::ssize(all))
    rank += std::find(called.begin(), called.end(), this) - called.begin();
  if (rank == std::ssize(all) + std::ssize(called)) return;
  constexpr float kRoom = 1.9f, kAisle = 2.4f, kAisleLength = 6;
  const glm::vec3 way = Position() - hero->Position();
  glm::vec3 push{0};
  if (target == map->bossMonster) {
    // Ranks pair up into rows, even ones at the left: 0 and 1 stand at x -2.4 and 2.4, z 0.6 from
    // the hero, 2 and 3 at -4.1 and 4.1, z -0.7. Subtracting `way` turns the place into a push
    // from the present position.
    const auto row = float(rank / 2);
    push = glm::vec3((rank % 2 ? 1 : -1) * (kAisle + 1.7f * row), 0, 0.6f - 1.3f * row) - way;
  } else {
    for (const auto& other : hero->heroesList) {
      if (!other || other == this) continue;
      const glm::vec3 apart = Position() - other->Position();
      // Neighbours 1.5 apart push by the missing 0.4. Two on the very same spot have no direction
      // between them, so the side step serves instead.
      const float room = kRoom - glm::length(apart);
      if (room > 0) push += (apart == glm::vec3(0) ? Hero::Aside() : Unit(apart)) * room;
    }
    // Clears the lane from just before the hero to 6 behind. At x 1 the push is 2 * (2.4 - 1) =
    // 2.8 outward.
    if (std::abs(way.x) < kAisle && way.z < 1 && way.z > -kAisleLength)
      push.x += (way.x < 0 ? -1 : 1) * 2 * (kAisle - std::abs(way.x));
  }
  // Small remainders are ignored, so that a companion near its place comes to rest.
  if (glm::length(push) < 0.1f) return;
  glm::vec3 place = MoveTowards(Position(), Position() + push, 6 * Clock::delta);
  // Making room must not cost the target. With an attack range of 3 and a target range of 1 the
  // limit is 3.8: a step that would cross it is pulled back onto that circle, while one already
  // outside is not held.
  const float reach = 0.95f * (attackRange + target->characterRange);
  if (GetTargetDistance() <= reach && glm::distance(place, target->Position()) > reach)
    place = target->Position() + Unit(place - target->Position()) * reach;
  object->SetPosition(KeepInMap(place, true));
}

float Heroes::StepLength() const {
  return AdditionalForestSpeedMulti * Clock::delta * heroData->speed *
         (1 + heroData->speedBuff + darkKnightStat);
}

bool Heroes::FindTarget() {
  auto* game = Battle::Now();
  // The owner set at initialisation decides the side: companions of an opponent or a monster go
  // for the player's hero, others for a random target.
  if (!game)
    target = nullptr;
  else if (monsterHero || monsterOwner)
    target = Battle::PlayersHero();
  else
    target = game->FindRandomTarget();
  return bool(target);
}

Routine Heroes::PlayAttack() {
  if (!target) co_await NextFrame();
  isAttackLock = true;
  // An unlimited range is the mark that ForceActionSkill leaves. Putting the old range back here
  // makes it last for a single attack.
  const bool isForced = attackRange == std::numeric_limits<float>::max();
  if (smiteFx || isForced) {
    if (isForced) attackRange = baseAtkRange;
    co_await animController->PlayAnim(AnimState::SKILL, 1);
  } else {
    // The bonuses are summed before they scale the default speed, and the result is capped at one
    // and a half times MAX_ATK_SPEED.
    const float speed =
        NumberConst::DEFAULT_ATK_SPEED *
        (heroData->atkSpeedBuff + darkKnightStat + (masteryStatus ? masteryStatus->atkSpeed : 0) +
         Friendship(StatKey::hero_atk_speed));
    co_await animController->PlayAnim(GetAttackAnim(),
                                      std::min(speed, NumberConst::MAX_ATK_SPEED * 1.5f));
  }
  isAttackLock = false;
}

void Heroes::OnAttackHit() {
  // The target can be gone by the time the animation reaches its hit.
  if (!target) return;
  if (!heroesData->metaData->isMelee) {
    Shoot(Muzzle(), 0);
    return;
  }
  if (atkParticle) ParticleSystem::PlayAll(atkParticle.get());
  Strike();
}

void Heroes::Strike() {
  const float multiple = masteryStatus && target->GetCharacterType() == CharacterType::BOSS
                             ? 1 + masteryStatus->atkBoss
                             : 1;
  // A hit that returns true counts as a kill: it is reported to the quests, and the target is
  // dropped so that a new one is looked for.
  if (!target->Hit(
          {StatCalculator::GetNormalDamageData(this, *heroData, multiple, AttackType::NONE)}))
    return;
  target = nullptr;
  QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
}

// Without a projectileTrans the shot starts 2 units from the companion towards the target, which
// must then be set.
glm::vec3 Heroes::Muzzle() const {
  return projectileTrans ? projectileTrans->Position()
                         : Position() + 2.0f * Unit(target->Position() - Position());
}

void Heroes::Shoot(const glm::vec3& from, float withoutMastery) {
  auto* map = CurrentMap();
  auto* shot = CreateEffect<HeroesProjectile>(
      "Heroes/Heroes_Projectile/Projectile_" + std::to_string(heroesData->metaData->id),
      map ? map->SpawnTransform() : nullptr, from, animController->object->Rotation());
  if (shot)
    shot->Init(this, heroData, target.get(),
               masteryStatus ? masteryStatus->atkBoss : withoutMastery);
}

// Shows the ice and gives up the running skill effect even for a stun of zero; only a positive
// time holds the companion.
void Heroes::Frozen(float stunTime) {
  auto* pools = ObjectPoolManager::Instance();
  const glm::vec3 place = rootTransform ? rootTransform->Position() : Position();
  if (pools)
    if (auto* ice = pools->GetObjectFromPool(PoolObjectType::game_attached_frozen, place))
      ice->Get<InGameAttachedFrozen>()->Init(true, this, stunTime);
  if (skillFxHeroes) skillFxHeroes->ForceReturnObject();
  skillFxHeroes = nullptr;
  if (stunTime > 0) StartRoutine(PlayFrozen(stunTime));
}

Routine Heroes::PlayFrozen(float stunTime) {
  isFrozen = true;
  StartRoutine(animController->PlayAnim(AnimState::IDLE, 1));
  co_await WaitSeconds{stunTime};
  isFrozen = false;
  // An attack or cast cut short by the freeze may never reach its own unlock, so the lock is
  // released here. A companion that died meanwhile stays dead.
  isAttackLock = false;
  if (state != CharacterState::DEAD) state = CharacterState::IDLE;
}

void Heroes::OnDestroy() {
  Hero::OnDestroy();
  auto* game = Battle::Now();
  // At a restart the tables, and with them the row, may be gone before the fighters.
  const bool hasRow = SpecDataManager::Instance() && heroesData && heroesData->metaData;
  if (game && hasRow && heroesData->metaData->skill_id == HeroesSkillID::skill_hell)
    game->ActionHellSkill(false, 0);
  // An armed effect waits for an attack that will no longer come, so it goes with the companion.
  if (smiteFx) Destroy(smiteFx->object);
}
