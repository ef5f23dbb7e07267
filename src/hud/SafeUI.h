#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/BigInteger.h"
#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Graphic;
class Slider;
class Text;
}  // namespace engine

// The power-saving screen: the fight goes on behind a dark sheet that sums up what it brings.
class SafeUI : public GameObjectSingleton<SafeUI> {
 public:
  // Off in driven games, whose scripts press what would be covered.
  static inline bool opensByItself = true;
  static bool IsDark() { return Instance() && Instance()->Showing(); }
  static SafeUI* Make();  // on a canvas of its own
  void ShowUI();
  void HideUI();
  void OnValueChanged(float value);  // of the slider that closes it
  bool Showing() const { return canvasObj && canvasObj->ActiveSelf(); }
  float RunningTime() const { return runningTime; }  // seconds

  void Tick() override;
  void OnDestroy() override;

  Ref<GameObject> canvasObj, fullCoinObj, fullEquipObj;
  Ref<GameObject> batteryObj, chargingBatteryObj;  // where there is a battery
  Ref<Text> batteryText;
  Ref<Slider> batterySlider;
  Ref<Text> stageText, userNameText, lvText, coinText, stoneText, jewelText, curTimeText,
      accCoinText, accExpText, accStoneText, accJewelText, accEquipText, accEssenceText,
      accTimeText;
  Ref<Slider> expSlider, stageRateSlider, slider;
  Ref<Graphic> blindImage;

 private:
  void Rest();
  void Listen();
  void StopListening();
  void DrawState();
  void ShowExp();

  BigInteger accCoin = 0;
  int64_t accExp = 0, accStone = 0, accObtainStone = 0, accJewel = 0, accEquip = 0, accEssence = 0;
  float accTime = 0, runningTime = 0, targetRate = 0, velocity = 0, idleTime = 0;
};
