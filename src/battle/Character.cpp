/*
 * Runs a fighter's life: finding a target, walking into reach, striking, taking blows, healing and
 * dying. Tick decides and starts routines that play the animations; LateTick then turns the body
 * and counts down the timers. The two sides meet in `state` and in the locks, which a routine sets
 * and releases, so whoever stops routines must also see to their locks. Blows come in through Hit,
 * which works on the shared record in `record_`. Flash and fade use separate colours of the same
 * renderers.
 */
#include "battle/Character.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameDamage.h"
#include "battle/effects/InGameHpBar.h"
#include "data/spec/NumberConst.h"
#include "engine/math/Rotation.h"
#include "engine/math/SmoothDamp.h"
#include "engine/render/BlobShadow.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Rig.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/GameManager.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeal.h"

namespace {

constexpr float kPushSeconds = 0.15f;
constexpr float kTurnDegrees = 400;  // a second

}  // namespace

// Null outside a fight and also between two maps, so callers check it each time.
BattleMap* CurrentMap() {
  auto* game = Battle::Now();
  return game ? game->Map() : nullptr;
}

glm::vec3 KeepInMap(glm::vec3 place, bool onGround) {
  auto* map = CurrentMap();
  // A march has no bounds: the place comes back untouched, its height included.
  if (Battle::Mode().isMarch) return place;
  if (onGround) place.y = 0;
  if (!map) return place;
  place.x = std::clamp(place.x, map->minX, map->maxX);
  place.z = std::clamp(place.z, map->minZ, map->maxZ);
  return place;
}

void Character::Awake() {
  static unsigned count = 0;
  // 2.4 radians are about 137.5 degrees, the golden angle, so fighters made one after another get
  // well separated sides: 0, 137.5, 275 degrees. The count starts over after 64.
  const float angle = float(count++ % 64) * 2.4f;
  aside_ = {std::cos(angle), 0, std::sin(angle)};
}

// Null takes the body away: controller, renderers and shadow are emptied with it. `body` must be
// set first, as CollectRenderers reads it.
void Character::SetBody(GameObject* model) {
  body = model;
  animController = model ? model->GetOrAdd<CharacterAnimController>() : nullptr;
  if (animController) animController->Init(this);
  CollectRenderers();
}

void Character::CollectRenderers() {
  std::vector<ModelRenderer*> found;
  if (body) body->CollectInChildren(found, true);
  renderers_.assign(found.begin(), found.end());
  shadow_ = body ? body->Get<BlobShadow>() : nullptr;
  // Taken once only. SetBodyColor writes a scaled alpha into the shadow, so reading it again
  // during a fade would take the faded value for the full one.
  if (shadow_ && shadowAlpha_ == 0) shadowAlpha_ = shadow_->alpha;
}

GameObject* Character::GetFollowingTransform() const {
  return followingTransform ? followingTransform.get() : object;
}

void Character::Start() { StartRoutine(StartUp()); }

void Character::Renew() {
  // Resets what lies in the FighterLife part in one assignment. What is kept outside it has to be
  // reset by hand, as hpVelocity_ is below.
  static_cast<FighterLife&>(*this) = {};
  if (stunFx) stunFx->SetActive(false);
  if (hpBar) hpBar->ChangeHpBar(1);
  if (animController) animController->SetState(AnimState::IDLE);
  hpVelocity_ = 0;
  SetBodyColor({});
}

Routine Character::StartUp() {
  if (animController) animController->Init(this);
  co_return;
}

// BattleMap also asks this to tell who can be attacked, so a changed condition here changes who
// gets hit.
bool Character::CanAttack() const {
  if (state != CharacterState::DEAD && !isShowing && target) return true;
  return record_ && record_->cType == CharacterType::MONSTER_SPRING;
}

float Character::GetTargetDistance() const {
  return target ? glm::distance(Position(), target->Position()) : -1;
}

