#pragma once

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"

// A level of the maze: its monsters, then its boss with companions that turned their coats.
class HeroesMapManager : public MapManager {
 public:
  explicit HeroesMapManager(int level);
  void Begin() override;
  Gauges GetGauges() const override;
  void FinishGamePrograss(bool) override {
    if (GetStageProgressRate() < 1) EndGame(false);
  }
  void ClearMonsterAction() override;
  void Tick() override;

  void EndGame(bool isClear);  // once
  std::string LeftTimeSpan() const;

  bool isFinish = false;
  const int mapLv;
  const HeroesMazeData heroesMazeData;
  float lefttime;

 private:
  Routine SpawnLoop();
  void SpawnCompanions();
  static void GoHome();
};
