/*
 * Turns another player's snapshot into a fighting monster, with its own record, look, companions
 * and skills. InitData must supply the snapshot first, as StartUp waits for the record made from
 * it before it builds the body and the companions. From then on Tick moves, attacks and casts,
 * while LateTick restores mana. Hits are only counted in a duel and go on to the monster's own
 * handling elsewhere. The shadows at the end reuse all this with a copied or shared record.
 */
#include "battle/monsters/MonsterHero.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/CharacterPartsController.h"
#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/Hero.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rotation.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

void MonsterHero::InitData(std::shared_ptr<RemoteHeroData> snapshot, Force spawnPosition) {
  InitHeroData(std::move(snapshot));
  spawnPos = spawnPosition;
}

// Needs a snapshot that isn't null. It also writes to the snapshot, as the cooldowns of skills and
// companions are kept there and not in the new record.
void MonsterHero::InitHeroData(std::shared_ptr<RemoteHeroData> snapshot) {
  remoteHeroData = std::move(snapshot);
  const RemoteHeroData& r = *remoteHeroData;
  const auto* player = DataManager::Instance();
  const auto* game = Battle::Now();
  auto record = std::make_shared<HeroData>();
  record->cType = CharacterType::HERO_PVP;
  // Measured by the player's own strength, so that a duel lasts.
  record->atk = NumberUtil::BigIntMultiply(player ? player->GetHeroAtk(false) : r.atk,
                                           game ? game->pvpGap : 1);
  record->maxHp = record->curHp = r.hp;
  record->heal = r.heal;
  record->def = r.def;
  record->speed = r.speed;
  record->criPower = r.criPower;
  record->criRate = r.criRate;
  record->superCriRate = r.superCriRate;
  record->ultraCriRate = r.ultraCriRate;
  record->hyperCriRate = r.hyperCriRate;
  record->damageRed = r.dr;
  record->bossAtkRate = r.bossAtkRate;
  record->avoidHitRate = r.avoidHitRate;
  record->range = attackRange;
  record->maxMana = record->curMana = float(r.mana);
  record->manaHeal = r.manaHeal;
  // Skills start ready, while companions start with their whole cooldown still to run.
  for (auto& skill : r.skills)
    if (skill) skill->Cool = 0;
  for (auto& companion : r.heroesList)
    if (companion && companion->metaData) companion->Cool = companion->metaData->skill_cd;
  SetHeroRecord(std::move(record));
}

float MonsterHero::GetRuneStatByID(int id) const {
  return remoteHeroData ? remoteHeroData->GetRuneStatByID(id) : 0;
}

Routine MonsterHero::StartUp() {
  const auto initialised = [this] { return heroData != nullptr; };
  co_await WaitUntil(initialised);
  InitBody();
  SetBodyColor({1, 1, 1, 0});
  // Has to come after InitBody, which stops all routines and would end the fade. The body was made
  // transparent just before, so it fades in from nothing.
  StartRoutine(PlayAppear());
  if (spawnPos) object->SetPosition(*spawnPos);
  InstanciateHeroes();
}

void MonsterHero::InitBody() {
  StopAllRoutines();
  if (!body) return;
  body->SetActive(true);
  animController = body->Get<CharacterAnimController>();
  animController->Init(this);
  partsController = body->GetOrAdd<CharacterPartsController>();
  const auto* tables = SpecDataManager::Instance();
  if (partsController && remoteHeroData && tables) {
    const RemoteHeroData& r = *remoteHeroData;
    const std::pair<EquipmentType, int> worn[] = {
        {EquipmentType::HEAD, r.h}, {EquipmentType::WEAPON, r.w}, {EquipmentType::SUB_WEAPON, r.s},
        {EquipmentType::BODY, r.b}, {EquipmentType::GLOVE, r.g},  {EquipmentType::SHOE, r.ss}};
    for (auto& [type, id] : worn)
      partsController->SetPartWithColor(type, tables->GetEquipmentMetaData(id), {});
  }
  CollectRenderers();
  isAttackLock = false;
  StartRoutine(PlayIdle());
  // Tick does nothing until this is set, so no attack can ask for an animController that isn't
  // there yet.
  partsReady = true;
}

Routine MonsterHero::PlayAppear() {
  co_await FadeIn(1);
  isShowing = false;
}

