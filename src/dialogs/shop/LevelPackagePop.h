#pragma once

#include "data/spec/PurchaseProductID.h"
#include "dialogs/growth/GoalListPop.h"

// A package that pays jewels at once and with levels reached. Base of the two.
class LevelPassPop : public GoalListPop {
 public:
  void OnClickBuy();

  Ref<Text> headText, vipText, priceText;
  Ref<GameObject> buyBtnObj;

 protected:
  void Open(PurchaseProductID id);

 private:
  std::vector<Goal> GoalsOf(int tab) const override;
  bool IsHinted() const override { return false; }
  bool IsTold() const override { return true; }
  bool KeepsOrder() const override { return true; }
  PurchaseProductID product{};
};

// For the first levels; LevelPackage2Pop goes on from there.
class LevelPackagePop : public LevelPassPop {
 public:
  static LevelPackagePop* ShowPop();
};
