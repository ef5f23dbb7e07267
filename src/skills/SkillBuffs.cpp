/*
 * Runs effects that last for a time: stat buffs, the show of a heal and the lifetime of a summoned
 * fighter. A buff's Init reads the duration, adds the bonus with Raise(1) and calls Begin; its
 * Tick counts down and then shrinks the object, and Finish takes the bonus back with Raise(-1).
 * The heal and the summon have no bonus to take back and end when runningTime runs out or the
 * caster is lost.
 */
#include "skills/SkillBuffs.h"

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/SkillData.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/StatCalculator.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffectHeal.h"

namespace {

void ShowVisual(const std::string& name, const glm::vec3& place) {
  auto* map = CurrentMap();
  CreateEffect("InGame/SkillEffect/" + name, map ? map->SpawnTransform() : nullptr, place);
}

}  // namespace

void InGameSkillEffectBuff::Init(bool follow, Character* caster, Character* at,
                                 std::shared_ptr<CharacterData> data,
                                 std::shared_ptr<SkillData> skill) {
  InGameSkillEffect::Init(follow, caster, at, std::move(data), std::move(skill));
  PlayStartSound();
  // Set before Begin, where the divine buff makes its caster invincible for this same time.
  runningTime = StatCalculator::GetBuffSkillDamageData(*chaData, *skillData, false);
  isRaised_ = true;
  Raise(1);
  Begin();
}

void InGameSkillEffectBuff::Finish() {
  InGameSkillEffect::Finish();
  // The flag is cleared in the same step, so a second Finish, or one without an Init, subtracts
  // nothing.
  if (!std::exchange(isRaised_, false)) return;
  Raise(-1);
  if (auto* sounds = SoundManager::Instance()) sounds->StopSFX(soundFx);
}

void InGameSkillEffectBuff::Tick() {
  InGameSkillEffect::Tick();
  if (!isFinish) {
    runningTime -= Clock::delta;
    isFinish = runningTime < 0 || !character;
  }
  if (isFinish && ShrinkOut(shrinkRate)) ForceReturnObject();
}

// Both calls read the amounts anew, so the skill's form and rate must stay the same between them:
// a collection rate of 0.5 adds 0.5 to atkBuff and later takes 0.5 away.
void InGameSkillEffectBerserk::Raise(int sign) {
  const float way = float(sign);
  chaData->atkSpeedBuff += 2 * way;
  chaData->speedBuff += 2 * way;
  if (!skillData->isCollectionSkill) {
    chaData->criRateBuff += way;
    return;
  }
  chaData->atkBuff += skillData->ColDamageRate() * way;
  chaData->additionalHyperCritBuff += way;
  if (Hero* hero = Battle::PlayersHero()) hero->RefreshHeroesStat();
}

void InGameSkillEffectBerserk::Begin() {
  const auto& row = *skillData->metaData;
  // The runes multiply instead of adding up: a base of 10 with runes of 0.2 and 0.5 costs 10 * 0.8
  // * 0.5 = 4.
  ChargeHp(NumberUtil::RoundFloat((skillData->isCollectionSkill ? row.col_ex_val1 : row.ex_val1) *
                                      (1 - Rune(RuneID::skill_normal_decreasehp)) *
                                      (1 - Rune(RuneID::skill_normal_skillberserk)),
                                  2));
  if (auto* camera = CameraManager::Instance()) camera->Shake(0.1f, 0.25f);
}

void InGameSkillEffectDivineBuff::Raise(int sign) {
  ShowVisual("Skill_Teleport", object->Position());
  if (sign > 0 && skillData->isCollectionSkill && target && target->Data()) {
    // Record and amount are kept for the take-back, which must change the same record by the same
    // number even if the target is gone or its atk has changed.
    raised_ = target->GetCharacterData();
    additionalAtk = NumberUtil::BigIntMultiply(raised_->atk, skillData->ColDamageRate());
  }
  if (!raised_) return;
  raised_->additionalAtkBuff += additionalAtk * sign;
  StatCalculator::Changed();
}

void InGameSkillEffectDivineBuff::Begin() {
  shrinkRate = 5;
  if (character) character->SetInvincible(runningTime);
}

// The end isn't latched as in the buffs: raising runningTime during the shrink brings the effect
// back.
void InGameSkillEffectHeal::Tick() {
  InGameSkillEffect::Tick();
  runningTime -= Clock::delta;
  if (runningTime >= 0 && character)
    object->SetLocalScale(glm::vec3(1));  // healed again while it went
  else if (ShrinkOut(4))
    ForceReturnObject();
}

void InGameSkillEffectSummon::Init(bool follow, Character* caster, Character* at,
                                   std::shared_ptr<CharacterData> data,
                                   std::shared_ptr<SkillData> skill) {
  skillData = nullptr;
  InGameSkillEffect::Init(follow, caster, at, std::move(data), std::move(skill));
  if (isClone) {
    PlayStartSound();
    RollSkull();
  }
  ShowAppear();
  runningTime = totalTime =
      skillData ? StatCalculator::GetBuffSkillDamageData(*chaData, *skillData, !isClone) : 5;
  if (auto* fighter = Get<Character>()) spawnBar = InGameHpBar::AttachTime(fighter);
}

void InGameSkillEffectSummon::ShowAppear() {
  ShowVisual(isClone && skillData && skillData->isCollectionSkill ? "Skill_Shadow_Appear_c"
                                                                  : "Skill_Shadow_Appear",
             object->Position());
}

void InGameSkillEffectSummon::Tick() {
  InGameSkillEffect::Tick();
  runningTime -= Clock::delta;
  // totalTime stays fixed as the divisor: 2 of 8 seconds left show as 0.25.
  if (spawnBar && totalTime > 0) spawnBar->ChangeHpBar(runningTime / totalTime);
  if (runningTime >= 0 && character) return;
  ShowAppear();
  // A lost caster makes both casts null, and then just the object is destroyed.
  if (auto* hero = dynamic_cast<Hero*>(character.get()); hero && isClone)
    hero->CleanHeroShadow();
  else if (auto* rival = dynamic_cast<MonsterHero*>(character.get()); rival && isClone)
    rival->CleanHeroShadow();
  Destroy(object);
}