// Can be called again: the earlier companions are destroyed before new ones are made. Each is
// placed 5 units along the hero's negative x axis, then scattered by up to 5 units in x and z so
// that they don't stand in one spot.
void MonsterHero::InstanciateHeroes() {
  for (auto& companion : leaderHeroesList)
    if (companion) Destroy(companion->object);
  leaderHeroesList.clear();
  auto* map = CurrentMap();
  const glm::vec3 aside = Unit(object->Rotation() * glm::vec3(1, 0, 0));
  for (auto& record : remoteHeroData->heroesList) {
    if (!record || !record->metaData) continue;
    const glm::vec3 place =
        Position() - 5.0f * aside + glm::vec3(Random::Range(-5, 5), 0, Random::Range(-5, 5));
    auto* companion =
        CreateHeroes(record->id, map ? map->SpawnTransform() : nullptr, place, object->Rotation());
    companion->InitHeroData(this, record, remoteHeroData->msst);
    leaderHeroesList.push_back(companion);
  }
}

void MonsterHero::Tick() {
  const auto* map = CurrentMap();
  if (!heroData || !body || !map || !map->isMapSettingComplete || isForceMove || isKnockbackLock ||
      !partsReady)
    return;
  // The tick that uses up the wait still returns: with 0.01 left and a delta of 0.016 the value
  // drops to -0.006, and the fight begins on the next tick.
  if (waitTime > 0) {
    waitTime -= Clock::delta;
    return;
  }
  Monster::Tick();
  CheckSkills();
  // The state is asked again because the calls above may have ended in death during this same
  // tick.
  if (currentSkillData && state != CharacterState::DEAD) DashStep(currentSkillData, 4);
}

void MonsterHero::LateTick() {
  Monster::LateTick();
  if (heroData) GainMana(Clock::delta * float(heroData->manaHeal));
}

Routine MonsterHero::PlayAttack() {
  if (!target) co_await NextFrame();
  PlaySound(SoundFX::sfx_swing);
  isAttackLock = true;
  // The snapshot's attack speed counts as at least 0.1, so a value of 0 still lets the clip move
  // on, given a positive buff.
  co_await animController->PlayAnim(
      GetAttackAnim(), heroData->atkSpeedBuff * std::max(0.1f, float(remoteHeroData->aSpeed)));
  isAttackLock = false;
  if (target) priorTargetSeq = target->seq;
}

// Reach is measured when the blow lands, so a target that has moved off since the swing began is
// missed. Mana is won only by a felling blow, and only if the rune's chance comes up.
void MonsterHero::OnAttackHit() {
  if (!target || !InReach(GetTargetDistance())) return;
  if (!target->Hit({StatCalculator::GetNormalDamageData(this, *heroData, AttackType::NONE)}))
    return;
  if (Random::Value() < GetRuneStatByID(ToInt(RuneID::all_atkgetmana)))
    GainMana(float(Random::Range(1, 4)));
  target = nullptr;
}

// Returns false on every path, so an attacker is never told that this hero fell. Shove, stun and
// flash come before the duel check and so happen in a duel too; the hit points are touched only
// past that check.
bool MonsterHero::Hit(const Blow& blow) {
  if (!heroData) return false;
  if (invincibleTime > 0) {
    ShowSpecialDamage(DamageType::BLOCKED);
    return false;
  }
  if (blow.damage->attackType == AttackType::KNOCKBACK && !heroData->immuneKnockback) {
    if (auto* cameras = CameraManager::Instance())
      cameras->Shake(blow.isThrow ? 0.4f : 0.3f, 0.25f);
    StartRoutine(Knockback(blow.push.value_or(glm::vec3(0)), 0, blow.isThrow));
    if (blow.isThrow) StartRoutine(PlayKnockback());
  }
  StunFor(blow.stun);
  FlashHit();
  // In a duel the raw damage goes to the map's count and the hero's record stays as it is.
  if (auto* map = CurrentMap(); map && Battle::Mode().isDuel) {
    map->AddOwnDamage(blow.damage->damage);
    return false;
  }
  // Monster::Hit gets a copy without push and stun, or both would be applied a second time.
  Blow rest = blow;  // the push and the stun are done
  rest.push = {};
  rest.stun = 0;
  Monster::Hit(rest);
  return false;
}

