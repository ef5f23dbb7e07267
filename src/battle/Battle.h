#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/ModeInfo.h"
#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/math/BigInteger.h"

class BattleMap;
class Character;
class Hero;
class Monster;
struct DamageData;
struct HeroesData;

// What fighters and their skills know of the fight that they are in.
class Battle {
 public:
  static Battle* Now() { return now; }  // null outside of one
  static Hero* PlayersHero();
  static const ModeInfo& Mode();       // also outside of one
  virtual BattleMap* Map() const = 0;  // null between two maps

  // What the map answers; nothing without one.
  Character* FindTarget(const GameObject* t) const;
  Character* FindMinXPosTarget() const;
  Character* FindRandomTarget() const;
  Character* FindTargetExcept(const GameObject* t, const std::vector<int>& except) const;
  std::vector<Character*> FindTargetsByTransform(const GameObject* t, float range) const;
  std::vector<Character*> FindTargetByPosition(Character* target, const glm::vec3& position,
                                               float range) const;
  std::vector<Character*> FindTargetsByPosition(const glm::vec3& position, float range) const;
  std::vector<Character*> FindTargetAll() const;
  std::vector<Character*> FindSceneCharactersAll(CharacterType exceptCharacterType,
                                                 float range) const;
  Monster* FindMonsterBySeq(int seq) const;
  void RemoveMonster(Monster* monster);

  virtual void KilledMonster(Monster* monster) = 0;
  virtual void OnPlayerDie(CharacterType killer) = 0;
  virtual void MoveToLastStage() = 0;
  virtual void UpdateHeroData() = 0;
  virtual void ActionHellSkill(bool isOn, float rate) = 0;

  // For the screens.
  static inline Event<const DamageData&, const BigInteger&> Dealt;  // what a blow took
  static inline Event<> PartyChanged;
  static inline Event<int> CompanionCast;
  static inline Event<int> SkillCast;
  static inline Event<> ManaSpent;
  static inline Event<> HeroHurt;
  static inline Event<> HeroDied;

  ModeInfo mode;  // of the map, or of the last one until the next stands
  Ref<Hero> hero;
  bool isPause = false;
  bool noHit = false;
  std::array<bool, 4> autoSkills{};  // which places of the preset are cast by themselves
  float autoCastDelay = 1;           // until the next of them may be tried
  float pvpGap = 1;
  float hellSlowRate = 1;                        // of the monsters' moves
  Ref<Character> frozenTower;                    // what the frozen valley defends
  std::shared_ptr<HeroesData> FrozenFriendHero;  // hired for the frozen valley

 protected:
  Battle() = default;
  ~Battle() = default;

  static inline Battle* now = nullptr;
};
