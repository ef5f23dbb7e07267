#pragma once

#include "battle/monsters/ModeWaves.h"
#include "modes/seasons/SeasonMapManager.h"

// The forest: ever more waves along a path, each with a giant at its end, against one clock that
// every wave tops up.
class ForestMapManager : public SeasonMapManager {
 public:
  ForestMapManager() : SeasonMapManager(GameType::Forest) {}

  using SeasonMapManager::Init;
  void Init(int wave) override;
  float GetStageProgressRate() const override;
  void AddDamage(const BigInteger& damage, const MonsterData* monster) override;
  void DropSpirit(Monster* monster) override;
  Routine SpawnLoop() override;
  void Tick() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  Ref<GameObject> mapObject;  // the ground, which goes along
  float period = 150;         // after which it looks the same
  bool timeLock = false;      // between a giant's fall and the next wave
  int spawnPosX = 0;
  BigInteger damageAmount = 0;  // of this wave
  int damageScore = 0;
  std::shared_ptr<ForestData> forestData;

 protected:
  std::optional<int> SpiritsOf(const Monster& monster) const override;
  int ClearReward() const override { return forestData->ClearReward(); }
  int ScorePart() const override { return damageScore; }
};
