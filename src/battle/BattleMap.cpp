/*
 * Searches the map's monsters for targets. Most of the searches pass over entries whose monster is
 * gone and those that can't be attacked now, and the single ones are loops that keep the best so
 * far. The list stays in spawn order, which decides ties. FindSceneCharactersAll goes another way:
 * it gathers the fighters below the map's object and adds the hero.
 */
#include "battle/BattleMap.h"

#include <algorithm>

#include "battle/Battle.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/Monster.h"
#include "foundation/core/Utils.h"

namespace {

// A spring can be hit though it has no target; other monsters only while they could attack
// themselves.
bool CanBeAttacked(const Monster& monster) {
  return monster.GetCharacterType() == CharacterType::MONSTER_SPRING || monster.CanAttack();
}

}  // namespace

void BattleMap::RemoveMonster(Monster* monster) {
  // Also drops entries whose monster no longer exists. The rest keep their order, on which ties
  // depend.
  std::erase_if(monsters, [monster](auto& held) { return !held || held == monster; });
}

Character* BattleMap::FindTarget(const GameObject* t) const { return FindTargetExcept(t, {}); }

Character* BattleMap::FindTargetExcept(const GameObject* t,
                                       const std::vector<int>& exceptList) const {
  Character* best = nullptr;
  float least = 0;
  const glm::vec3 from = t->Position();
  for (auto& monster : monsters) {
    if (!monster || !CanBeAttacked(*monster) ||
        std::find(exceptList.begin(), exceptList.end(), monster->seq) != exceptList.end())
      continue;
    const float distance = glm::distance(from, monster->Position());
    // `best` is tested first, as `least` means nothing before the first find. The strict
    // comparison lets the earlier spawn win at equal distance.
    if (!best || distance < least) best = monster.get(), least = distance;
  }
  return best;
}

Character* BattleMap::FindMinXPosTarget() const {
  Character* best = nullptr;
  for (auto& monster : monsters)
    if (monster && CanBeAttacked(*monster) && (!best || monster->Position().x < best->Position().x))
      best = monster.get();
  return best;
}

Character* BattleMap::FindRandomTarget() const {
  const auto found = FindTargetsAll();
  return found.empty() ? nullptr : Quarnel::Utils::RandomPick(found);
}

std::vector<Character*> BattleMap::FindTargetsAll() const {
  std::vector<Character*> found;
  for (auto& monster : monsters)
    if (monster && CanBeAttacked(*monster)) found.push_back(monster.get());
  return found;
}

std::vector<Character*> BattleMap::FindTargetsByTransform(const GameObject* t, float range) const {
  return FindTargetsByPosition(t->Position(), range);
}

std::vector<Character*> BattleMap::FindTargetsByPosition(const glm::vec3& p, float range) const {
  auto found = FindTargetsAll();
  std::erase_if(found, [&](Character* c) {
    // Reach is measured to the edge of the body: with range 3 and characterRange 1 a monster is
    // still hit at distance 4, but not at 4.1.
    return glm::distance(p, c->Position()) > c->characterRange + range;
  });
  return found;
}

std::vector<Character*> BattleMap::FindTargetByPosition(Character* target, const glm::vec3& p,
                                                        float range) const {
  if (!target || glm::distance(p, target->Position()) > target->characterRange + range) return {};
  return {target};
}

std::vector<Character*> BattleMap::FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                          float range) const {
  return FindSceneCharactersAll(exceptCharacterType, range, object->Position());
}

std::vector<Character*> BattleMap::FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                          float range,
                                                          const glm::vec3& middle) const {
  Hero* hero = Battle::PlayersHero();
  std::vector<Character*> found;
  if (!hero) return found;
  object->CollectInChildren(found);
  if (found.empty()) return found;
  // The hero joins only while he lives, and only if the map holds somebody else; otherwise the
  // answer stays empty.
  if (hero->state != CharacterState::DEAD) found.push_back(hero);
  std::erase_if(found, [&](Character* c) {
    // Distance counts only for those who can't attack: with range 10, a fighter at 12 stays in
    // while he has a target and goes when he has none. One without a record isn't judged and
    // stays.
    return c->Data() && (c->GetCharacterType() == exceptCharacterType ||
                         (!c->CanAttack() && glm::distance(middle, c->Position()) > range));
  });
  return found;
}

Monster* BattleMap::FindMonsterBySeq(int seq) const {
  for (auto& monster : monsters)
    if (monster && monster->seq == seq) return monster.get();
  return nullptr;
}