glm::vec3 Character::Forward() const {
  const glm::vec3 forward = body ? body->Forward() : object->Forward();
  return forward + Unit(forward) * attackRange;
}

// A stopped routine doesn't reach the line that releases its lock, so these two are released here.
// isAttackLock is left to StartIdle and Tick. The dead keep their routines, but lose the locks
// too.
void Character::StopAllActions() {
  isRunLock = isKnockbackLock = false;
  if (state != CharacterState::DEAD) StopAllRoutines();
}

void Character::StartIdle() {
  StartRoutine(PlayIdle());
  isAttackLock = false;
}

// One decision for each frame: first the states and locks that forbid acting, then the target,
// then CheckAction to walk or take a stand, and last, only in state ATK, the blow or the pause
// before it.
void Character::Tick() {
  if (!body || !record_ || !animController || isShowing) return;
  const CharacterType kind = record_->cType;
  switch (state) {
    case CharacterState::DEAD:
    case CharacterState::KNOCKBACK:
    case CharacterState::RUN:
      return;
    case CharacterState::SKILL:
      if (kind == CharacterType::HEROES || kind == CharacterType::OTHER_HEROES) return;
      break;
    default:
      break;
  }
  if (kind == CharacterType::BOSS && IsAnimLock()) return;
  if (auto* map = CurrentMap(); map && !map->isMapSettingComplete) return;
  // The lock goes by the animation and not only by PlayAttack, which can't release it when it was
  // stopped halfway.
  if (isAttackLock) {
    if (!animController->IsAnimationAttackFinish(true)) return;
    isAttackLock = false;
  }
  if (!skillFxList.empty())
    std::erase_if(skillFxList, [](auto& effect) { return !effect || effect->needDelete; });
  UpdateHpBar();

  // A living target is kept; FindTarget is only asked when there is none or it has died.
  if ((target && target->state != CharacterState::DEAD) || FindTarget()) {
    CheckAction();
  } else if (animController->State() != AnimState::IDLE) {
    // Only when not already idle, or the idle animation would start afresh in each frame without a
    // target.
    StopAllActions();
    StartIdle();
  }

  if (state != CharacterState::ATK) return;
  const AnimState shown = animController->State();
  if (attackDelay > 0) {
    // Relies on the order in AnimState: MOVE and ATK1 to ATK4 stand next to each other there.
    if (shown >= AnimState::MOVE && shown <= AnimState::ATK4 &&
        animController->IsAnimationAttackFinish(true))
      StartIdle();
    attackDelay -= Clock::smoothDelta;
  } else if (!isAttackLock && target) {
    StopAllActions();
    StartRoutine(PlayAttack());
    // Set when the blow starts, but Tick returns above while the lock holds, so it is counted down
    // only afterwards. The pause comes on top of the animation: 0.5 s of swing and a delay of 1
    // make about 1.5 s between blows.
    attackDelay = record_->atkDelay;
  } else if (shown != AnimState::IDLE && animController->IsAnimationAttackFinish(true)) {
    StartIdle();
  }
}

void Character::CheckAction() {
  const float distance = GetTargetDistance();
  // -1 stands for no target. Walk relies on this check, as it uses the target without one of its
  // own.
  if (distance < 0) return;
  // With a post, being near it counts and not the distance to the target: the fighter strikes from
  // there and walks back to it.
  if (post ? glm::distance(Position(), *post) < 0.5f : InReach(distance)) {
    if (state != CharacterState::ATK) {
      atkDelay = 0;
      state = CharacterState::ATK;
    }
    return;
  }
  if (record_->cType == CharacterType::BOSS && !animController->IsAnimationAttackFinish(true))
    return;
  const float rate = MoveRate();
  StartMoving(rate);
  // A locked fighter still takes a step of length 0, which keeps him on the ground and within the
  // map.
  characterSpeed = isMoveLock ? 0 : rate * StepLength();
  Walk(characterSpeed);
}

