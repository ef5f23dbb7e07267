#pragma once

#include <memory>

#include "battle/monsters/ModeWaves.h"
#include "data/spec/NumberConst.h"
#include "ingame/MapManager.h"

struct RaidEndData;
struct RaidInfoData;
template <class T>
struct DataResponse;
enum class NetworkState;

// A dragon with hit points that all who joined its raid take down together. The server keeps what
// is left of it between the fights.
class RaidMapManager : public MapManager {
 public:
  explicit RaidMapManager(std::shared_ptr<RaidInfoData> info);
  void Begin() override;
  Gauges GetGauges() const override;
  float GetStageTimeProgressRate() const override;
  void AddDamage(const BigInteger& damage, const MonsterData* monster) override;
  void FinishGamePrograss(bool isForce) override;
  void ClearMonsterAction() override;
  std::string GetLeftBossTimeText() const override;  // of the fight
  void Tick() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  const std::shared_ptr<RaidInfoData> data;
  const RaidData raidData;
  Ref<GameObject> firstPositionCenter;  // where the hero walks in to
  bool isFinish = false;
  float limitTime = NumberConst::RAID_LIMIT_TIME;
  BigInteger totalDamage = 0;
  bool endType = false;  // the dragon is dead

 private:
  void SpawnDragon();
  void ResultRecord();
  void OnResult(NetworkState state, const std::shared_ptr<DataResponse<RaidEndData>>& reply);
  void ExitRaid();
};
