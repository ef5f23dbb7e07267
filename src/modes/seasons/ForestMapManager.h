#pragma once

#include "battle/monsters/ModeWaves.h"
#include "modes/seasons/SeasonMapManager.h"

// The forest: ever more waves along a path, each with a giant at its end, against one clock that
// every wave tops up.
class ForestMapManager : public SeasonMapManager {
 public:
  explicit ForestMapManager(int wave);
  void BeginWave(int wave) override;
  float GetStageProgressRate() const override;
  void AddDamage(const BigInteger& damage, const MonsterData* monster) override;
  void DropSpirit(Monster* monster) override;
  void Tick() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  Ref<GameObject> mapObject;  // the ground, which goes along
  float period = 150;         // after which it looks the same
  int spawnPosX = 0;
  struct Wave {
    bool timeLock = false;  // from its giant's fall on
    BigInteger damage = 0;
    int score = 0;
  } wave;
  std::shared_ptr<ForestData> forestData;

 protected:
  std::optional<int> SpiritsOf(const Monster& monster) const override;
  int ClearReward() const override { return forestData->ClearReward(); }
  bool IsWaveKilled(const Monster& last) override;
  int ScorePart() const override { return wave.score; }

 private:
  Routine SpawnLoop();
};
