#pragma once

#include "ingame/MapManager.h"

class TrainingMonster;

// The training ground: how much damage a second does the hero deal to a dummy?
class TrainingMapManager : public MapManager {
 public:
  TrainingMapManager();
  void Begin() override;
  Gauges GetGauges() const override;
  void FinishGamePrograss(bool isForce) override;
  void Tick() override;
  void OnDestroy() override;
  void SetUp(GameObject* model, const JsonValue& facts) override;

  void EndGame();
  void ResultGame();
  std::string LeftTimeSpan() const;

  Ref<TrainingMonster> trainingMonster;
  float maxTime = 30, leftTime = 30;
  bool isFinish = false;

 private:
  static void GoHome();
  bool wasMeasuring = false;  // the meter was on before
};
