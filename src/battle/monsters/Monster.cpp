/*
 * Takes a monster from its appearing to its leaving the field. InitData gives it a record, StartUp
 * keeps the body hidden until the hero is there, StartProgress places it and PlayShow fades it in.
 * From then on Tick lets the base class act, OnAttackHit and OnAttackSkill deal its blows, and Hit
 * takes those of others. Die reports the kill at once, and PlayDie plays the end before the object
 * goes back to its pool or is destroyed.
 */
#include "battle/monsters/Monster.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/Hero.h"
#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/SoundManager.h"
#include "rules/StatCalculator.h"
#include "skills/EffectTemplates.h"
#include "skills/Projectile.h"

namespace {

constexpr float kLongestCircle = 1.5f;  // seconds

float SlowRate() {
  auto* game = Battle::Now();
  return game ? game->hellSlowRate : 1;
}

SoundFX HitSound(const DamageData& hit) {
  switch (hit.damageType) {
    case DamageType::CRITICAL:
    case DamageType::SUPER_CRITICAL:
      // The type alone isn't enough: without isCritical the plain sound is played.
      return hit.isCritical ? SoundFX::sfx_attack_critical : SoundFX::sfx_attack;
    case DamageType::ULTRA_CRITICAL:
      return SoundFX::sfx_attack_ultra_critical;
    default:
      return SoundFX::sfx_attack;
  }
}

}  // namespace

void Monster::SetBody(GameObject* model) {
  Character::SetBody(model);
  if (model) model->SetActive(false);  // until it appears
}

void Monster::Renew() {
  if (body) body->SetActive(false);
  IsPlayerTarget = false;
  // A reused boss would otherwise begin with the circling time and veil of its last life.
  veil_ = circled_ = 0;
  Character::Renew();
}

void Monster::InitData(std::shared_ptr<MonsterData> monsterData, Force spawnPosition,
                       int sequence) {
  // Data left from an earlier life marks a reused monster, so this must be read before `data` is
  // replaced. Renew clears the old state first, and Start comes last, when record, place and
  // target are set.
  const bool isAgain = useObjectPool && data;
  if (isAgain) Renew();
  data = std::move(monsterData);
  SetRecord(data);
  seq = sequence;
  data->curHp = data->maxHp;
  data->range = attackRange;
  spawnPos = spawnPosition;
  target = Battle::PlayersHero();
  if (hpBar) hpBar->object->SetActive(true);
  if (spawnPos) object->SetPosition(*spawnPos);
  if (hpBar)
    if (auto* named = dynamic_cast<InGameNamedHpBar*>(hpBar.get())) named->SetData(*data);
  if (isAgain) Start();
}

float Monster::HpRate() const {
  return !data || data->curHp <= 0 ? 1 : HpShare();  // a dead one's bar doesn't run down again
}

bool Monster::AwaitsHero() const { return !Battle::Mode().isMarch; }

Routine Monster::StartUp() {
  if (hpBar) hpBar->object->SetActive(false);
  co_await Character::StartUp();
  if (AwaitsHero()) {
    const auto heroIsThere = [] {
      return Battle::PlayersHero() && !Battle::PlayersHero()->isShowing;
    };
    // The hero may not exist yet, so the condition asks Battle for him each time.
    co_await WaitUntil(heroIsThere);
  }
  if (body) body->SetActive(true);
  StartProgress();
}

void Monster::StartProgress() {
  // On a march it counts as shown from the start, though PlayShow still fades it in.
  isShowing = !Battle::Mode().isMarch;
  if (Hero* hero = Battle::PlayersHero();
      hero && GetCharacterType() != CharacterType::MONSTER_SPRING)
    FaceAtOnce(hero->Position());
  auto* map = CurrentMap();
  if (spawnPos)
    object->SetPosition(*spawnPos);
  else if (map)
    object->SetPosition(
        {Random::Range(map->minX, map->maxX), 0, Random::Range(map->minZ, map->maxZ)});
  StartRoutine(PlayShow());
  if (GetCharacterType() == CharacterType::BOSS) PlaySound(SoundFX::sfx_monster_boss_appear);
}

Routine Monster::PlayShow() {
  co_await FadeIn(0.4f);
  isShowing = false;
  if (hpBar) hpBar->object->SetActive(true);
}

// Tells only whether the hero is there and alive; InitData and Tick set `target`.
bool Monster::FindTarget() {
  const Hero* hero = Battle::PlayersHero();
  return hero && hero->state != CharacterState::DEAD;
}

void Monster::Tick() {
  Hero* hero = Battle::PlayersHero();
  // A target lost, for example after a killing blow, is replaced by the hero and costs one tick.
  // CheckAction relies on there being one.
  if (!target) {
    target = hero;
    return;
  }
  auto* map = CurrentMap();
  if (hero && !hero->isForceMove && map && map->isMapSettingComplete) Character::Tick();
}

