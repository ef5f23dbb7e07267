#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/BattleMap.h"
#include "battle/MapInfo.h"
#include "battle/ModeInfo.h"
#include "engine/engine.h"
#include "engine/json/JsonValue.h"
#include "ingame/Gauges.h"

class BorrowedPresets;
struct MonsterData;

// A mode: its map, its monsters, what they pay, its beginning and its end. Each mode derives its
// own, whose constructor takes what the run is about and fills `mode`; InGameManager plays it.
class MapManager : public BattleMap {
 public:
  // On the way in, in this order.
  virtual void Enter();  // the last map is gone: music, and a save
  virtual void SetUp(GameObject* model, const JsonValue& facts);  // the map's template
  virtual void Begin() {}
  virtual void BeforeHero() {}
  // The way out: leaves no monster and no routine.
  virtual void Finish();

  // A kill pays, and the last one clears.
  virtual void OnKill(Monster* monster);
  virtual void RewardMonsterKillCoin(Monster*) {}
  void RewardMonsterKillStone(Monster* monster);
  virtual void DropReward(Monster*) {}
  virtual void ClearMonsterAction() {}  // a moment after the last kill
  virtual void OnPlayerDie(CharacterType) {}

  virtual float GetStageProgressRate() const;      // 0 to 1, which clears
  virtual float GetStageTimeProgressRate() const;  // what is left of the boss's patience
  virtual std::string GetLeftBossTimeText() const;
  virtual Gauges GetGauges() const;  // for the panel above the fight
  virtual MapInfo Light() const { return light; }
  // Seconds won by kills, in the mode that counts them.
  virtual void AddTime(float) {}
  void Tick() override { TickBossTimer(); }

  static float GetDistance(const GameObject* t1, const GameObject* t2) {
    return glm::distance(t1->Position(), t2->Position());
  }
  void VisibleStage(bool isOn);
  void ForceDieMonsters();
  glm::vec3 HeroSpawnPos() const;
  glm::vec3 BossSpawnPos() const;

  ModeInfo mode;
  std::shared_ptr<BorrowedPresets> presets;  // with which the hero came, until the mode ends

  // What a stage or wave leaves behind. The next one begins with a new one.
  struct RunState {
    int kills = 0, target = 0;  // monsters; without a target no kill clears
    bool isBoss = false;        // the boss was called
    int rages = 0;              // of the boss
    float untilRage = 0;
  } run;

  MapInfo light;
  std::vector<MapInfo> lights;  // by difficulty or wave
  Ref<GameObject> heroSpawnPos, bossSpawnPos;
  Ref<GameObject> viewCameraObj;  // of maps with a camera of their own
  Ref<GameObject> stage;

 protected:
  void TickBossTimer();
  void Pay(Monster* monster);
  glm::vec3 BossPlace() const;
  static GameObject* AddPlace(GameObject* parent, const char* name, const JsonValue& at);
  // A monster of the map's mode, with a record of its own.
  Monster* PlaceMonster(const MonsterData& entry, const glm::vec3& place, int sequence);
  void Admit(Monster* monster, const MonsterData& entry, const glm::vec3& place, int sequence,
             bool hasBar = true);
  glm::vec3 RandomPlace() const;
  // At least 15 from the hero, where the box has room for that.
  glm::vec3 RandomPlaceAwayFromHero() const;
  static bool HeroStands();  // there, and past its entrance
  // Once he is there, until he has come to `goal` or that is gone.
  static Routine WalkHero(Ref<GameObject> goal);
};