void Character::StartMoving(float speed) {
  if (animController->State() == AnimState::MOVE) return;
  state = CharacterState::MOVE;
  StartRoutine(animController->PlayAnim(AnimState::MOVE, speed));
}

float Character::StepLength() const {
  // The forest bonus and the buff multiply: speed 4 with 0.5 and 0.1 makes 4 * 1.5 * 1.1 = 6.6 a
  // second, or 0.22 in a frame of 1/30 s.
  return Clock::delta * (record_->speed + record_->speed * AdditionalForestSpeedMulti) *
         (1 + record_->speedBuff);
}

void Character::Walk(float length) {
  glm::vec3 goal = target->Position();
  // Each has a side of its own, so that a party doesn't stand in one spot.
  if (post)
    goal = *post;
  else if (!isMainHero)
    goal += Aside() * std::min(3.0f, 0.7f * (attackRange + target->characterRange));
  object->SetPosition(KeepInMap(MoveTowards(Position(), goal, length), /*onGround=*/true));
}

void Character::LateTick() {
  // Stands before the returns below, so that a flash also ends on a fighter who is dead or whose
  // body is hidden.
  if (flashLeft_ > 0 && (flashLeft_ -= Clock::delta) <= 0) EndFlash();
  if (!body || !body->ActiveSelf() || !record_ || !animController) return;
  if (invincibleTime > 0) invincibleTime -= Clock::delta;
  if (state == CharacterState::DEAD) return;
  LookAt();
  if (record_->heal.is_zero() || record_->heal < 0) return;
  if (healtime > 0) {
    healtime -= Clock::delta;
    return;
  }
  // std::min wants two arguments of one type, hence the BigInteger around the sum.
  record_->curHp = std::min(record_->maxHp, BigInteger(record_->curHp + record_->heal));
  // Added and not assigned: the little that the countdown went below zero is carried over, so the
  // rhythm doesn't drift with the frame time.
  healtime += NumberConst::DEFAULT_HP_HEAL_TIME;
}

void Character::LookAt() {
  if (target) TurnTo(target->Position());
}

void Character::TurnTo(const glm::vec3& place) {
  glm::vec3 direction = place - body->Position();
  direction.y = 0;
  // On top of the place there is no direction to turn to.
  if (glm::dot(direction, direction) < 1e-10f) return;
  const glm::quat now = body->Rotation(), wanted = LookRotation(direction);
  // A quaternion and its negative are the same rotation, so the sign is dropped and the shorter
  // way is measured.
  const float dot = std::abs(glm::dot(now, wanted));
  // Almost there already; further on, the angle would come close to zero as a divisor.
  if (dot > 0.999999f) return;
  // A quarter turn has a dot of 0.707 and so 90 degrees. A frame of 1/30 s allows 13.3 of them, a
  // share of 0.148. The min keeps rounding from handing acos more than 1.
  const float angle = glm::degrees(2 * std::acos(std::min(dot, 1.0f)));
  body->SetRotation(
      glm::slerp(now, wanted, std::clamp(kTurnDegrees * Clock::delta / angle, 0.0f, 1.0f)));
}

void Character::FaceAtOnce(const glm::vec3& place) {
  glm::vec3 direction = place - Position();
  direction.y = 0;
  if (body && glm::dot(direction, direction) > 1e-10f) body->SetRotation(LookRotation(direction));
}

float Character::HpShare() const {
  if (!record_ || record_->maxHp.is_zero()) return 0;
  // Dividing big numbers for every bar in every frame would cost more than the fight itself.
  if (record_->curHp != shareOf_ || record_->maxHp != shareMax_) {
    // Both numbers are remembered, so a changed maximum renews the share as well: 30 of 120 gives
    // 0.25.
    shareOf_ = record_->curHp;
    shareMax_ = record_->maxHp;
    share_ = float(shareOf_.convert_to<double>() / shareMax_.convert_to<double>());
  }
  return share_;
}

