/*
 * Carries the player's hero from his record to his death. StartUp waits for the record, then
 * StartProgress builds the body and fades it in; until that entrance clears isShowing, Tick does
 * nothing and Hit lets every blow pass. The maxima and rates in the record come from the player's
 * numbers through FillRecord, while hit points, mana and buffs live only in the record. His own
 * blows go out through AttackProgress to the target's Hit; those of others come in through Hit,
 * which alone decides on death and hands over to Die and PlayDie.
 */
#include "battle/hero/Hero.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/CharacterPartsController.h"
#include "battle/companions/HeroPartner.h"
#include "battle/companions/Heroes.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/monsters/Monster.h"
#include "data/records/SkillData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rotation.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Rig.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "skills/InGameSkillEffect.h"

// Changes nothing without a player. Current hit points and mana are left to the callers, which
// have to fit them to the new maxima.
void Hero::FillRecord(HeroData& data) const {
  const auto* player = DataManager::Instance();
  if (!player) return;
  data.atk = player->GetHeroAtk(false);
  data.maxHp = player->GetHeroHp(false);
  data.heal = player->GetHeroHeal(false);
  data.criPower = player->GetHeroCriticalPower(false);
  data.def = player->GetHeroDefense(false);
  // The upgrade is a share on top of the default speed: 0.1 gives 1.1 times the default.
  data.speed = NumberConst::DEFAULT_MOVE_SPEED *
               (1 + StatCalculator::GetSpiritUpgradeStat(ForestUpgradeType::FOREST_MOVE));
  data.criRate = player->GetHeroCriticalRate(true);
  data.superCriRate = player->GetHeroSuperCriticalRate(true);
  data.ultraCriRate = player->GetHeroUltraCriticalRate(true);
  data.hyperCriRate = player->GetHeroHyperCriticalRate();
  data.damageRed = player->GetHeroDamageReduce(true);
  data.maxMana = float(player->GetHeroMana());
  data.manaHeal = player->GetHeroManaHeal();
  data.bossAtkRate = player->GetBonusBossAtkRate();
  data.avoidHitRate = player->GetAvoidHitRate();
}

// The player's status is refreshed first because FillRecord reads its results. A duel goes without
// that refresh.
void Hero::InitHeroData(std::shared_ptr<HeroData> data, bool isSwitched) {
  if (auto* player = DataManager::Instance(); player && !Battle::Mode().isDuel)
    player->RefreshStatusData();
  isSwitchedSkin = isSwitched;
  if (data) {
    // A record that is taken over is still filled from the player, but its hit points only move
    // with the maximum: 60 of 100 become 80 of 120.
    SetHeroRecord(std::move(data));
    UpdateData();
    return;
  }
  // A level-up fills the running record: effects hold it and take their buffs back from it.
  if (!heroData) SetHeroRecord(std::make_shared<HeroData>());
  heroData->cType = CharacterType::HERO;
  FillRecord(*heroData);
  // Has to follow FillRecord, which sets both maxima.
  heroData->curHp = heroData->maxHp;
  heroData->curMana = heroData->maxMana;
  heroData->atkDelay = 0;
  heroData->range = attackRange;
}

void Hero::InitHeroData(Hero*, std::shared_ptr<HeroesData>,
                        std::shared_ptr<const HeroesMasteryStatus>) {}

void Hero::UpdateData() {
  if (!heroData) return;
  // The old maximum is needed below, and FillRecord overwrites it. Hit points then shift by the
  // difference: 50 of 100 become 100 of 150. With a new maximum of 40 the sum is -10, which ends
  // as 1 for a living hero.
  const BigInteger before = heroData->maxHp;
  FillRecord(*heroData);
  const BigInteger raised = heroData->curHp + heroData->maxHp - before;
  heroData->curHp = std::min(raised, heroData->maxHp);
  if (before > 0 && heroData->curHp < 1 && state != CharacterState::DEAD)
    heroData->curHp = 1;  // taking off armour doesn't kill
}

bool Hero::MapReady() const {
  const auto* map = CurrentMap();
  return map && map->isMapSettingComplete;
}

