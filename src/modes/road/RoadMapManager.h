#pragma once

#include "ingame/MapManager.h"

struct WaveData;

// The endless stages: waves, at the front a boss, and on through the portal. The road is home:
// every other mode ends here. Within a region the next stage begins on the same map.
class RoadMapManager : public MapManager {
 public:
  explicit RoadMapManager(bool isJump = false);
  void Enter() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;
  void Begin() override;
  void BeforeHero() override;
  void Finish() override;
  void OnKill(Monster* monster) override;
  void RewardMonsterKillCoin(Monster* monster) override;
  void DropReward(Monster* monster) override;
  void ClearMonsterAction() override;
  void OnPlayerDie(CharacterType killer) override;
  Gauges GetGauges() const override;
  MapInfo Light() const override;

  static std::string MapName();  // of the stage that the player is at

 private:
  Routine SpawnLoop();
  Routine MoveLastAction();  // the walk through the exit
  Routine ReportCoins();
  void DropEquipment(Monster* monster, const glm::vec3& place);
  static void CheckAlchemyHero();

  bool isJump;  // stages were skipped
  std::shared_ptr<WaveData> waveData;
};
