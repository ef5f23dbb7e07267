#pragma once

#include <memory>
#include <string>

#include "data/spec/NumberConst.h"
#include "ingame/MapManager.h"

struct RemoteHeroData;

// A duel against another player's hero: nobody loses hit points, the greater damage wins.
class PvpMapManager : public MapManager {
 public:
  explicit PvpMapManager(std::shared_ptr<RemoteHeroData> remoteData);
  void Begin() override;
  void BeforeHero() override;  // the opponent comes
  void OnDestroy() override;
  void AddOwnDamage(const BigInteger& damage) override { ownDamage += damage; }
  void AddOtherDamage(const BigInteger& damage) override { otherDamage += damage; }
  void FinishGamePrograss(bool isForce) override;
  void Tick() override;

  Routine StartReadyPvp();
  void ResultPvp();
  std::string LeftTimeSpan() const;
  float OwnShare() const;  // of all damage; the middle before the first hit

  float lefttime = NumberConst::PVP_MAX_TIME;
  int countDown = -1;  // to the fight: which of its signs is shown
  bool isFinish = false, hasFallen = false;
  const std::shared_ptr<RemoteHeroData> remoteHeroData;
  BigInteger ownDamage = 0, otherDamage = 0;
};
