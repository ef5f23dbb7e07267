/*
 * Runs three companion skills that last for a time: a called companion, a burning beam and a giant
 * that takes its caster's place. Each Tick lets the base go first, stops if that has ended the
 * effect, and counts runningTime down before it rolls the cooldown and gives the object back. The
 * called companion and the giant sit on the effect's own object as fighters, and Init must enrol
 * them on the right side, through the player's hero or through JoinEnemy.
 */
#include "skills/CompanionSummons.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/companions/HeroesVariants.h"
#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/HeroesData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rotation.h"
#include "engine/render/LightBeam.h"
#include "foundation/core/SoundManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "skills/EffectTemplates.h"
#include "skills/SkillStrike.h"

namespace {

// On the side of a rival or a monster; nobody's without either.
void JoinEnemy(Heroes& fighter, Character* side, std::shared_ptr<HeroesData> record,
               std::shared_ptr<const HeroesMasteryStatus> masteries) {
  // Only a rival's fighter receives the masteries; the call for a monster does not take them.
  if (auto* rival = dynamic_cast<MonsterHero*>(side))
    fighter.InitHeroData(rival, std::move(record), std::move(masteries));
  else if (auto* monster = dynamic_cast<Monster*>(side))
    fighter.InitHeroData(monster, std::move(record));
}

}  // namespace

int InGameSkillEffectHeroesSummon::CalledBy(int heroesID) {
  return heroesID == 20010 ? 10005 : heroesID == 30004 ? 20010 : 0;
}

void InGameSkillEffectHeroesSummon::Init(int summonerID, bool follow, Character* caster,
                                         Character* at, std::shared_ptr<CharacterData> data,
                                         std::shared_ptr<HeroesData> companion, Character* side,
                                         std::shared_ptr<const HeroesMasteryStatus> masteries) {
  PlayStartSound();
  // The masteries are copied here and not moved, because the new fighter needs them further down.
  InGameSkillEffectHeroes::Init(follow, caster, at, std::move(data), std::move(companion), side,
                                masteries);
  runningTime = totalTime = heroesData->leaderSkillRate();
  heroes = Get<Heroes>();
  if (heroes) spawnBar = InGameHpBar::AttachTime(heroes.get());
  const auto* row =
      SpecDataManager::Instance()->GetHeroesMetaData(CalledBy(heroesData->metaData->id));
  // Without a fighter or a row nobody joins the battle, but the time set above still runs and Tick
  // ends the effect as usual.
  if (!heroes || !row) return;
  // The called companion gets a record of its own, with the enhancement and leader level of the
  // one that called it. Its id is the caster's, or the row's when the caster has 0.
  auto record = std::make_shared<HeroesData>(row);
  record->enhance = heroesData->enhance;
  record->leaderLevel = heroesData->leaderLevel;
  record->id = caster->id != 0 ? caster->id : row->id;
  auto* hero = dynamic_cast<Hero*>(side);
  if (!hero) return JoinEnemy(*heroes, side, record, masteries);
  heroes->InitHeroData(hero, record, masteries, summonerID);
  hero->summonHeroesList.push_back(heroes);
}

void InGameSkillEffectHeroesSummon::Finish() {
  InGameSkillEffectHeroes::Finish();
  // Undoes the entry Init made in the hero's list, and clears out refs that have become empty
  // along the way.
  if (auto* hero = dynamic_cast<Hero*>(owner.get()))
    std::erase_if(hero->summonHeroesList,
                  [this](const Ref<Heroes>& one) { return !one || one.get() == heroes.get(); });
}

void InGameSkillEffectHeroesSummon::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  // With 6 of 10 seconds left the bar gets 0.6; the test on totalTime prevents a division by zero.
  if (spawnBar && totalTime > 0) spawnBar->ChangeHpBar(runningTime / totalTime);
  if (runningTime >= 0) return;
  CheckResetCoolTime();
  ForceReturnObject();
}

