#pragma once

#include <map>
#include <memory>

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"

// A dungeon: a number of monsters to kill, paid when all of them are dead.
class DungeonMapManager : public MapManager {
 public:
  using MapManager::Init;
  void Init(DungeonType type, int stage) override;
  float GetStageProgressRate() const override;
  void Finish() override;
  void RewardMonsterKillCoin(Monster* monster) override;
  void DropReward(Monster* monster) override;
  void FinishGamePrograss(bool isForce) override;
  void ClearMonsterAction() override;
  Routine SpawnLoop() override;

  void SetDungeonTime();                 // until this kind may be entered again
  static int ReopensAfter(int seconds);  // less what the masteries save

  std::shared_ptr<DungeonData> dungeonData;
  bool isFirstKill = true;
  int accEquipExtract = 0;
  int64_t accExp = 0;
  int stageLv = 0;
  bool isCanItem = true;  // the other try is still to be had

 private:
  void GoHome();
  std::map<EquipmentType, int> ShareOutExtracts() const;
};
