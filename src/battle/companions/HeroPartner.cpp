/*
 * Sets up two fighters modelled on the hero. One ignores the record it is handed, fills its own at
 * half attack and appears with an effect; the other clones a given record with a rate added. Their
 * late ticks both go through LateTickUnhurt.
 */
#include "battle/companions/HeroPartner.h"

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "data/spec/NumberConst.h"
#include "foundation/text/NumberUtil.h"
#include "skills/EffectTemplates.h"

void HeroPartner::InitHeroData(std::shared_ptr<HeroData>, bool isSwitched) {
  auto data = std::make_shared<HeroData>();
  FillRecord(*data);
  data->atk /= 2;
  // The current values are set after FillRecord, since they start from the maxima it has filled
  // in.
  data->curHp = data->maxHp;
  data->curMana = data->maxMana;
  data->speed = NumberConst::DEFAULT_MOVE_SPEED * 1.3f;
  data->range = 2;
  data->bossAtkRate = 1;
  data->avoidHitRate = 0;
  SetHeroRecord(std::move(data));
  isSwitchedSkin = isSwitched;
}

void HeroPartner::StartProgress() {
  InitBody();
  SetBodyColor({1, 1, 1, 0});
  isShowing = true;
  StartRoutine(PlayShow(false));
  auto* map = CurrentMap();
  CreateEffect("InGame/SkillEffect/Skill_Shadow_Appear", map ? map->SpawnTransform() : nullptr,
               Position());
}

bool HeroPartner::FindTarget() {
  auto* game = Battle::Now();
  target = game ? game->FindRandomTarget() : nullptr;
  return bool(target);
}

void HeroPartner::LateTick() { LateTickUnhurt(); }

void HeroShadow::CopyHero(const HeroData* source, float collectionSkillRate) {
  isShadow = true;
  HeroData own;
  // `own` is declared outside this branch so that `source` still points at a living record when it
  // is cloned below.
  if (!source) {
    FillRecord(own);
    own.curHp = own.maxHp;
    own.curMana = own.maxMana;
    source = &own;
  }
  SetHeroRecord(CloneRecord(*source, collectionSkillRate));
}

void HeroShadow::LateTick() { LateTickUnhurt(); }