// The check at the top lets a second deadly blow in the same tick pass without starting PlayDie
// twice.
void MonsterHero::Die() {
  if (HasDied()) return;
  StopAllActions();
  currentSkillData = nullptr;
  Character::Die();
  if (hpBar) hpBar->object->SetActive(false);
  StartRoutine(PlayDie());
}

Routine MonsterHero::PlayDie() {
  PlaySound(SoundFX::sfx_died);
  // Started without waiting, so that the clip and the fade run together; the move to the last
  // stage waits for the fade and a short pause.
  StartRoutine(animController->PlayAnim(AnimState::DEAD, 1));
  co_await FadeOut(0.5f, 0.5f);
  co_await WaitSeconds{0.2};
  if (auto* game = Battle::Now()) game->MoveToLastStage();
}

// The first ready and affordable skill of the snapshot's list is cast.
void MonsterHero::CheckSkills() {
  if (checkDelay > 0) {
    checkDelay -= Clock::smoothDelta;
  } else {
    if (IsPlayingSkill || !remoteHeroData) return;
    for (auto& skill : remoteHeroData->skills) {
      // The full mana cost from the table must be at hand, though ActionSkill charges what
      // GetSkillMana makes of it with the rune stat.
      if (!skill || !skill->metaData || skill->Cool > 0 || skill->metaData->mana > Mana()) continue;
      ActionSkill(skill->id, false);
      skill->Cool = skill->metaData->cool;
      checkDelay = NumberConst::CHECK_AUTO_SKILL_DELAY_TIME;
      // One cast at a time: the next search waits until checkDelay has run out again.
      break;
    }
  }
  for (auto& skill : remoteHeroData->skills)
    if (skill && skill->Cool > 0) skill->Cool = std::max(0.0f, skill->Cool - Clock::smoothDelta);
}

// Reads target without a check, so it may only be called while there is one.
glm::vec3 MonsterHero::DashGoal() const { return target->Position() + target->Forward(); }

// The cast holds only if the clone really is a MonsterHeroShadow; cloneKind and the class behind
// it must stay in step.
void MonsterHero::InitClone(HeroOf& clone, float more) {
  static_cast<MonsterHeroShadow&>(clone).CopyHero(*heroData, remoteHeroData, more);
}

bool MonsterHero::ActionSkill(int skillID, bool isFree,
                              std::function<void(InGameSkillEffect*)> finishCallback) {
  if (isShowing || HasDied() || !remoteHeroData || currentSkillData) return false;
  // A target that is being knocked back is acceptable only if FindTarget succeeds; otherwise the
  // hero drops what it does and stands idle.
  if (!target || target->state == CharacterState::DEAD ||
      (target->state == CharacterState::KNOCKBACK && !FindTarget())) {
    StopAllActions();
    StartIdle();
    return false;
  }
  const auto& skills = remoteHeroData->skills;
  const auto found = std::find_if(skills.begin(), skills.end(), [skillID](auto& skill) {
    return skill && skill->id == skillID && skill->metaData;
  });
  if (found == skills.end()) return false;
  // The skill's id doubles as the number of its sound, so the two sets of numbers have to agree.
  if (auto* sounds = SoundManager::Instance()) sounds->PlaySFX(static_cast<SoundFX>(skillID));
  if (!isFree)
    heroData->curMana -=
        float(DataManager::GetSkillMana(*found, GetRuneStatByID(ToInt(RuneID::all_manaDecrease))));
  return Cast(*found, finishCallback);
}

// Sets the speed in the shared record itself, so whoever else holds that record sees the change.
void MonsterHeroShadow::InitHeroData(std::shared_ptr<HeroData> shared) {
  shared->speed = NumberConst::DEFAULT_MOVE_SPEED * 0.8f;
  SetHeroRecord(std::move(shared));
}

void MonsterHeroShadow::CopyHero(const HeroData& source, std::shared_ptr<RemoteHeroData> snapshot,
                                 float collectionStat) {
  remoteHeroData = std::move(snapshot);
  isShadow = true;
  auto record = CloneRecord(source, collectionStat);
  record->cType = CharacterType::HERO_PVP;
  SetHeroRecord(std::move(record));
}

// Leaves out the parent's LateTick, so a shadow gains no mana here; it only runs down its
// invincible time and turns while alive.
void MonsterHeroShadow::LateTick() {
  if (invincibleTime > 0) invincibleTime -= Clock::delta;
  if (!HasDied() && body && animController) LookAt();
}
