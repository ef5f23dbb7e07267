#pragma once

#include <vector>

#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/math/BigInteger.h"

namespace engine {
class Camera;
}
class Character;
class Monster;
struct MonsterData;

// What fighters know of the ground on which they stand: its bounds and who else is there.
class BattleMap : public Component {
 public:
  virtual void AddDamage(const BigInteger&, const MonsterData*) {}
  virtual void FinishGamePrograss(bool) {}  // true: the player leaves; false: the hero died
  // Damage of both sides of a duel.
  virtual void AddOwnDamage(const BigInteger&) {}
  virtual void AddOtherDamage(const BigInteger&) {}
  // Among the monsters that can be attacked; the one spawned first wins a tie.
  Character* FindTarget(const GameObject* t) const;  // the nearest
  Character* FindRandomTarget() const;
  Character* FindMinXPosTarget() const;
  Character* FindTargetExcept(const GameObject* t, const std::vector<int>& exceptList) const;
  std::vector<Character*> FindTargetsByTransform(const GameObject* t, float range) const;
  std::vector<Character*> FindTargetsByPosition(const glm::vec3& p, float range) const;
  std::vector<Character*> FindTargetsAll() const;
  // `target` alone when it is in reach, dead or alive.
  std::vector<Character*> FindTargetByPosition(Character* target, const glm::vec3& p,
                                               float range) const;
  // Every fighter of both sides, but those of a kind and those who stand by too far from the
  // middle.
  std::vector<Character*> FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                 float range) const;
  std::vector<Character*> FindSceneCharactersAll(CharacterType exceptCharacterType, float range,
                                                 const glm::vec3& middle) const;
  Monster* FindMonsterBySeq(int seq) const;
  void RemoveMonster(Monster* monster);
  GameObject* SpawnTransform() const { return spawnTransform ? spawnTransform.get() : object; }

  Ref<GameObject> spawnTransform;                      // holds effects and summoned fighters
  float minX = -20, maxX = 20, minZ = -20, maxZ = 20;  // the spawn box
  std::vector<Ref<Monster>> monsters;  // in the order of their spawns, until their death is shown
  Ref<Monster> bossMonster;
  Ref<Character> remoteHero;
  bool isMapSettingComplete = false;  // runs: spawns go on, kills can clear
  Ref<Camera> mapCamera;              // of maps with a camera of their own, as the next one
  Ref<GameObject> cameraZoomTransform;
};
