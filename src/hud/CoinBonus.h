#pragma once

#include <cstdint>

#include "foundation/core/GameObjectSingleton.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Coins that can be picked up every now and then for watching a video.
class CoinBonus : public GameObjectSingleton<CoinBonus> {
 public:
  static constexpr float WAIT_TIME = 120;  // seconds that a bubble stays

  void ShowGuideObj();
  void OnClickShowAdd();
  void Tick() override;

  Ref<GameObject> body, guideObj, bonusObj, adUIRoot, adOnImage, adFreeImage;
  Ref<Image> progress;
  Ref<Text> coinText, bonusText, bonusCoinText;

 private:
  void CheckShowBody();
  void ShowButton();
  void UpdateCoinReward();
  void UpdateCoinBonus();
  static void PayVideo(int64_t coin, int64_t bonus);
  static void Paid();

  float accTime = 0;  // counts up while the bubble is shown, else down to the next test
  int64_t rewardCoin = 0, bonusReward = 0;
};
