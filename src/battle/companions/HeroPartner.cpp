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
  auto data = std::make_shared<HeroData>();
  if (source) {
    data->atk = source->atk;
    data->maxHp = source->curHp;
    data->heal = source->heal;
    data->criPower = source->criPower;
    data->criRate = source->criRate;
    data->superCriRate = source->superCriRate;
    data->ultraCriRate = source->ultraCriRate;
    data->def = source->def;
    data->damageRed = source->damageRed;
    data->maxMana = source->maxMana;
    data->curMana = source->curMana;
    data->manaHeal = source->manaHeal;
  } else {
    FillRecord(*data);
    data->curMana = data->maxMana;
    data->bossAtkRate = 1;
    data->avoidHitRate = 0;
  }
  if (collectionSkillRate != 0)
    data->atk = NumberUtil::BigIntMultiply(data->atk, 1 + collectionSkillRate);
  data->curHp = data->maxHp;
  data->speed = NumberConst::DEFAULT_MOVE_SPEED * 0.8f;
  data->atkDelay = 0.5f;
  data->range = attackRange + 2;
  SetHeroRecord(std::move(data));
}

void HeroShadow::LateTick() { LateTickUnhurt(); }
