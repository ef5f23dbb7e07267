#pragma once

#include <memory>

#include "battle/monsters/ModeWaves.h"
#include "ingame/MapManager.h"

struct RaidEndData;
template <class T>
struct DataResponse;
enum class NetworkState;

// A dragon with hit points that all who joined its raid take down together. The server keeps what
// is left of it between the fights.
class RaidMapManager : public MapManager {
 public:
  using MapManager::Init;
  void Init(const std::shared_ptr<RaidInfoData>& info) override;
  float GetStageTimeProgressRate() const override;
  void Finish() override;
  void RewardMonsterKillCoin(Monster*) override {}
  void DropReward(Monster*) override {}
  void AddDamage(const BigInteger& damage, const MonsterData* monster) override;
  void FinishGamePrograss(bool isForce) override;
  void ClearMonsterAction() override;
  Routine SpawnLoop() override;
  std::string GetLeftBossTimeText() const override;  // of the fight
  void Tick() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  RaidType GetRaidType() const { return raidData->raid_type; }

  std::shared_ptr<RaidData> raidData;
  std::shared_ptr<RaidInfoData> data;
  Ref<GameObject> firstPositionCenter;  // where the hero walks in to
  bool isFinish = false;
  float limitTime = 0;
  BigInteger totalDamage = 0;
  bool endType = false;  // the dragon is dead

 private:
  void ResultRecord();
  void OnResult(NetworkState state, const std::shared_ptr<DataResponse<RaidEndData>>& reply);
  void ExitRaid();
  Routine MoveFirstAction();
};
