#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/BattleMap.h"
#include "battle/MapInfo.h"
#include "battle/monsters/WaveData.h"
#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/json/JsonValue.h"

struct HeroesMazeMetaData;
struct RaidInfoData;
struct RemoteHeroData;

// Runs the map on which the fight stands: its monsters, what they pay, its end. As it is, it runs
// the endless stages; every other mode derives from it.
class MapManager : public BattleMap {
 public:
  // One of them starts the map, by its mode.
  virtual void Init(bool isJump);  // a stage
  virtual void Init(int) {}        // a wave: forest, frozen, spring, training
  virtual void Init(DungeonType, int) {}
  virtual void Init(ChallengeType, int) {}
  virtual void Init(const std::shared_ptr<RaidInfoData>&) {}
  virtual void Init(const std::shared_ptr<RemoteHeroData>&) {}
  virtual void Init(const HeroesMazeMetaData*) {}

  virtual float GetStageProgressRate() const;      // 0 to 1, which clears
  virtual float GetStageTimeProgressRate() const;  // what is left of the boss's patience
  virtual void Finish();                           // leaves no monster and no routine
  virtual void RewardMonsterKillCoin(Monster* monster);
  virtual void RewardMonsterKillStone(Monster* monster);
  virtual void DropReward(Monster* monster);
  virtual void DropSpirit(Monster*) {}
  // Whether this kill ends a wave, in the modes that count by waves.
  virtual bool IsWaveKilled(Monster*) { return false; }
  virtual void ClearMonsterAction();  // after the last kill
  virtual void SpawnRemote() {}
  virtual Routine SpawnLoop();
  virtual Routine MoveLastAction();  // the walk through the exit
  void Tick() override { TickBossTimer(); }

  // Seconds won by kills, in the mode that counts them.
  virtual void AddTime(float) {}

  void AddMonsterKillCount() { ++killMonsterCount; }
  void StartBossStage() { isBossStage = true; }
  void SetIsMapSetting(bool isOn) { isMapSettingComplete = isOn; }
  void VisibleStage(bool isOn);
  void ForceDieMonsters();
  Monster* SpawnMonster(bool isBoss, const glm::vec3& newPos, int i);
  void CheckAlchemyHero();
  virtual std::string GetLeftBossTimeText() const;

  glm::vec3 HeroSpawnPos() const;
  glm::vec3 BossSpawnPos() const;
  int TargetWaveCount() const { return waveData ? waveData->targetWaveCount : 0; }

  // Takes the places and the light of the map's template; `model` shows it.
  virtual void SetUp(GameObject* model, const JsonValue& facts);
  // The light and the scenery of a difficulty, from 1.
  void SetMood(int difficulty);

  MapInfo light;
  std::vector<MapInfo> lights;  // by difficulty or wave
  JsonValue moods;              // changes of the mood by difficulty
  Ref<GameObject> heroSpawnPos, bossSpawnPos;
  Ref<GameObject> viewCameraObj;                      // of maps with a camera of their own
  Ref<GameObject> mood1, mood2, mood3, mood4, mood5;  // scenery by difficulty
  Ref<GameObject> stage;

  std::shared_ptr<WaveData> waveData;
  int killMonsterCount = 0;
  bool isBossStage = false, isDungeon = false, isChallenge = false;
  BigInteger accCoin = 0;  // of modes that pay at their end
  int accJewel = 0;
  int bossBerserkCount = 0;
  float leftBossTime = 0;  // until the boss's next rage

 protected:
  void TickBossTimer();
  glm::vec3 BossPlace() const;
  static GameObject* AddPlace(GameObject* parent, const char* name, const JsonValue& at);
  // A monster of the map's mode, with a record of its own.
  Monster* PlaceMonster(const MonsterData& entry, const glm::vec3& place, int sequence);
  void Admit(Monster* monster, const MonsterData& entry, const glm::vec3& place, int sequence);
  glm::vec3 RandomPlace() const;
  // At least 15 from the hero, where the box has room for that.
  glm::vec3 RandomPlaceAwayFromHero() const;
  static bool HeroStands();  // there, and past its entrance
  void DropEquipment(Monster* monster, const glm::vec3& place);
};
