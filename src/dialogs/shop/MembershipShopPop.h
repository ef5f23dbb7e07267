#pragma once

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class RewardUI;
struct MembershipShopMetaData;

class MembershipShopPopItem : public Component {
 public:
  void SetData(const MembershipShopMetaData& row);
  void Refresh();
  void OnClickBuy();
  static int PriceOf(const MembershipShopMetaData& row, int grade);  // cheaper for higher grades

  Ref<RewardUI> rewardUI;
  Ref<Text> title, price, salePrice, dimedText;
  Ref<GameObject> lockedObj, buyObj, doneObj, saleObj;

 private:
  void Buy();
  const MembershipShopMetaData* data = nullptr;
};

// Goods for jewels, each once a day, for patrons of some grade.
class MembershipShopPop : public UEPopup {
 public:
  static MembershipShopPop* ShowPop();  // the open one, if there is
  void Refresh();

  Ref<Text> lvText;
  Ref<Slider> gage;
  std::vector<Ref<Text>> TopVipTexts;  // where it gets cheaper
  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;

 private:
  static inline Ref<MembershipShopPop> instance;
};