// A boss fights from beyond the hero, whom it would hide otherwise.
void Monster::CheckAction() {
  const float distance = GetTargetDistance();
  const glm::vec3 way = Position() - target->Position();
  if (!InReach(distance)) circled_ = 0;
  // Circling starts when the boss has a smaller z than the hero and ends only when it is well past
  // him. At distance 5 it starts below 0 and goes on up to 3; with a single limit it would keep
  // starting and stopping there.
  const bool isHiding = GetCharacterType() == CharacterType::BOSS &&
                        target == Battle::PlayersHero() && !isMoveLock && InReach(distance) &&
                        way.z < (circled_ > 0 ? 0.6f : 0.0f) * distance;
  // The map's edge may be in its way.
  if (!isHiding || circled_ > kLongestCircle) return Character::CheckAction();
  if (!animController->IsAnimationAttackFinish(true)) return;
  circled_ += Clock::delta;
  const float rate = MoveRate(), step = rate * StepLength();
  StartMoving(rate);
  // At right angles to `way`, with the sign chosen so that z grows: from (1, 0, -2) it heads along
  // (2, 0, 1), from (-1, 0, -2) along (-2, 0, 1).
  const glm::vec3 round = Unit(glm::vec3(-way.z, 0, way.x)) * (way.x < 0 ? -1.0f : 1.0f);
  // Scaling the unit vector back to the old distance keeps it on the circle instead of drifting
  // outwards with each step.
  const glm::vec3 place = target->Position() + Unit(way + round * step) * std::max(distance, 1.0f);
  object->SetPosition(KeepInMap(place, true));
}

bool Monster::CoversHero() const {
  const Hero* hero = Battle::PlayersHero();
  const Camera* camera = Camera::Main();
  if (!hero || !camera) return false;
  const float height = stunFx ? stunFx->LocalPosition().y : 3;
  const glm::vec3 seen = camera->WorldToScreen(hero->Position() + glm::vec3(0, 1.2f, 0));
  const glm::vec3 feet = camera->WorldToScreen(Position());
  const glm::vec3 head = camera->WorldToScreen(Position() + glm::vec3(0, height, 0));
  // Half the width it takes up on the screen, from its height there. With height 3 and diameter 4
  // the factor is 0.8, so 200 pixels of height give 160 to each side; slim models get at least
  // 0.4.
  const float half = (head.y - feet.y) * std::max(0.4f, 0.6f * modelDiameter / height);
  return feet.z < seen.z && seen.y > feet.y && seen.y < head.y && std::abs(seen.x - feet.x) < half;
}

void Monster::LateTick() {
  Character::LateTick();
  if (GetCharacterType() != CharacterType::BOSS || isShowing || HasDied()) return;
  const float wanted = CoversHero() ? 0.6f : 0;
  if (veil_ == wanted) return;
  // At 3 a second the veil needs 0.2 seconds to reach 0.6, which leaves the body an alpha of 0.4.
  // The clamp keeps a long frame from overshooting.
  const float step = 3 * Clock::delta;
  veil_ += std::clamp(wanted - veil_, -step, step);
  SetBodyColor({1, 1, 1, 1 - veil_});
}

float Monster::MoveRate() const {
  // A rival's hero has no `data`.
  return GetCharacterType() == CharacterType::BOSS && data->immuneSlow ? 1 : SlowRate();
}

Routine Monster::PlayAttack() {
  isAttackLock = true;
  if (data->cType != CharacterType::BOSS) {
    co_await animController->PlayAnim(GetAttackAnim(), SlowRate());
  } else {
    const bool skill = Random::Range(0, 3) == 0;
    // A boss immune to slowing attacks at its own speed; the others follow the fight's slow rate.
    const float speed = data->immuneSlow ? data->atkSpeed : SlowRate();
    co_await animController->PlayAnim(skill ? AnimState::SKILL : GetAttackAnim(), speed);
  }
  isAttackLock = false;
}

Character::DamagePtr Monster::RollHit() {
  return StatCalculator::GetNormalDamageData(this, *data, AttackType::NONE);
}

void Monster::OnAttackHit() {
  // Reach is tested again here, since the target may have moved away after the attack began.
  if (HasDied() || !target || !data || !InReach(GetTargetDistance())) return;
  if (isMelee) {
    if (data->cType == CharacterType::BOSS) PlaySound(SoundFX::sfx_monster_boss_atack);
    // True means the blow killed, so the target is let go.
    if (target->Hit({RollHit(), Unit(Forward()) * 2.0f})) target = nullptr;
    return;
  }
  const glm::vec3 way = Unit(target->Position() - Position());
  auto* map = CurrentMap();
  auto* shot =
      CreateEffect<Projectile>("InGame/Projectile/Projectile_" + std::to_string(data->id),
                               map ? map->SpawnTransform() : nullptr, Position() + way * 2.0f,
                               animController->object->Rotation());
  // The damage is rolled when the shot leaves, not when it lands.
  if (shot) shot->Init(RollHit(), target.get());
}

