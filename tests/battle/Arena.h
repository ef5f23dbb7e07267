/*
 * Sets up a small battle for tests: a game without stages, a map, and fighters with short clips
 * and fixed stats. Construct an Arena, put in the hero and monsters, then let time pass with Run.
 * It clears the one global World at both ends, so two arenas cannot live at the same time, and the
 * pointers it gives out are good only as long as it is.
 */
#pragma once

#include "battle/companions/Heroes.h"
#include "battle/effects/InGameAttached.h"
#include "battle/monsters/Monster.h"
#include "foundation/core/ObjectPoolManager.h"
#include "ingame/InGameManager.h"

// A plain map without a window, on which fighters of a simple build meet.
struct Arena {
  // A kill has no effect on the map here.
  struct Ground : MapManager {
    void OnKill(Monster*) override {}
  };
  Arena() {
    World::Clear();
    Clock::Reset();
    // A fixed seed gives each test the same random numbers.
    Random::Seed(7);
    auto* root = GameObject::Create("Battle");
    game = root->Add<InGameManager>();
    game->SetEnabled(false);  // the fight alone, without stages
    game->mode = {};
    map = GameObject::Create("Map", root)->Add<Ground>();
    map->SetEnabled(false);
    map->isMapSettingComplete = true;
    game->mapManager = map;
  }
  ~Arena() { World::Clear(); }

  template <class T>
  T* Put(const glm::vec3& place) {
    // Parsed once for each fighter type, as a template has its own static for every T. The blow
    // falls halfway through each attack clip.
    static const auto kClips = ClipSet::Parse(R"({"clips": {
        "IDLE": {"length": 1, "loop": true}, "MOVE": {"length": 0.5, "loop": true},
        "RUN": {"length": 0.4, "loop": true}, "HIT": {"length": 0.3}, "DEAD": {"length": 0.8},
        "ATK1": {"length": 0.5, "events": [{"time": 0.25, "call": "OnAttack1Trigger"}]},
        "ATK2": {"length": 0.5, "events": [{"time": 0.25, "call": "OnAttack1Trigger"}]},
        "ATK3": {"length": 0.5, "events": [{"time": 0.25, "call": "OnAttack1Trigger"}]},
        "ATK4": {"length": 0.5, "events": [{"time": 0.25, "call": "OnAttackKickTrigger"}]},
        "SKILL": {"length": 0.8, "events": [{"time": 0.4, "call": "OnSkillTrigger"}]}}})");
    auto* object = GameObject::Create("Fighter", map->object, false);
    object->SetPosition(place);
    auto* fighter = object->Add<T>();
    auto* body = GameObject::Create("Body", object);
    body->Add<Animator>()->clips = kClips;
    fighter->attackRange = 2;
    fighter->characterRange = 1;
    fighter->SetBody(body);
    auto* stun = GameObject::Create("Stun", object, false);
    stun->Add<InGameAttachedStun>();
    fighter->stunFx = stun;
    // Switched on last, when body, ranges and stun effect are in place.
    object->SetActive(true);
    return fighter;
  }

  // Stands at the origin. A second call makes the game point to the new hero.
  Hero* PutHero(int atk = 100, int hp = 10000) {
    auto* hero = Put<Hero>({0, 0, 0});
    auto record = std::make_shared<HeroData>();
    record->atk = atk;
    record->maxHp = record->curHp = hp;
    record->speed = 18;
    hero->InitHeroData(record, true);
    game->hero = hero;
    return hero;
  }

  Monster* PutMonster(const glm::vec3& place, int atk = 10, int hp = 1000,
                      CharacterType kind = CharacterType::NORMAL) {
    auto* monster = Put<Monster>(place);
    auto record = std::make_shared<MonsterData>();
    record->cType = kind;
    record->atk = atk;
    record->maxHp = hp;
    record->speed = 8;
    record->atkDelay = 1;
    // Numbers start at 1 and are not used twice within an arena.
    monster->InitData(record, place, ++sequence);
    map->monsters.push_back(monster);
    return monster;
  }

  // Whole frames only, so the time is rounded up: 0.3 seconds in frames of 0.25 makes two steps.
  void Run(float seconds, float frame = 1 / 60.0f) {
    for (float t = 0; t < seconds; t += frame) {
      World::Step(frame);
      World::EndFrame();
    }
  }

  // Without an attacker the blow comes from nobody.
  static std::shared_ptr<DamageData> Blow(int damage, Character* by = nullptr) {
    auto hit = std::make_shared<DamageData>(Ref<Character>(by));
    hit->damage = damage;
    return hit;
  }

  InGameManager* game;
  MapManager* map;
  int sequence = 0;
};
