/*
 * Gives three companions their own attacks and cooldowns on top of the shared behaviour. The giant
 * hits an area and leaves its skill and movement to the transformation, the second fires volleys
 * while its skill effect lives, and the third holds its cooldown back for as long as its effect
 * exists.
 */
#include "battle/companions/HeroesVariants.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "data/records/HeroesData.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "skills/InGameSkillEffectHeroes.h"

void HeroesMonkeyKing::OnAttackHit() {
  auto* game = Battle::Now();
  if (!target || !game) return;
  // Called once per enemy, so each blow is rolled separately.
  const auto roll = [this] {
    return StatCalculator::GetHeroesSkillDamageData(this, *heroData, *heroesData,
                                                    masteryStatus.get(), 4);
  };
  // Without a hero as owner the giant fights the player's side, and strikes the hero within 4
  // units of itself.
  if (!owner || owner->GetCharacterType() != CharacterType::HERO) {
    Hero* hero = Battle::PlayersHero();
    if (hero && glm::distance(hero->Position(), Position()) <= 4) hero->Hit({roll()});
    return;
  }
  std::vector<Ref<Character>> struck;  // a kill may clear the map
  for (auto* enemy : game->FindTargetsByPosition(target->Position(), 5)) struck.push_back(enemy);
  for (auto& enemy : struck) {
    if (!enemy || !enemy->Hit({roll(), Unit(enemy->Position() - Position()) * 6.0f})) continue;
    target = nullptr;
    QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
  }
}

void HeroesMonkeyKing::HandleAutoSKill() {
  // Only counts down; a cast from here would compete with the transformation.
  heroesData->Cool = std::max(0.0f, heroesData->Cool - Clock::smoothDelta);
}

float HeroesMonkeyKing::StepLength() const {
  return forceMove ? 0
                   : 2 * AdditionalForestSpeedMulti * Clock::delta * heroData->speed *
                         (1 + heroData->speedBuff);
}

void HeroesMonkeyKing::LookAt() {
  if (!forceMove) Heroes::LookAt();
}

void HeroesUniqueElf::OnAttackHit() {
  if (!target) return;
  if (skillFxHeroes)
    StartRoutine(ContinueAtk());
  else
    Shoot(Muzzle(), 1);
}

Routine HeroesUniqueElf::ContinueAtk() {
  // The target is tested before each shot, as it can fall during the volley.
  for (int i = 0; i < 3 && target; ++i) {
    Shoot(Muzzle() + glm::vec3(Random::Range(-1.3f, 1.3f), Random::Range(-1.3f, 1.3f), 0), 1);
    co_await WaitSeconds{0.03};
  }
}

void HeroesUniqueNinja::OnAttackHit() {
  if (target) Strike();
}

void HeroesUniqueNinja::HandleAutoSKill() {
  // Topped up to 0.2 each frame, so the base countdown doesn't run out while the effect is there.
  if (heroesData->metaData->skill_cd != 0 && skillFxHeroes)
    heroesData->Cool = std::max(heroesData->Cool, 0.2f);
  Heroes::HandleAutoSKill();
}
