#pragma once

#include <map>

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"
#include "modes/dungeon/Dungeon.h"

// A dungeon: a number of monsters to kill, paid when all of them are dead.
class DungeonMapManager : public MapManager {
 public:
  DungeonMapManager(DungeonType type, int lv);
  void Begin() override;
  void BeforeHero() override;
  void RewardMonsterKillCoin(Monster* monster) override;
  void DropReward(Monster* monster) override;
  Gauges GetGauges() const override;
  void FinishGamePrograss(bool isForce) override;
  void ClearMonsterAction() override;

  const Dungeon& kind;
  const int stageLv;
  DungeonData dungeonData;
  BigInteger accCoin = 0;
  int accJewel = 0, accEquipExtract = 0;
  int64_t accExp = 0;

 private:
  Routine SpawnLoop();
  std::map<EquipmentType, int> ShareOutExtracts() const;

  bool isFirstKill = true;
  bool isCanItem = true;  // the other try is still to be had
};
