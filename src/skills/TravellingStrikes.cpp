/*
 * Moves two strikes through the battle that hit by touch instead of in timed pulses. Neither
 * starts the pulse coroutine: their Init calls the common InGameSkillEffect one, and their own
 * Tick moves the object, finds who is reached and calls the inherited Strike. The arrow keeps a
 * straight line until its time is up; the lightning heads for one target after another until none
 * is left. Both remember the seq of those they struck, so as not to strike them twice.
 */
#include "skills/TravellingStrikes.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/hero/Hero.h"
#include "battle/hero/HeroFollower.h"
#include "data/records/SkillData.h"
#include "engine/math/Rotation.h"
#include "foundation/text/NumberUtil.h"
#include "skills/EffectTemplates.h"

namespace {

void SetCameraSpeed(float speed) {
  for (auto* follower : HeroFollower::followers) follower->maxSmoothSpeed = speed;
}

bool Contains(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace

void InGameSkillEffectHolyArrow::Init(bool follow, Character* caster, Character* at,
                                      std::shared_ptr<CharacterData> data,
                                      std::shared_ptr<SkillData> skill) {
  // Copied and not moved, since skill is read below and both go on to the side arrows.
  InGameSkillEffect::Init(follow, caster, at, data, skill);
  if (!at) return ForceReturnObject();
  SetCameraSpeed(30);
  PlayStartSound();
  kind.opening.Play();
  const glm::vec3 direction = Unit(at->Position() - object->Position());
  // Called before the side arrows are made, so they start 5 units ahead as well.
  Fly(direction);
  if (!skill->isCollectionSkill) return;
  const glm::vec3 right = LookRotation(direction) * glm::vec3(1, 0, 0);
  auto* map = CurrentMap();
  // Direction and right are equally long and at right angles, so the side arrows leave at 45
  // degrees to either side. They use the Init that takes a direction, which makes no more arrows
  // and plays no sound.
  for (const float side : {1.0f, -1.0f})
    if (auto* more = CreateEffect<InGameSkillEffectHolyArrow>(
            "InGame/SkillEffect/Skill_" + skill->GetObjectID(),
            map ? map->SpawnTransform() : nullptr, object->Position()))
      more->Init(false, caster, Unit(direction + side * right), data, skill);
}

void InGameSkillEffectHolyArrow::Init(bool follow, Character* caster, const glm::vec3& targetDir,
                                      std::shared_ptr<CharacterData> data,
                                      std::shared_ptr<SkillData> skill) {
  InGameSkillEffect::Init(follow, caster, nullptr, std::move(data), std::move(skill));
  Fly(targetDir);
}

void InGameSkillEffectHolyArrow::Fly(const glm::vec3& direction) {
  // Measured before the step of 5 below, so 55 units are left to fly, about 0.85 seconds at 65 a
  // second. If lasts is longer, the arrow waits at the end and still strikes there.
  targetPosition = object->Position() + 60.0f * direction;
  object->SetRotation(LookRotation(direction));
  object->SetPosition(object->Position() + 5.0f * direction);
  hitMonsterSeqList.clear();
  runeStat = Rune(RuneID::skill_holy_arrow);
  runningTime = kind.lasts;
  isFindEnemy = true;
}

void InGameSkillEffectHolyArrow::Finish() {
  // isFindEnemy also tells that the arrow has flown: a second Finish leaves the camera alone.
  if (isFindEnemy) SetCameraSpeed(90);
  isFindEnemy = false;
  InGameSkillEffectStrike::Finish();
}

void InGameSkillEffectHolyArrow::Tick() {
  if (!isFindEnemy) return;
  FindEnemy();
  object->SetPosition(MoveTowards(object->Position(), targetPosition, 65 * Clock::delta));
  runningTime -= Clock::delta;
  if (runningTime < 0) ForceReturnObject();
}

void InGameSkillEffectHolyArrow::FindEnemy() {
  auto* game = Battle::Now();
  if (!game) return;
  Hero* hero = Battle::PlayersHero();
  std::vector<Character*> inReach;
  if (chaData->cType == CharacterType::HERO)
    inReach = game->FindTargetsByPosition(object->Position(), kind.range);
  else if (chaData->cType == CharacterType::HERO_PVP && hero &&
           glm::distance(hero->Position(), object->Position()) <= kind.range)
    inReach = {hero};
  // A share of maxHp for every enemy newly struck: 0.05 from the collection form and 0.03 from the
  // rune heal 80 of 1000.
  const float heal = (skillData->isCollectionSkill ? skillData->ColDamageRate() : 0) + runeStat;
  for (Character* enemy : inReach) {
    if (Contains(hitMonsterSeqList, enemy->seq)) continue;
    auto* caster = dynamic_cast<Hero*>(character.get());
    if (heal > 0 && caster)
      caster->SetHeal(chaData->curHp +
                      NumberUtil::BigIntMultiply(chaData->maxHp, NumberUtil::RoundFloat(heal, 2)));
    // Noted at the first touch, because an enemy stays in reach for several ticks.
    hitMonsterSeqList.push_back(enemy->seq);
    Strike(enemy);
  }
}

void InGameSkillEffectChainLightening::Init(bool follow, Character* caster, Character* at,
                                            std::shared_ptr<CharacterData> data,
                                            std::shared_ptr<SkillData> skill) {
  InGameSkillEffect::Init(follow, caster, at, std::move(data), std::move(skill));
  // In a duel the given target is replaced by the player's hero.
  if (IsDuel()) target = Battle::PlayersHero();
  PlayStartSound();
}

void InGameSkillEffectChainLightening::Tick() {
  if (isFinish) return;
  // A target that dies or is knocked back on the way is given up without a strike and isn't noted
  // in targetList, so it may be chosen again later.
  if (!target || !target->body || target->GetState() == CharacterState::DEAD ||
      target->GetState() == CharacterState::KNOCKBACK) {
    ChangeTarget();
    return;
  }
  const glm::vec3 goal = target->body->Position();
  object->SetPosition(MoveTowards(object->Position(), goal, 42 * Clock::delta));
  const glm::vec3 left = goal - object->Position();
  if (glm::dot(left, left) >= 1e-10f) return;
  kind.each.Play();
  // Noted before ChangeTarget, whose search leaves out those in the list; Strike too must come
  // first, while target is still this one.
  targetList.push_back(target->seq);
  Strike(target.get());
  ChangeTarget();
}

Character* InGameSkillEffectChainLightening::ChangeTarget() {
  auto* game = Battle::Now();
  // In a duel there is no next one, so the lightning ends after a single strike.
  Character* next = game && !IsDuel() ? game->FindTargetExcept(object, targetList) : nullptr;
  target = next;
  if (next) {
    object->SetRotation(LookRotation(next->Position() - object->Position()));
  } else {
    // Set before the object is given back, so that a later Tick does nothing.
    isFinish = true;
    ForceReturnObject();
  }
  return next;
}
