#pragma once

#include "battle/monsters/ModeWaves.h"
#include "modes/seasons/SeasonMapManager.h"

class FrozenTower;

// The frozen valley: a tower to defend, and waves that come by the clock, beaten or not.
class FrozenMapManager : public SeasonMapManager {
 public:
  explicit FrozenMapManager(int wave) : SeasonMapManager(GameType::Frozen, wave) {}
  void BeginWave(int wave) override;
  float GetStageProgressRate() const override;  // the tower's
  void DropSpirit(Monster* monster) override;
  void Tick() override;
  void OnDestroy() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;
  void UpdateForestTowerHp();  // after a level was bought

  std::vector<Ref<GameObject>> monsterPosList;
  Ref<GameObject> towerPos;
  Ref<FrozenTower> frozenTower;
  bool isTimeCheck = false;  // the wave's clock runs
  std::shared_ptr<FrozenData> frozenData;

 protected:
  std::optional<int> SpiritsOf(const Monster& monster) const override;
  int ClearReward() const override { return frozenData->ClearReward(); }
  bool IsWaveKilled(const Monster&) override { return false; }  // the clock ends it
  int ScorePart() const override { return PartOf(1 - leftTime / maxTime); }

 private:
  Routine SpawnLoop();
  Monster* Place(const MonsterData& row, const glm::vec3& place);
  int monsterSeq = 0;
};