void Character::UpdateHpBar() {
  if (!hpBar) return;
  const float rate = HpRate();
  const float shown = hpBar->Value();
  if (rate == shown) return;
  // Full health shows at once; everything else glides, with the speed kept in hpVelocity_ from
  // frame to frame.
  hpBar->ChangeHpBar(rate == 1 ? 1 : SmoothDamp(shown, rate, hpVelocity_, 5, Clock::delta));
}

Routine Character::PlayAttack() {
  isAttackLock = true;
  co_await animController->PlayAnim(GetAttackAnim(), 1);
  isAttackLock = false;
}

Routine Character::PlayIdle() {
  state = CharacterState::IDLE;
  co_await animController->PlayAnim(AnimState::IDLE, 1);
}

Routine Character::PlayKnockback() {
  isKnockbackLock = true;
  state = CharacterState::KNOCKBACK;
  co_await animController->PlayAnim(AnimState::HIT, 1);
  EndKnockback();
}

void Character::EndRun() {
  if (!animController || animController->State() != AnimState::RUN) return;
  StopAllActions();
  StartRoutine(PlayIdle());
}

// True once the goal is within 0.001, as the squared distance is compared. Needs a target, and
// isn't held within the map's bounds.
bool Character::DashTo(const glm::vec3& goal, float speed) {
  FaceAtOnce(target->Position());
  object->SetPosition(MoveTowards(Position(), goal, Clock::delta * speed));
  const glm::vec3 left = goal - Position();
  return glm::dot(left, left) <= 1e-6f;
}

// Tells whether there was still way to go before this step: the frame that arrives returns true,
// and the next one false.
bool Character::ForceMoveToTarget(GameObject* goal, bool notMoveAnim) {
  const glm::vec3 way = goal->Position() - Position();
  isForceMove = glm::dot(way, way) >= 1e-10f;
  if (!notMoveAnim && animController) StartMoving(1);
  if (forceTargetTransform != goal) FaceAtOnce(goal->Position());
  forceTargetTransform = goal;
  const float speed = record_ ? record_->speed : NumberConst::DEFAULT_MOVE_SPEED;
  object->SetPosition(MoveTowards(Position(), goal->Position(), speed * Clock::delta));
  return isForceMove;
}

// `changeHP` is the new health and not the amount added; it is cut at the maximum. An effect that
// still runs is prolonged instead of a second one being made.
void Character::SetHeal(const BigInteger& changeHP) {
  if (healEffect) {
    healEffect->SetEffectRunningTime(1);
  } else if (auto* map = CurrentMap()) {
    healEffect = CreateEffect<InGameSkillEffectHeal>(
        "InGame/SkillEffect/Skill_heal", map->SpawnTransform(), Position(), Euler(-90, 0, 0));
    if (healEffect) healEffect->Init(true, this, target.get(), record_);
  }
  record_->curHp = std::min(changeHP, record_->maxHp);
}

Routine Character::FadeIn(float seconds) {
  for (float t = 0; t < seconds; t += Clock::smoothDelta) {
    SetBodyColor({1, 1, 1, t / seconds});
    co_await NextFrame();
  }
  // The loop ends before the alpha reaches 1, so the full colour is set here.
  SetBodyColor({});
}

Routine Character::FadeOut(float delay, float seconds) {
  for (float t = 0; t < delay + seconds; t += Clock::smoothDelta) {
    // Full until the delay is over, then falling: with a delay of 1 and 0.5 seconds, t = 1.25
    // gives 0.5.
    SetBodyColor({1, 1, 1, t <= delay ? 1 : 1 - (t - delay) / seconds});
    co_await NextFrame();
  }
  SetBodyColor({1, 1, 1, 0});
}

