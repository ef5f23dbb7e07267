#pragma once

#include <memory>
#include <string>

#include "ingame/MapManager.h"

// A duel against another player's hero: nobody loses hit points, the greater damage wins.
class PvpMapManager : public MapManager {
 public:
  using MapManager::Init;
  void Init(const std::shared_ptr<RemoteHeroData>& remoteData) override;
  float GetStageProgressRate() const override { return 0; }
  void ClearMonsterAction() override;
  void SpawnRemote() override;
  void AddOwnDamage(const BigInteger& damage) override { ownDamage += damage; }
  void AddOtherDamage(const BigInteger& damage) override { otherDamage += damage; }
  void FinishGamePrograss(bool isForce) override;
  void Tick() override;

  Routine StartReadyPvp();  // counts down to the fight
  void ResultPvp();
  std::string LeftTimeSpan() const;
  float OwnShare() const;  // of all damage; the middle before the first hit

  float lefttime = 0;
  bool isFinish = false, hasFallen = false;
  std::shared_ptr<RemoteHeroData> remoteHeroData;
  BigInteger ownDamage = 0, otherDamage = 0;
};
