#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/math/BigInteger.h"

class Character;
class Monster;
struct MonsterData;

// Runs the map of one mode: its box, its monsters, its waves.
class MapManager : public Component {
 public:
  GameObject* SpawnTransform() const { return spawnTransform ? spawnTransform.get() : object; }
  virtual void AddDamage(const BigInteger&, const MonsterData*) {}
  virtual void FinishGamePrograss(bool) {}
  virtual void AddOwnDamage(const BigInteger&) {}    // of a duel
  virtual void AddOtherDamage(const BigInteger&) {}  // by the opponent

  // Among the monsters that can be attacked.
  Character* FindTarget(GameObject* t) const;  // the nearest
  Character* FindRandomTarget() const;
  Character* FindMinXPosTarget() const;
  std::vector<Character*> FindTargetsByPosition(const glm::vec3& p, float range) const;
  Monster* FindMonsterBySeq(int seq) const;
  void RemoveMonster(Monster* monster);

  Ref<GameObject> spawnTransform;
  float minX = -20, maxX = 20, minZ = -20, maxZ = 20;
  std::vector<Ref<Monster>> monsters;
  bool isPvp = false;
  bool isMapSettingComplete = false;
};
