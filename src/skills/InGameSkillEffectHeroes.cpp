/*
 * Adds the companion to the common effect: Init keeps its data, owner and masteries, and Tick ends
 * the effect once the companion is frozen.
 */
#include "skills/InGameSkillEffectHeroes.h"

#include "battle/companions/Heroes.h"
#include "data/records/HeroesData.h"

// Does not call the base Init, so skillData and needDelete keep the values they had.
void InGameSkillEffectHeroes::Init(bool follow, Character* caster, Character* at,
                                   std::shared_ptr<CharacterData> data,
                                   std::shared_ptr<HeroesData> companion, Character* side,
                                   std::shared_ptr<const HeroesMasteryStatus> masteries) {
  character = caster;
  isFollow = follow;
  horoes = dynamic_cast<Heroes*>(caster);
  target = at;
  chaData = std::move(data);
  heroesData = std::move(companion);
  owner = side;
  masteryStatus = std::move(masteries);
  UpdateFxObjs();
}

// Does nothing unless a derived skill overrides it.
void InGameSkillEffectHeroes::Init(int, bool, Character*, Character*,
                                   std::shared_ptr<CharacterData>, std::shared_ptr<HeroesData>,
                                   Character*, std::shared_ptr<const HeroesMasteryStatus>) {}

// With rdcCT at 0.2, about one call in five cuts the cooldown to 0.01.
void InGameSkillEffectHeroes::CheckResetCoolTime() {
  if (heroesData && masteryStatus && Random::Value() <= masteryStatus->rdcCT)
    heroesData->Cool = 0.01f;
}

bool InGameSkillEffectHeroes::IsPlayers() const {
  // Some skills are cast without telling the owner.
  const Character* side = owner ? owner.get() : horoes ? horoes->owner.get() : nullptr;
  // With no owner known from either source, the effect counts as the player's.
  return !side || side->GetCharacterType() == CharacterType::HERO;
}

void InGameSkillEffectHeroes::Tick() {
  InGameSkillEffect::Tick();
  if (horoes && horoes->isFrozen) ForceReturnObject();
}