Routine Hero::StartUp() {
  // A hero in a screen goes no further, so he gets neither party nor entrance from here.
  if (isUI) co_return;
  const auto initialised = [this] { return heroData != nullptr; };
  co_await WaitUntil(initialised);
  StartProgress();
}

void Hero::StartProgress() {
  // Set before InitBody, since StandOut is reached from there and reads it. PlayShow in turn
  // starts after InitBody, which stops every routine of the hero.
  isMainHero = true;
  InstantiateHeroes();
  InitBody();
  SetBodyColor({1, 1, 1, 0});
  isShowing = true;
  StartRoutine(PlayShow(false));
}

void Hero::InitBody() {
  StopAllRoutines();
  // Without a body partsReady stays as it was, so PartsReady doesn't announce parts that aren't
  // there.
  if (!body) return;
  animController = body->Get<CharacterAnimController>();
  if (animController) animController->Init(this);
  partsController = body->Get<CharacterPartsController>();
  if (auto* rig = body->Get<Rig>()) rootTransform = rig->Anchor("Root");
  RefreshParts();
  // A PlayAttack stopped above can no longer release its lock, and the hero would not strike
  // again.
  isAttackLock = false;
  if (animController) StartRoutine(PlayIdle());
  partsReady = true;
}

void Hero::RefreshParts() {
  // The parts change first, then the renderers are gathered, and StandOut marks what was gathered.
  if (partsController) partsController->UpdateAllParts();
  CollectRenderers();
  StandOut();
}

// A crowd hides neither him nor his company, and their edge tells whose side they are on.
void Hero::StandOut() {
  const CharacterType kind = GetCharacterType();
  if (!heroData || isUI) return;  // in a dialog
  if (kind != CharacterType::HERO && kind != CharacterType::HEROES) return;
  for (auto& renderer : renderers_) {
    renderer->ahead = isMainHero ? 3.5f : 2;
    renderer->halo = true;
  }
}

void Hero::Tick() {
  // A leap, a knockback or the entrance moves him by its own routine, so the usual step keeps out
  // until it is over.
  if (!body || !MapReady() || isForceMove || isKnockbackLock || isUI || isShowing) return;
  Character::Tick();
  // Read after Character::Tick, which may have changed it. The cooldown is seen to before
  // DashStep, because without a target DashStep drops the skill and its id with it.
  if (currentSkillData) {
    // A bolt that finds nobody is soon ready again.
    if (!target && currentSkillData->id == ToInt(SkillID::Lightening))
      ResetCoolDown(currentSkillData->id);
    // The 4 counts for Stomp alone; Lightening runs at 8 times the speed. At a speed of 5 that is
    // 20 against 40. Other skills pass through DashStep untouched.
    if (state != CharacterState::DEAD) DashStep(currentSkillData, 4);
  } else if (state == CharacterState::RUN) {
    // Running without a skill in hand is what remains of a dash, so he goes back to idle.
    StartRoutine(PlayIdle());
  }
}

void Hero::LateTick() {
  if (isUI || !MapReady()) return;
  Character::LateTick();
  if (!heroData) return;
  // manaHeal is an amount per second: 5 at a frame of 0.02 seconds adds 0.1, and GainMana stops at
  // the maximum.
  GainMana(Clock::delta * float(heroData->manaHeal));
  if (normalUniqueRuneTime > 0) normalUniqueRuneTime -= Clock::delta;
  // Derived fighters that inherit this method gain mana, too, but skills tick just for the one
  // Battle names as the player's hero.
  if (Battle::PlayersHero() == this) TickSkills();
}

void Hero::LateTickUnhurt() {
  // Stands in for the whole LateTick of its callers: neither Hero's nor Character's runs, so mana
  // doesn't rise and no skill is ticked.
  if (invincibleTime > 0) invincibleTime -= Clock::delta;
  if (state != CharacterState::DEAD && body && animController) LookAt();
}

