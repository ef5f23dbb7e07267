#pragma once

#include "battle/monsters/ModeWaves.h"
#include "modes/seasons/SeasonMapManager.h"

class MonsterSpring;
class SpiritCharacterSpring;

// The spring garden: buds open in their beds, and spirits that merge into greater ones fight them
// beside the hero.
class SpringMapManager : public SeasonMapManager {
 public:
  explicit SpringMapManager(int wave) : SeasonMapManager(GameType::Spring, wave) {
    mode.hasSpirits = true;
  }
  void BeginWave(int wave) override;
  float GetStageProgressRate() const override;  // what the wave has left
  void Tick() override;
  void Finish() override;
  void OnDestroy() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  // Merges five of that tier, when there are so many; with the result it may go on.
  void CheckMerge(SpringCharacterID tier);
  void MakeSpirit(SpringCharacterID tier, const glm::vec3& place);

  std::vector<Ref<MonsterSpring>> totalMonsterSprings;       // one for each bed
  std::vector<Ref<SpiritCharacterSpring>> spiritCharacters;  // the oldest first
  glm::vec3 lastDeadMonster{0};  // where the last wave ended: spirits fly out from there
  int mergeNeedSpiritCharacterCount = 5;
  std::shared_ptr<SpringData> springData;

 protected:
  std::optional<int> SpiritsOf(const Monster&) const override { return springData->bossReward; }
  int ClearReward() const override { return springData->ClearReward(); }
  bool IsWaveKilled(const Monster& last) override;
  int ScorePart() const override;

 private:
  Routine SpawnLoop();
  Routine ThrowSpirit(glm::vec3 from, glm::vec3 to);
  Routine MergeSpirits(std::vector<Ref<SpiritCharacterSpring>> five);
  glm::vec3 LandingPlace() const;
  void ShowCounts();
  void ClearSpirits();
};
