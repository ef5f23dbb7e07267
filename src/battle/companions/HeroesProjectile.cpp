/*
 * Carries a companion's blow to its target. Init has to come first, since Tick does nothing until
 * isLive is set; Tick then flies the shot and strikes once on arrival.
 */
#include "battle/companions/HeroesProjectile.h"

#include "battle/Character.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"

void HeroesProjectile::Init(Character* shooter, std::shared_ptr<HeroData> data, Character* at,
                            float boss) {
  attacker = shooter;
  // Shared with the shooter, so a RefreshStat during the flight changes the damage.
  heroesData = std::move(data);
  target = at;
  bossAtk = boss;
  isLive = true;
}

void HeroesProjectile::Tick() {
  if (!isLive || !FlyToTarget(40)) return;
  const float multiple = target->GetCharacterType() == CharacterType::BOSS ? 1 + bossAtk : 1;
  if (target->Hit(
          {StatCalculator::GetNormalDamageData(attacker, *heroesData, multiple, AttackType::NONE)}))
    QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
  Destroy(object);
  isLive = false;
}
