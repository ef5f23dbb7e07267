#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"
#include "ingame/MapManager.h"

class Character;
class Hero;
class Monster;
struct HeroesData;

// Runs the battle that fills the main screen: the mode, its map, the hero.
class InGameManager : public GameObjectSingleton<InGameManager> {
 public:
  Character* FindTarget(GameObject* t) const;
  Character* FindRandomTarget() const;
  std::vector<Character*> FindTargetsByPosition(const glm::vec3& position, float range) const;
  Monster* FindMonsterBySeq(int seq) const;
  void RemoveMonster(Monster* monster);
  void KilledMonster(Monster* monster);
  void MoveToLastStage();
  void OnPlayerDie(CharacterType killer);
  void UpdateHeroData();
  void ActionHellSkill(bool isOn, float rate);

  GameType gameType = GameType::Stage;
  Ref<MapManager> mapManager;
  Ref<Hero> hero;
  std::shared_ptr<HeroesData> FrozenFriendHero;
  bool isPause = false;
  bool noHit = false;
  float hellSlowRate = 1;
  float pvpGap = 1;
};