bool Hero::FindTarget() {
  auto* game = Battle::Now();
  // Without a running battle the old target is dropped as well. A target that is no Monster is
  // kept but not marked.
  target = game ? game->FindTarget(object) : nullptr;
  if (auto* monster = dynamic_cast<Monster*>(target.get())) monster->IsPlayerTarget = true;
  return bool(target);
}

AnimState Hero::GetAttackAnim() {
  constexpr AnimState kCycle[] = {AnimState::ATK1, AnimState::ATK2, AnimState::ATK3,
                                  AnimState::ATK4};
  // attackSeq is the index here and must stay within 0 to 3; after 3 it begins again at 0.
  const AnimState next = kCycle[attackSeq];
  attackSeq = (attackSeq + 1) % 4;
  return next;
}

glm::vec3 Hero::DashGoal() const {
  // The point on his side of the target where both ranges just meet. With the target at 0, him at
  // 10 and ranges of 1 and 2, he runs to 3. Needs a target; DashStep looks for one first.
  return target->Position() +
         Unit(Position() - target->Position()) * (target->characterRange + attackRange);
}

void Hero::InitClone(HeroOf& clone, float more) {
  // The cast isn't checked at run time: what cloneKind makes CastDarkShadow create has to be a
  // HeroShadow.
  static_cast<HeroShadow&>(clone).CopyHero(heroData.get(), more);
}

Routine Hero::PlayAttack() {
  if (!target) co_await NextFrame();
  PlaySound(SoundFX::sfx_swing);
  // Held as long as the animation runs. Whoever stops this routine midway has to release it, as
  // InitBody and Cast do.
  isAttackLock = true;
  const auto* player = DataManager::Instance();
  const double speed = player ? player->GetHeroAtkSpeed(heroData->atkSpeedBuff, true) : 1;
  co_await animController->PlayAnim(GetAttackAnim(), float(speed));
  isAttackLock = false;
  // A blow during the animation may have cleared the target in AttackProgress; then 0 is noted.
  priorTargetSeq = target ? target->seq : 0;
}

void Hero::AttackProgress(bool isKick) {
  if (!target || !heroData || !InReach(GetTargetDistance())) return;
  auto* player = DataManager::Instance();
  auto* game = Battle::Now();
  if (player && normalUniqueRuneTime > 0) {
    const float share =
        NumberUtil::RoundFloat(player->GetRuneStatByID(RuneID::skill_normal_bloodsucking), 2);
    // SetHeal is given the new total, not the gain. With a maximum of 1000 and a share of 0.03
    // that is 30 more; a share below 0.005 was rounded to 0 and heals nothing.
    if (share != 0) SetHeal(heroData->curHp + NumberUtil::BigIntMultiply(heroData->maxHp, share));
  }
  if (const auto* tables = SpecDataManager::Instance();
      player && tables &&
      player->GetRuneStatByID(RuneID::skill_magic_spellsword) > Random::Value()) {
    // The spell is drawn from all magic rows of the table, whether or not the player has put them
    // in his list.
    std::vector<int> spells;
    for (auto& row : tables->Skills())
      if (row.type == SkillType::MAGIC) spells.push_back(row.id);
    if (!spells.empty()) ActionSkill(Quarnel::Utils::RandomPick(spells), true);
  }
  // The free spell may have felled the target or changed it, so it is looked at again before the
  // blow.
  if (!target) return;

  const auto hit = StatCalculator::GetNormalDamageData(this, *heroData, AttackType::NONE);
  // What was added and taken back leaves a trace in single precision.
  hit->damage =
      NumberUtil::BigIntMultiply(hit->damage, NumberUtil::RoundFloat(heroData->atkBuff, 2));
  // Only a kick pushes, along the way he faces, and a boss stands firm.
  const bool pushes = isKick && target->GetCharacterType() != CharacterType::BOSS;
  // Hero::Hit answers true only for a blow that kills. On false the target is kept for the next
  // blow and no mana is drawn.
  if (!target->Hit({hit, pushes ? Unit(Forward()) * 6.0f : glm::vec3(0)})) return;
  if (player && game && Random::Value() < player->GetRuneStatByID(RuneID::all_atkgetmana)) {
    GainMana(float(Random::Range(10, 31)));
    game->UpdateHeroData();
  }
  target = nullptr;
}

