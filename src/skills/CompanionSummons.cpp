#include "skills/CompanionSummons.h"

#include <algorithm>

#include "battle/Heroes.h"
#include "data/records/HeroesData.h"
#include "data/spec/SpecDataManager.h"
#include "ingame/InGameManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "server/CameraManager.h"

int InGameSkillEffectHeroesSummon::CalledBy(int heroesID) {
  return heroesID == 20010 ? 10005 : heroesID == 30004 ? 20010 : 0;
}

void InGameSkillEffectHeroesSummon::Init(int summonerID, bool follow, Character* caster,
                                         Character* at, std::shared_ptr<CharacterData> data,
                                         std::shared_ptr<HeroesData> companion, Character* side,
                                         std::shared_ptr<const HeroesMasteryStatus> masteries) {
  PlayStartSound();
  InGameSkillEffectHeroes::Init(follow, caster, at, std::move(data), std::move(companion), side,
                                masteries);
  runningTime = heroesData->leaderSkillRate();
  heroes = Get<Heroes>();
  const auto* row =
      SpecDataManager::Instance()->GetHeroesMetaData(CalledBy(heroesData->metaData->id));
  auto* hero = dynamic_cast<Hero*>(side);
  if (!heroes || !row || !hero) return;
  auto record = std::make_shared<HeroesData>(row);
  record->enhance = heroesData->enhance;
  record->leaderLevel = heroesData->leaderLevel;
  record->id = caster->id != 0 ? caster->id : row->id;
  heroes->InitHeroData(hero, record, masteries, summonerID);
  hero->summonHeroesList.push_back(heroes);
}

void InGameSkillEffectHeroesSummon::Finish() {
  InGameSkillEffectHeroes::Finish();
  if (auto* hero = dynamic_cast<Hero*>(owner.get()))
    std::erase_if(hero->summonHeroesList,
                  [this](const Ref<Heroes>& one) { return !one || one.get() == heroes.get(); });
}

void InGameSkillEffectHeroesSummon::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  if (runningTime >= 0) return;
  CheckResetCoolTime();
  ForceReturnObject();
}

void InGameSkillEffectHeroesBeam::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  auto* game = InGameManager::Instance();
  if (runningTime <= 0 || !horoes || !game || !game->hero ||
      game->hero->GetState() == CharacterState::DEAD) {
    CheckResetCoolTime();
    return ForceReturnObject();
  }
  Character* victim = horoes->Target();
  if (!victim || horoes->GetTargetDistance() > horoes->attackRange + victim->characterRange + 5)
    return;
  object->SetPosition(victim->Position());
  if (victim != beamTarget.get()) {
    beamTarget = victim;
    accCount = 0;
    elapsedTime = 0.5f;
    return;
  }
  elapsedTime -= Clock::delta;
  if (elapsedTime >= 0) return;
  elapsedTime = 1;
  accCount = std::min(accCount + 1, 10);
  if (auto* camera = CameraManager::Instance()) camera->Shake(0.15f, 0.25f);
  damageData = StatCalculator::GetHeroesSkillDamageData(
      character, *chaData, *heroesData, masteryStatus.get(),
      heroesData->leaderSkillRate2() * float(accCount));
  if (victim->Hit(damageData))
    QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
}