// State changes only if it is still KNOCKBACK, so a fighter who died meanwhile isn't brought back
// to IDLE.
void Character::EndKnockback() {
  isKnockbackLock = false;
  // A stun ends it otherwise; without one nothing else would.
  if (state == CharacterState::KNOCKBACK && !(stunFx && stunFx->ActiveSelf()))
    state = CharacterState::IDLE;
}

void Character::Die() {
  isAttachedCurse = false;
  state = CharacterState::DEAD;
}

// True only for the blow that kills; a blocked one, or one on a fighter without a record, gives
// false. It writes into the shared DamageData, where the number shown and the listeners of Dealt
// find the result.
bool Character::Hit(const Blow& blow) {
  if (!record_) return false;
  if (invincibleTime > 0) {
    ShowSpecialDamage(DamageType::BLOCKED);
    return false;
  }
  DamageData& hit = *blow.damage;
  const auto by = hit.attacker ? hit.attacker->Data() : nullptr;
  // Set when the attacker is of kind BOSS or NORMAL; without an attacker, or a record of his, it
  // is false.
  hit.isHeroDamage = by && (by->cType == CharacterType::BOSS || by->cType == CharacterType::NORMAL);
  // The bonus stays in the record, once: the poison of that hit goes on with it.
  if (record_->cType == CharacterType::BOSS && !blow.isShare)
    hit.damage += NumberUtil::BigIntMultiply(
        hit.damage, NumberUtil::RoundFloat(std::exchange(hit.bossDamageRate, 0.0f), 2));
  // Defence is subtracted first, then the reduction taken: 100 against def 30 and damageRed 0.2
  // gives 70, then 56. A curse skips the defence, a piercing blow both.
  BigInteger damage = hit.damage;
  if (!blow.isPiercing) {
    if (!isAttachedCurse) damage = std::max(BigInteger(1), BigInteger(damage - record_->def));
    damage = NumberUtil::BigIntMultiply(damage, 1 - record_->damageRed);
  }
  // The reduction could bring a small blow to 0, so the minimum of 1 is applied once more.
  hit.realDamage = std::max(BigInteger(1), damage);
  // A crowd's small blows would keep the hero white.
  if (record_->cType != CharacterType::HERO || hit.realDamage * 10 > record_->maxHp) FlashHit();

  StunFor(blow.stun);
  // Before the subtraction, because CheckDps cuts the damage at the health that is still left.
  CheckDps(hit, false);
  ShowDamage(blow.damage);
  record_->curHp -= hit.realDamage;
  if (record_->curHp > 0) return false;
  // On a march the health may stay below zero.
  if (!Battle::Mode().isMarch) record_->curHp = 0;
  Die();
  return true;
}

void Character::StunFor(float seconds) {
  if (seconds <= 0 || !stunFx) return;
  stunFx->SetActive(true);
  stunFx->Get<InGameAttachedStun>()->Init(false, this, seconds);
}

void Character::Frozen(float stunTime) {
  if (auto* pools = ObjectPoolManager::Instance())
    if (auto* ice = pools->GetObjectFromPool(PoolObjectType::game_attached_frozen, Position()))
      ice->Get<InGameAttachedFrozen>()->Init(true, this, stunTime);
  // Apart from the ice, so that the stun also comes when the pool has no ice to give.
  StunFor(stunTime);
}

void Character::ShowNumber(const DamagePtr& damageData) {
  auto* pools = ObjectPoolManager::Instance();
  const auto& by = damageData->attacker;
  if (!pools || (by && by->GetCharacterType() == CharacterType::DUMMY_HERO)) return;
  // Up to 1 to each side on every axis, so that numbers shown together don't cover each other.
  const glm::vec3 offset(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f),
                         Random::Range(-1.0f, 1.0f));
  if (auto* number =
          pools->GetObjectFromPool(PoolObjectType::game_show_damage, Position() + offset))
    number->Get<InGameDamage>()->SetDamage(damageData, this);
}

