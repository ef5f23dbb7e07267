#pragma once

#include <vector>

#include "engine/math/BigInteger.h"
#include "tabs/TabContent.h"
#include "tabs/growth/UpgradeTabItem.h"

// The growth stats, and how many levels a press buys.
class UpgradeTabGrowth : public Component {
 public:
  void InitItems();
  void Refresh();
  void Upgraded();  // by a row
  void OnClickChangeGoldBase();
  void OnClickChangeStoneBase();
  void OnClickResetStoneUpgrade();

  void Start() override;
  void OnEnable() override;

  std::vector<Ref<UpgradeTabItem>> items;
  Ref<GameObject> stonTabObj;  // the selector for stones
  Ref<Text> coinCountText, stoneCountText;
  Ref<GameObject> rechargeBtnObj, freeObject;  // the reset, and that it is free

 private:
  void DoResetStoneUpgrade(bool isFree);
  void UpdateMarks();

  size_t baseCoinCountIdx = 0, baseStoneCountIdx = 0;
  UpgradeCount coinCount, stoneCount;
};

// Coins and rebirth stones make the hero stronger.
class UpgradeTabContent : public TabContent {
 public:
  void Init() override { growthContent->InitItems(); }
  void Refresh() override;
  void OnShow() override;
  void OnHide() override;
  void OnClickHeroesMimic();

  Ref<UpgradeTabGrowth> growthContent;
  Ref<GameObject> heroesMimicObj;  // the way to the companions' chest
};
