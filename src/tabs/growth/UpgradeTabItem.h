#pragma once

#include <cstdint>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/math/BigInteger.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
class UpgradeTabGrowth;

// How many levels one press buys.
struct UpgradeCount {
  int count = 1;
  bool isMax = false;  // as many as can be paid, at least one
};

// A growth stat of the hero with its two levels: one for coins, one for rebirth stones.
class UpgradeTabItem : public Component {
 public:
  // From `level` on; in the mode of as many as possible it sets the count too.
  static BigInteger CoinPriceOf(int level, UpgradeCount& count, const BigInteger& coins);
  static int64_t StonePriceOf(int level, UpgradeCount& count, int64_t stones);
  static int64_t StoneRefund(int level) { return int64_t(level) * (level + 1) / 2; }
  // What the levels from `level` to `level + count` add.
  static double StatGain(UpgradeType type, int level, int count);

  void Init(UpgradeTabGrowth* growth, UpgradeCount coin, UpgradeCount stone,
            const BigInteger& power);
  void Refresh(UpgradeCount coin, UpgradeCount stone);
  void UpdateData();
  void OnClickCoinUp();
  void OnClickStoneUp();
  int GetCoinLv() const;
  int GetStoneLv() const;

  void Tick() override;
  void OnDisable() override;  // what waits to be saved is saved now

  UpgradeType type = UpgradeType::ATK;
  Ref<Text> nameText, coinLvText, stoneLvText, valueText;
  Ref<GameObject> coinUpBtnObj, coinUpDisBtnObj, stoneUpObj, stoneUpBtnObj, stoneUpDisBtnObj;
  Ref<Text> coinPriceText, coinPriceDisText, stonePriceText, stonePriceDisText;
  Ref<Text> growthText, growthDisText, SpecialGrowthText, SpecialGrowthDisText;
  std::vector<Ref<EffectView>> coinFxList, stoneUpFxList;
  Ref<Image> iconImage;
  Ref<GameObject> coinGuideObj, stoneGuideObj;  // point at the prices

 private:
  static constexpr float fixSaveTime = 0.5f;  // since the last press

  void Upgraded(const std::vector<Ref<EffectView>>& effects, bool saveNow);
  void Save();
  std::string GainText(double gain, const UpgradeCount& count, bool isStone) const;
  std::string ValueText() const;

  Ref<UpgradeTabGrowth> parent;
  float saveTime = 0;
  UpgradeCount coinCount, stoneCount;
  BigInteger coinPrice;
  int64_t stonePrice = 0;
  BigInteger attr;  // combat power before what isn't saved yet
};