bool Hero::Hit(const Blow& blow) {
  auto* game = Battle::Now();
  if (isShowing || state == CharacterState::DEAD || !heroData || (game && game->noHit))
    return false;
  auto* player = DataManager::Instance();
  // A reference into the attacker's shared record: isHeroDamage and realDamage written below are
  // seen by all who hold it.
  DamageData& hit = *blow.damage;

  // The order matters: reflected, missed and blocked blows all return before ice, knockback, stun
  // and damage. A reflected one costs him nothing and goes back whole.
  if (hit.attacker && Random::Value() < StatCalculator::GetDamageReflectionRate()) {
    ShowSpecialDamage(DamageType::REFLECT);
    // A copy: a poison strikes with the same record again, and it isn't the hero's.
    const auto back = std::make_shared<DamageData>(hit);
    back->attacker = this;
    back->bossDamageRate = heroData->bossAtkRate;
    hit.attacker->Hit({back});
    return false;
  }
  if (Random::Value() < heroData->avoidHitRate) {
    ShowSpecialDamage(DamageType::MISS);
    return false;
  }
  const float block = player ? player->GetMasteryStatByID(MasteryID::mastery_knight_1_dmgCancel) +
                                   player->GetMasteryStatByID(MasteryID::mastery_knight_2_dmgCancel)
                             : 0;
  // The two masteries add up, so 0.05 and 0.1 block 15 blows in a hundred; invincibility blocks
  // them all.
  if (Random::Value() < block || invincibleTime > 0) {
    ShowSpecialDamage(DamageType::BLOCKED);
    return false;
  }

  if (blow.freezes)
    if (auto* pools = ObjectPoolManager::Instance())
      if (auto* ice = pools->GetObjectFromPool(PoolObjectType::game_attached_frozen, Position()))
        ice->Get<InGameAttachedFrozen>()->Init(true, this, 1.5f);
  if (hit.attackType == AttackType::KNOCKBACK && !heroData->immuneKnockback) {
    if (auto* cameras = CameraManager::Instance())
      cameras->Shake(blow.isThrow ? 0.5f : 0.25f, 0.25f);
    // A blow without a push still starts the knockback, with a zero vector.
    StartRoutine(Knockback(blow.push.value_or(glm::vec3(0)), 0, blow.isThrow));
    if (blow.isThrow) StartRoutine(PlayKnockback());
  }
  StunFor(blow.stun);

  hit.isHeroDamage = true;
  BigInteger damage = hit.damage;
  // Defence comes off first, then the reduction: 100 against a defence of 30 leaves 70, and a
  // reduction of 0.2 makes it 56. A curse skips the defence, a piercing blow both.
  if (!blow.isPiercing) {
    if (!isAttachedCurse) {
      BigInteger defence = heroData->def;
      if (const Hero* hero = Battle::PlayersHero(); hero && hero->heroData)
        defence += hero->heroData->additionalDefenseBuff;
      const float rune = player ? player->GetRuneStatByID(RuneID::skill_divine_defensePower) : 0;
      // Each divine skill in the list adds the rune once: 0.1 with three of them makes the defence
      // 1.3 times as strong. An id of 0 is passed over before its type is looked up.
      if (rune != 0) {
        int divine = 0;
        for (int id : player->GetCurrentSkillList())
          divine += id != 0 && DataManager::GetSkillTypeByID(id) == SkillType::DIVINE;
        defence = NumberUtil::BigIntMultiply(defence, rune * float(divine) + 1);
      }
      damage = std::max(BigInteger(1), BigInteger(damage - defence));
    }
    const double reduced = player ? player->GetHeroDamageReduce(true) : heroData->damageRed;
    damage = NumberUtil::BigIntMultiply(damage, Quarnel::Utils::RoundDouble(1 - reduced, 2));
  }
  // Needed again after the 1 above, since the reduction may bring the damage down to 0.
  hit.realDamage = std::max(BigInteger(1), damage);
  // More than a tenth of the maximum flashes: of 1000, 101 does and 100 doesn't. Multiplying
  // avoids a division of whole numbers.
  if (hit.realDamage * 10 > heroData->maxHp) FlashHit();  // a crowd's pinpricks would bleach him
  Battle::HeroHurt();
  ShowDamage(blow.damage);

  // In a duel the map adds the damage up and his hit points stay, so nobody dies here.
  if (auto* map = CurrentMap(); map && Battle::Mode().isDuel) {
    map->AddOtherDamage(hit.damage);
    return false;
  }
  heroData->curHp = std::max(BigInteger(0), BigInteger(heroData->curHp - hit.realDamage));
  if (heroData->curHp > 0) return false;
  // Damage without an attacker counts as done by a NORMAL one.
  whoKillMe = hit.attacker ? hit.attacker->GetCharacterType() : CharacterType::NORMAL;
  Die();
  return true;
}