void Character::ShowDamage(const DamagePtr& damageData) {
  auto* game = GameManager::Instance();
  if (game && game->ShowDamage) ShowNumber(damageData);
}

// Goes past the ShowDamage setting, which only governs the ordinary numbers.
void Character::ShowSpecialDamage(const DamagePtr& damageData) { ShowNumber(damageData); }

void Character::ShowSpecialDamage(DamageType label) {
  // A crowd's blows would cover the fight with one word.
  if (!ObjectPoolManager::Instance() || (label == lastLabel_ && Clock::time < nextLabel_)) return;
  // Only the last label is remembered: the same word waits 0.6 s, while another one shows at once
  // and takes its place.
  lastLabel_ = label;
  nextLabel_ = Clock::time + 0.6;
  ShowNumber(std::make_shared<DamageData>(label, Ref<Character>()));
}

void Character::CheckDps(const DamageData& damageData, bool isDamageCheck) {
  // Without an attacker or a listener there is nothing to report. Otherwise a blow of 50 on 30
  // remaining health counts as 30, unless isDamageCheck asks for the whole.
  if (!damageData.attacker || Battle::Dealt.Empty()) return;
  Battle::Dealt(damageData, isDamageCheck ? damageData.realDamage
                                          : std::min(damageData.realDamage, record_->curHp));
}

void Character::ChangeBodyColor(Color color, float duration) {
  for (auto& renderer : renderers_)
    if (renderer) renderer->color = color;
  flashLeft_ = duration;
}

void Character::FlashHit() {
  // A flash lasts 0.15 s and the next may come after 0.4, so there is a rest between them even
  // under constant blows.
  if (Clock::time < nextFlash_) return;
  nextFlash_ = Clock::time + 0.4;
  ChangeBodyColor({1, 1, 1, 0.5f}, 0.15f);
}

void Character::EndFlash() {
  flashLeft_ = 0;
  for (auto& renderer : renderers_)
    if (renderer) renderer->color = {1, 1, 1, 0};
}

void Character::OnDisable() {
  // The countdown sits in LateTick, so a flash still running when the fighter is disabled is ended
  // here.
  if (flashLeft_ > 0) EndFlash();
}

// Writes baseColor while the flash writes color, so a fade and a flash can run at once without
// undoing each other.
void Character::SetBodyColor(Color color) {
  for (auto& renderer : renderers_)
    if (renderer) renderer->baseColor = color;
  if (shadow_) shadow_->alpha = shadowAlpha_ * color.a;
}

Routine Character::Push(glm::vec3 force, bool whileActive) {
  const glm::vec3 from = Position();
  // The goal is fixed at the start and brought inside the bounds there, so the places between need
  // no check. The upward part of the force is dropped.
  const glm::vec3 to = KeepInMap(from + glm::vec3(force.x, 0, force.z), false);
  const Ref<Character> self = this;  // it may run on somebody else
  for (float t = 0; t < kPushSeconds; t += Clock::smoothDelta) {
    // `self` is tested before a member is touched, as the fighter may have been destroyed since
    // the last frame.
    if (!self || (whileActive && !object->Active())) co_return;
    object->SetPosition(glm::mix(from, to, t / kPushSeconds));
    co_await NextFrame();
  }
}

Routine Character::Knockback(glm::vec3 force, float, bool isAnimate) {
  if (isAnimate) state = CharacterState::KNOCKBACK;
  // No coroutine itself: the state above is set at the call, and Push's routine is handed on. It
  // doesn't take KNOCKBACK back; that is left to others.
  return Push(force, false);
}

Routine Character::NonStateKnockback(glm::vec3 force, float, bool) {
  if (!isNonStateKnockbackLock) co_await Push(force, true);
}

Routine Character::Stun(float time) {
  state = CharacterState::KNOCKBACK;
  co_await WaitSeconds{time};
  // He may have died during the wait, and mustn't rise again.
  if (state != CharacterState::DEAD) state = CharacterState::IDLE;
}