void InGameSkillEffectHeroesBeam::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  runningTime -= Clock::delta;
  const Hero* hero = Battle::PlayersHero();
  // The beam also ends early when its companion is gone or the player's hero is missing or dead.
  if (runningTime <= 0 || !horoes || !hero || hero->GetState() == CharacterState::DEAD) {
    CheckResetCoolTime();
    return ForceReturnObject();
  }
  Character* victim = horoes->Target();
  // The beam reaches 5 beyond the normal attack: an attackRange of 10 and a characterRange of 1
  // allow a distance of 16.
  const bool isBurning =
      victim && horoes->GetTargetDistance() <= horoes->attackRange + victim->characterRange + 5;
  auto* beam = Get<LightBeam>();
  if (beam) beam->isOn = isBurning;
  // Out of reach, the hit timer and the count stand still while runningTime goes on. If the same
  // victim comes back within reach, the burning resumes where it stopped.
  if (!isBurning) return;
  object->SetPosition(victim->Position());
  if (beam) {
    beam->from = horoes->projectileTrans ? horoes->projectileTrans->Position()
                                         : horoes->Position() + glm::vec3(0, 2, 0);
    beam->to = victim->Position() + glm::vec3(0, 1.5f, 0);
  }
  // A new victim starts from a count of 0, and its first hit comes after half a second.
  if (victim != beamTarget.get()) {
    beamTarget = victim;
    accCount = 0;
    elapsedTime = 0.5f;
    return;
  }
  elapsedTime -= Clock::delta;
  if (elapsedTime >= 0) return;
  elapsedTime = 1;
  // Each hit on the same victim raises the rate, up to the tenth. With a leaderSkillRate2 of 0.2
  // the hits pass 0.2, 0.4, 0.6 and so on, and stay at 2 from the tenth onwards.
  accCount = std::min(accCount + 1, 10);
  if (auto* camera = CameraManager::Instance()) camera->Shake(0.15f, 0.25f);
  damageData = StatCalculator::GetHeroesSkillDamageData(
      character, *chaData, *heroesData, masteryStatus.get(),
      heroesData->leaderSkillRate2() * float(accCount));
  if (victim->Hit({damageData}))
    QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
}

// Runs again from Tick when the cooldown is refilled, so it has to cope with a giant that is
// already there. An empty heroes marks the first time, and only then are the shake and the time
// bar made.
void InGameSkillEffectHeroesTransform::Init(bool follow, Character* caster, Character* at,
                                            std::shared_ptr<CharacterData> data,
                                            std::shared_ptr<HeroesData> companion, Character* side,
                                            std::shared_ptr<const HeroesMasteryStatus> masteries) {
  InGameSkillEffectHeroes::Init(follow, caster, at, std::move(data), companion, side, masteries);
  const bool isFirst = !heroes;
  heroes = Get<HeroesMonkeyKing>();
  if (!heroes) return;
  if (auto* hero = dynamic_cast<Hero*>(side))
    heroes->InitHeroData(hero, companion, masteries);
  else
    JoinEnemy(*heroes, side, companion, masteries);
  heroes->ForceActionSkill();
  runningTime = heroesData->leaderSkillRate();
  if (isFirst) {
    CameraShake{0.2f, 0.25f}.Play();
    spawnBar = InGameHpBar::AttachTime(heroes.get());
  }
  // A renewal can interrupt a leap halfway. The old routine is stopped and both flags are cleared
  // first, or the giant would keep moving with two leaps at odds.
  StopAllRoutines();
  heroes->forceMove = isLeaping = false;
  StartRoutine(HitMonkeyKing());
}

