#include "battle/hero/DummyHero.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/CharacterPartsController.h"
#include "battle/SkillPlacement.h"
#include "battle/monsters/Monster.h"
#include "data/records/SkillData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/SoundManager.h"
#include "rules/store/DataManager.h"
#include "skills/InGameSkillEffect.h"

void DummyHero::InitHeroData() {
  constexpr int kPlenty = 99999999;
  auto record = std::make_shared<HeroData>();
  record->cType = CharacterType::DUMMY_HERO;
  // Hit points, healing and defence are all set so high that ordinary hits hardly count.
  record->maxHp = record->curHp = record->heal = record->def = kPlenty;
  record->damageRed = kPlenty;
  record->speed = 10;
  record->atkDelay = 0.1f;
  // Read before attackRange is set to 4 below; the other way round the range would be 11.
  record->range = attackRange + 7;
  record->atkSpeedBuff = 0.3f;
  SetHeroRecord(std::move(record));
  attackRange = 4;
  isShowing = false;
  isNonStateKnockbackLock = true;
}

void DummyHero::Wear(const std::vector<int>& equipment) {
  const auto* tables = SpecDataManager::Instance();
  // Looked up anew on each call, and null without a body, in which case nothing is worn.
  partsController = body ? body->Get<CharacterPartsController>() : nullptr;
  if (!partsController || !tables) return;
  for (int id : equipment)
    if (const auto* row = tables->GetEquipmentMetaData(id))
      partsController->SetPartWithColor(row->type, row, {});
  // Must follow the loop, so that the list takes in the parts just put on.
  CollectRenderers();
}

void DummyHero::Start() {
  InitHeroData();
  StartRoutine(StartDummyHero());
}

Routine DummyHero::StartDummyHero() {
  StartRoutine(PlayIdle());
  // Asks for all three in this order, as the hero and the map may not be there yet when the
  // routine starts.
  const auto bossIsThere = [] {
    return Battle::PlayersHero() && CurrentMap() && CurrentMap()->bossMonster;
  };
  co_await WaitUntil(bossIsThere);
  target = CurrentMap()->bossMonster.get();
  FaceAtOnce(target->Position());
  co_await WaitSeconds{0.4};
  // Refused like any other call if the skill isn't among the known ones; this routine doesn't try
  // again.
  ActionSkill(ToInt(SkillID::Stomp));
}

// Returns false when the skill is refused, and true once it has begun or is waiting for the run to
// end.
bool DummyHero::ActionSkill(int skillID) {
  const auto skill = static_cast<SkillID>(skillID);
  // One running skill at a time: while currentSkillData is set, any other is turned away. During a
  // show DivineBuff alone passes this first check.
  if ((isShowing && skill != SkillID::DivineBuff) || state == CharacterState::DEAD ||
      currentSkillData)
    return false;
  // A target that is dead or knocked back is swapped for another; if none is found, his routines
  // stop as well.
  if ((!target || target->state == CharacterState::DEAD ||
       target->state == CharacterState::KNOCKBACK) &&
      !FindTarget()) {
    StopAllRoutines();
    return false;
  }
  // A second whirl is refused while an effect of the first is still in the list.
  if (skill == SkillID::Wheelwind)
    for (auto& effect : skillFxList)
      if (effect && effect->skillData && effect->skillData->id == skillID) return false;
  const auto& known = DataManager::Instance()->skills;
  const auto found = std::find_if(known.begin(), known.end(),
                                  [skillID](auto& owned) { return owned->id == skillID; });
  if (found == known.end()) return false;
  const std::shared_ptr<SkillData> data = *found;
  LookAt();
  switch (skill) {
    case SkillID::Stomp:
    case SkillID::Lightening:
      // Only noted here; Tick hands it to DashStep frame by frame.
      currentSkillData = data;
      if (state != CharacterState::ATK) {
        StopAllActions();
        // Opened by hand, as PlayAttack opens it only at its own end.
        isAttackLock = false;
        StartRoutine(PlayRun());
      }
      break;
    case SkillID::HolyArrow:
      StartRoutine(PlayHolyArrow(data));
      break;
    case SkillID::Berserk:
    case SkillID::ChainLightening:
    case SkillID::DarkShadow:
      return false;  // not his
    default:
      // This one is joined by a swing; its effects are still placed below.
      if (skill == SkillID::FrontSpike) StartRoutine(PlayAttack());
      PlaceSkillEffects(skill,
                        {this, target.get(),
                         [](RuneID rune) { return DataManager::Instance()->GetRuneStatByID(rune); },
                         []() -> Character* { return Battle::Now()->FindRandomTarget(); },
                         [this, &data](auto& place, auto& rotation, bool isFollow, Character* at) {
                           return CreateSkillEffect(data, place, rotation, isFollow, at);
                         }});
      break;
  }
  return true;
}

void DummyHero::Tick() {
  if (!body || !MapReady() || isForceMove || isKnockbackLock || isShowing) return;
  Hero::Tick();
  // Checked after Hero::Tick, so a skill that was dropped or begun there is seen in the same
  // frame.
  if (currentSkillData) DashStep(currentSkillData, 3.5f);
}

Routine DummyHero::PlayAttack() {
  // Gives a missing target one frame to appear, then swings anyway.
  if (!target) co_await NextFrame();
  PlaySound(SoundFX::sfx_swing);
  // Held until the animation ends.
  isAttackLock = true;
  co_await animController->PlayAnim(GetAttackAnim(), Random::Range(1.5f, 2.0f));
  isAttackLock = false;
}
