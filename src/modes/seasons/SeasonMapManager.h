#pragma once

#include <optional>

#include "battle/Fighters.h"
#include "foundation/core/ObjectPoolManager.h"
#include "ingame/MapManager.h"
#include "rules/SeasonMode.h"

// What the runs of the three seasons share: the spirits that kills pay, and the end with its score.
class SeasonMapManager : public MapManager {
 public:
  SeasonMapManager(GameType type, int wave);

  void Begin() override { BeginWave(waveLv); }
  virtual void BeginWave(int wave) = 0;
  void OnKill(Monster* monster) override;
  virtual void DropSpirit(Monster* monster);
  void ResultGame();  // once
  void FinishGamePrograss(bool isForce) override;
  void ClearMonsterAction() override;  // the next wave
  void Finish() override;
  void OnDestroy() override;
  std::string LeftTimeSpan() const;

  const SeasonMode& season;
  int waveLv;
  float leftTime = 0, maxTime = 0;  // of the wave, or of the run
  bool isFinish = false, isForceFinish = false;
  float playTime = 0;
  int monsterSpiritCount = 0;

 protected:
  // None: such a monster pays nothing at all.
  virtual std::optional<int> SpiritsOf(const Monster& monster) const = 0;
  virtual int ClearReward() const = 0;
  // Of the last wave, in hundredths of a percent.
  virtual int ScorePart() const = 0;
  virtual bool IsWaveKilled(const Monster& last) = 0;
  void ShowWave(int wave);  // its banner and the screen around it
  static int PartOf(float share);
  // Fighters that come and go by the dozen; their pool goes with the map.
  template <class T, class Type>
  void AddFighterPool(Type type, const std::string& figure, int size) {
    const auto make = [map = Ref<GameObject>(object), figure] {
      T* fighter = CreateFighter<T>(figure, map.get());
      fighter->useObjectPool = true;
      return fighter->object;
    };
    ObjectPoolManager::Instance()->AddCustomPool(PoolInfoOf<Type>{type, make, size}, object);
  }
  // Of what stands still: with its face to the camera.
  static constexpr glm::quat kToCamera{0, 0, 1, 0};

 private:
  void ShowSeasonTab(bool isOn);
};