Routine InGameSkillEffectHeroesTransform::HitMonkeyKing() {
  // Also true when the giant is gone, so that the wait cannot last forever.
  const auto hasBegun = [this] {
    return !heroes ||
           (heroes->animController && heroes->animController->State() == AnimState::SKILL);
  };
  co_await WaitUntil(hasBegun);
  if (!heroes) co_return;
  auto* map = CurrentMap();
  // On the player's side a boss on the map takes precedence over the target. With no foe at all
  // the way is zero, so the giant strikes where it stands.
  Character* foe = IsPlayers() && map && map->bossMonster
                       ? static_cast<Character*>(map->bossMonster.get())
                       : target.get();
  heroes->forceMove = true;
  const glm::vec3 here = heroes->Position();
  const glm::vec3 way = foe ? Unit(foe->Position() - here) : glm::vec3(0);
  if (foe && heroes->body) heroes->body->SetRotation(LookRotation(way));
  co_await WaitSeconds{0.15};
  // The goal lies 7 ahead, and Tick moves towards it at 9 a second. In the 0.65 seconds of the
  // leap that makes about 5.85, so the blow lands a little before the goal.
  targetMovePos = here + way * 7.0f;
  isLeaping = true;
  co_await WaitSeconds{0.65};
  isLeaping = false;
  if (!heroes) co_return;
  heroes->forceMove = false;
  Smash();
}

void InGameSkillEffectHeroesTransform::Smash() {
  Hero* hero = Battle::PlayersHero();
  if (!hero || hero->GetState() == CharacterState::DEAD) return;
  if (auto* sounds = SoundManager::Instance())
    sounds->PlaySFX(SoundFX::sfx_hero_skill_wukong_skill);
  if (auto* camera = CameraManager::Instance()) camera->Shake(0.5f, 0.25f);
  const glm::vec3 here = heroes->Position();
  CreateEffect("Heroes/HERO_SkillEffects/Skill_HERO_Monkey_Smash", object->Parent(), here);
  constexpr float kReach = 12, kRateInDuel = 20;
  // Against the player's side only the hero can be hit, with a fixed rate in place of
  // leaderSkillRate2.
  if (!IsPlayers()) {
    if (glm::distance(hero->Position(), here) <= kReach)
      hero->Hit({StatCalculator::GetHeroesSkillDamageData(character, *chaData, *heroesData,
                                                          masteryStatus.get(), kRateInDuel)});
    return;
  }
  const auto found = Battle::Now()->FindTargetsByPosition(here, kReach);
  // Refs are kept because a hit may remove other enemies before their turn comes. Each one is
  // pushed away from the point of impact, not along the leap.
  const std::vector<Ref<Character>> enemies(found.begin(), found.end());
  for (auto& enemy : enemies) {
    if (!enemy) continue;
    damageData = StatCalculator::GetHeroesSkillDamageData(
        character, *chaData, *heroesData, masteryStatus.get(), heroesData->leaderSkillRate2());
    if (enemy->Hit({damageData, Unit(enemy->Position() - here) * 12.0f}))
      QuestManager::ReportQuest(QuestID::HEROES_KILL_MINIONS, 1, false, true);
  }
}

void InGameSkillEffectHeroesTransform::Finish() {
  // Read before the base Finish runs, so that a repeated call does not place and show the caster
  // again.
  const bool isFirst = !needDelete;
  InGameSkillEffectHeroes::Finish();
  if (!isFirst || !character) return;
  CreateEffect("Heroes/HERO_SkillEffects/Skill_HERO_Monkey_Appear", object->Parent(),
               object->Position());
  character->object->SetPosition(object->Position());
  character->object->SetActive(true);
}

// Moves the object during a leap, and the giant with it. A renewal needs a skill_cd above 0, since
// a skill without a cooldown could otherwise begin anew every frame.
void InGameSkillEffectHeroesTransform::Tick() {
  InGameSkillEffectHeroes::Tick();
  if (needDelete) return;
  if (isLeaping && heroes)
    object->SetPosition(MoveTowards(object->Position(), targetMovePos, 9 * Clock::delta));
  // A refilled cooldown begins it anew.
  if (character && heroesData->metaData->skill_cd > 0 && heroesData->Cool == 0)
    return Init(isFollow, character.get(), target.get(), chaData, heroesData, owner.get(),
                masteryStatus);
  runningTime -= Clock::delta;
  if (spawnBar) spawnBar->ChangeHpBar(runningTime / heroesData->leaderSkillRate());
  if (runningTime >= 0 && character) return;
  CheckResetCoolTime();
  ForceReturnObject();
}
