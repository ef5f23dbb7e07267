#pragma once

#include <memory>
#include <vector>

#include "data/records/MonsterData.h"

struct StageDropMetaData;
struct WaveNewMetaData;

// The monsters of one stage, in the order of their spawns.
struct WaveData {
  WaveData(int stageNumber, bool isBossStage);
  void AddMonster(int stageNumber, const WaveNewMetaData& row, const StageDropMetaData* drop);

  std::vector<MonsterData> monsterDatas;
  std::vector<const WaveNewMetaData*> metaDatas;
  int targetWaveCount = 0;  // kills that clear the stage
};