void Hero::Die() {
  if (state == CharacterState::DEAD) return;
  // Comes before PlayDie is started, which it would otherwise stop, too.
  StopAllActions();  // a dash or a jump ends with its caster
  currentSkillData = nullptr;
  // A stopped PlayHolyArrow never reaches the lines that clear these flags.
  isForceMove = IsPlayingSkill = false;
  Character::Die();
  if (hpBar) hpBar->object->SetActive(false);
  StartRoutine(PlayDie());
  if (auto* game = Battle::Now()) game->OnPlayerDie(whoKillMe);
  if (auto* player = DataManager::Instance(); player && player->time) player->ResetCoinReward();
}

Routine Hero::PlayDie() {
  PlaySound(SoundFX::sfx_died);
  // Started and not awaited, so that the fall and the fade-out run side by side.
  StartRoutine(animController->PlayAnim(AnimState::DEAD, 1));
  if (auto* map = CurrentMap()) map->FinishGamePrograss(false);
  co_await FadeOut(0.5f, 0.5f);
  co_await WaitSeconds{0.2};
  const auto ready = [this] { return MapReady(); };
  // The map may be rebuilt by now; the move to another stage waits until it stands.
  co_await WaitUntil(ready);
  // Elsewhere the mode's map ends the run.
  if (Battle::Mode().isHome) Battle::Now()->MoveToLastStage();
}

Routine Hero::PlayShow(bool isInvincible) {
  co_await FadeIn(0.5f);
  if (Hero* hero = Battle::PlayersHero(); isInvincible && hero)
    hero->ActionSkill(ToInt(SkillID::DivineBuff), true);
  isShowing = false;
}

Routine Hero::Arrive(bool isInvincible) {
  state = CharacterState::IDLE;
  // PlayShow only lowers this flag, so it is raised here to keep him unhurt and still during the
  // fade-in.
  isShowing = true;
  if (hpBar) hpBar->object->SetActive(true);
  co_await PlayShow(isInvincible);
}

void Hero::SetReady() {
  if (animController) StartRoutine(animController->PlayAnim(AnimState::IDLE, 1));
}

void Hero::ForceDisable() {
  for (auto& companion : heroesList)
    if (companion) companion->object->SetActive(false);
  // He himself stays active and is merely put far out of sight; only the companions are switched
  // off.
  object->SetPosition({500, -500, 500});
}

void Hero::TakeOverSkinData(Hero* dest) {
  dest->object->SetPosition(Position());
  if (dest->body && body) dest->body->SetRotation(body->Rotation());
  dest->target = target;
  dest->state = state;
  // The effects change hands: dest needs its record by now, because they go on with it. Effects
  // already gone are skipped.
  for (auto& effect : skillFxList) {
    if (!effect) continue;
    effect->object->SetParent(dest->object);
    effect->SwitchOwner(dest, dest->heroData);
    dest->skillFxList.push_back(effect);
  }
  // Left in this list, they would be sent back by OnDestroy of the former hero while the new one
  // still uses them.
  skillFxList.clear();
  dest->heroesList.insert(dest->heroesList.end(), heroesList.begin(), heroesList.end());
}
