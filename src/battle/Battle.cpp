/*
 * Answers what fighters ask about the current fight by passing it on to the map, and gives an
 * empty answer while there is none: null, an empty list, or nothing done. Callers thus needn't
 * check for a map, only for the answer. The static accessors do the same one level up, for the
 * time when no battle is running.
 */
#include "battle/Battle.h"

#include "battle/BattleMap.h"
#include "battle/hero/Hero.h"

// Outside a battle this is a default ModeInfo that lives on. Inside one it is a reference into the
// battle, so it mustn't be kept beyond it.
const ModeInfo& Battle::Mode() {
  static const ModeInfo none;
  return now ? now->mode : none;
}

Hero* Battle::PlayersHero() { return now ? now->hero.get() : nullptr; }

// The questions go to the map; on a march the foremost monster is always the target.
Character* Battle::FindTarget(const GameObject* t) const {
  if (mode.isMarch) return FindMinXPosTarget();
  return Map() ? Map()->FindTarget(t) : nullptr;
}
Character* Battle::FindMinXPosTarget() const {
  return Map() ? Map()->FindMinXPosTarget() : nullptr;
}
Character* Battle::FindRandomTarget() const {
  if (mode.isMarch) return FindMinXPosTarget();
  return Map() ? Map()->FindRandomTarget() : nullptr;
}
// Unlike FindTarget and FindRandomTarget this isn't redirected on a march: it goes by the distance
// from `t` there too.
Character* Battle::FindTargetExcept(const GameObject* t, const std::vector<int>& except) const {
  return Map() ? Map()->FindTargetExcept(t, except) : nullptr;
}
std::vector<Character*> Battle::FindTargetsByTransform(const GameObject* t, float range) const {
  if (!Map()) return {};
  return Map()->FindTargetsByTransform(t, range);
}
std::vector<Character*> Battle::FindTargetByPosition(Character* target, const glm::vec3& position,
                                                     float range) const {
  if (!Map()) return {};
  return Map()->FindTargetByPosition(target, position, range);
}
std::vector<Character*> Battle::FindTargetsByPosition(const glm::vec3& position,
                                                      float range) const {
  if (!Map()) return {};
  return Map()->FindTargetsByPosition(position, range);
}
std::vector<Character*> Battle::FindTargetAll() const {
  if (!Map()) return {};
  return Map()->FindTargetsAll();
}
std::vector<Character*> Battle::FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                       float range) const {
  if (!Map()) return {};
  return Map()->FindSceneCharactersAll(exceptCharacterType, range);
}
Monster* Battle::FindMonsterBySeq(int seq) const {
  return Map() ? Map()->FindMonsterBySeq(seq) : nullptr;
}
void Battle::RemoveMonster(Monster* monster) {
  if (Map()) Map()->RemoveMonster(monster);
}
