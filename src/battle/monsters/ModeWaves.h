#pragma once

#include <optional>
#include <vector>

#include "data/records/MonsterData.h"
#include "data/spec/Kinds.h"

struct ChallengeWaveMetaData;
struct ForestMetaData;
struct FrozenMetaData;
struct HeroesMazeMetaData;
struct SpringMetaData;

ENUM(SpringCharacterID, int, TIER1 = 70101, TIER2, TIER3, TIER4, TIER5)

// The monsters of one level or wave of each mode, as the tables tell them. Past the last row of an
// endless mode that row goes on being used.

struct ChallengeWaveData {
  ChallengeWaveData(ChallengeType modeType, int level);

  std::vector<MonsterData> monsterDatas;
  std::vector<const ChallengeWaveMetaData*> metaDatas;
  ChallengeType modeType;
};

struct DungeonData {
  DungeonData(DungeonType dType, int level);

  std::vector<MonsterData> monsterDatas;
  DungeonType dType;
  int coinCount = 0, jewelCount = 0;  // special monsters among them
};

struct ForestData {
  explicit ForestData(int wave);
  float WaveTime() const;
  int ClearReward() const;
  int BossReward() const;
  int NormalReward() const;

  std::vector<MonsterData> monsterDatas;
  const ForestMetaData* metaData;
  BigInteger totalAllHp = 0;
};

struct FrozenData {
  explicit FrozenData(int wave);
  float WaveTime() const;
  int ClearReward() const;
  bool IsBossStage() const;

  std::vector<MonsterData> monsterDatas;
  const FrozenMetaData* metaData;
  int bossReward = 0, normalReward = 0;
};

struct HeroesMazeData {
  explicit HeroesMazeData(int level);

  std::vector<MonsterData> monsterDatas;
  const HeroesMazeMetaData* mazeMetaData;
};

struct RaidData {
  RaidData(RaidType raid_type, int lv);

  std::vector<MonsterData> monsterDatas;
  int lv;
  BigInteger maxHp = 0, attr_recmd = 0;
  RaidType raid_type;
};

struct SpringData {
  explicit SpringData(int wave);
  float WaveTime() const;
  int ClearReward() const;
  BigInteger MaxHp() const;
  // The tier so many places further; nothing past the last.
  static std::optional<SpringCharacterID> IncreaseSpiritCharacterID(SpringCharacterID id,
                                                                    int increaseIndex);

  MonsterData monsterData;
  const SpringMetaData* metaData;
  int bossReward = 0, activeMonster = 0;
};
