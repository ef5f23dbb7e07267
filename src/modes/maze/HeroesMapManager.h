#pragma once

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"

// A level of the maze: its monsters, then its boss with companions that turned their coats.
class HeroesMapManager : public MapManager {
 public:
  using MapManager::Init;
  void Init(const HeroesMazeMetaData* metaData) override;
  float GetStageProgressRate() const override;
  void RewardMonsterKillCoin(Monster*) override {}
  void DropReward(Monster*) override {}
  void FinishGamePrograss(bool) override {
    if (GetStageProgressRate() < 1) EndGame(false);
  }
  void ClearMonsterAction() override;
  Routine SpawnLoop() override;
  void Tick() override;

  void EndGame(bool isClear);  // once
  std::string LeftTimeSpan() const;

  bool isFinish = false;
  std::shared_ptr<HeroesMazeData> heroesMazeData;
  int mapLv = 0;
  float lefttime = 0;

 private:
  void SpawnCompanions();
  static void GoHome();
};