void Monster::OnAttackSkill() {
  if (!target || !data || !InReach(GetTargetDistance())) return;
  const bool isBoss = data->cType == CharacterType::BOSS;
  if (isBoss) PlaySound(SoundFX::sfx_monster_boss_skill);
  const auto hit = StatCalculator::GetNormalDamageData(
      this, *data, isBoss ? AttackType::KNOCKBACK : AttackType::NONE);
  if (target->Hit({hit, Unit(Forward()) * 8.0f, 1, /*isThrow=*/true})) target = nullptr;
}

bool Monster::Hit(const Blow& coming) {
  const Hero* hero = Battle::PlayersHero();
  if ((hero && hero->state == CharacterState::DEAD) || HasDied()) return false;
  // A copy, because the stun may be struck out below while the caller's blow stays as it was.
  // Immunity to stun shows a miss, but the damage still counts.
  Blow blow = coming;
  PlaySound(HitSound(*blow.damage));
  if (data && data->immuneSturn && blow.stun > 0) {
    ShowSpecialDamage(DamageType::MISS);
    blow.stun = 0;
  }
  if (blow.push && data && !data->immuneKnockback) {
    if (*blow.push != glm::vec3(0)) StartRoutine(Knockback(*blow.push, blow.stun, blow.isThrow));
    if (blow.isThrow) StartRoutine(PlayKnockback());
  }
  if (hitFx) ParticleSystem::PlayAll(hitFx.get());
  // Held here so that the map is given the record that was hit, whatever the blow does to `data`.
  const auto record = data;
  const bool killed = Character::Hit(blow);
  if (auto* map = CurrentMap()) map->AddDamage(blow.damage->realDamage, record.get());
  return killed;
}

Routine Monster::PlayKnockback() {
  isKnockbackLock = true;
  // While this state lasts, the hero's ActionSkill looks for another target.
  state = CharacterState::KNOCKBACK;
  co_await animController->PlayAnim(AnimState::IDLE, 1);
  EndKnockback();
}

void Monster::Die() {
  // Keeps a second deadly blow from reporting the kill twice.
  if (HasDied()) return;
  Character::Die();
  if (Hero* hero = Battle::PlayersHero(); hero && IsPlayerTarget) hero->CleanTarget();
  if (hpBar) hpBar->object->SetActive(false);
  if (auto* game = Battle::Now()) game->KilledMonster(this);
  // Must come before PlayDie is started, or it would stop that too; attacks and knockbacks still
  // under way end here.
  StopAllRoutines();
  if (object->Active()) StartRoutine(PlayDie());
}

Routine Monster::PlayDie() {
  const bool isBoss = GetCharacterType() == CharacterType::BOSS;
  if (auto* sounds = SoundManager::Instance(); isBoss && sounds) {
    if (sounds->CheckSoundOnPopUp()) sounds->StopBGM(1.0f);
    sounds->PlaySFX(SoundFX::sfx_monster_boss_dead);
  }
  // Those who march on would run through a falling giant.
  StartRoutine(isBoss && Battle::Mode().isMarch ? FadeOut(0.1f, 0.35f) : FadeOut(0.3f, 1));
  if (animController) co_await animController->PlayAnim(AnimState::DEAD, 1);
  // Removed from the fight only after the death animation, whereas KilledMonster was told at once.
  // A boss then stays three seconds more before it leaves.
  if (auto* game = Battle::Now()) game->RemoveMonster(this);
  if (isBoss) co_await WaitSeconds{3};
  Leave();
}

void Monster::Leave() {
  if (useObjectPool)
    ReturnObject(object->Parent());
  else
    Destroy(object);
}

void Monster::CharactersKnockback(const std::vector<Ref<Character>>& characters) {
  const auto* map = CurrentMap();
  if (!map || !body) return;
  // Measured to the nearer edges: x from -6 to 8 and z from -8 to 10 give 6 and 8, so a reach of
  // 10. Someone 4 away is then pushed with 0.6 of the force, and less the farther off he stands.
  const float reach = glm::length(glm::vec2(std::min(std::abs(map->minX), std::abs(map->maxX)),
                                            std::min(std::abs(map->minZ), std::abs(map->maxZ))));
  for (auto& character : characters) {
    if (!character || character->state == CharacterState::DEAD) continue;
    const glm::vec3 way = character->Position() - Position();
    const float rate = 1 - glm::length(way) / reach;
    StartRoutine(character->NonStateKnockback(Unit(way) * rate * knockbackForceValue, 0, false));
  }
}

// Shows and counts damage without passing the blow to the base class, so its HP isn't touched here
// and it never reports a kill. The rolled damage is taken over whole as the real one before it is
// shown and added to the DPS.
bool TrainingMonster::Hit(const Blow& blow) {
  const auto* game = Battle::Now();
  if ((game && game->noHit) || !data) return false;
  FlashHit();
  StartRoutine(animController->PlayAnim(AnimState::TAKE_DAMAGE, 2));
  if (hitFx) ParticleSystem::PlayAll(hitFx.get());
  blow.damage->realDamage = blow.damage->damage;
  ShowDamage(blow.damage);
  CheckDps(*blow.damage, true);
  return false;
}
