#pragma once

#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class RewardUI;
struct MembershipMetaData;

class MembershipPopItem : public Component {
 public:
  void SetData(const std::string& status, bool isNew);
  Ref<Text> content;
  Ref<GameObject> newObj;
};

// The grades of patrons: what each gives, its free chest and the one that is for sale.
class MembershipPop : public UEPopup {
 public:
  static MembershipPop* Instance() { return instance.get(); }
  static MembershipPop* ShowPop();
  static bool HasBought(const MembershipMetaData& row);

  void Init();  // the player's own grade
  void OnClickLeft() { Turn(-1); }
  void OnClickRight() { Turn(1); }
  void OnClickMyVip();
  void OnClickFree();
  void OnClickSpecial();
  void OnClickPreviewSpecial();
  void OnClickVipShop();

  Ref<Slider> gage;
  Ref<Text> gageText, myVipText, vipTitleText, freeChestText, sbCountText, specialChestText,
      specialPriceText;
  Ref<GameObject> leftBtnObj, rightBtnObj, freeBuyBtnObj, freeDoneBtnObj, freeLockedBtnObj,
      specialBuyBtnObj, specialDoneBtnObj, specialLockedBtnObj, previewSpecialBtnObj,
      buyLockedBtnObj;  // those before it come first
  std::vector<Ref<RewardUI>> rewardUIList;
  Ref<ScrollRect> statusScroll;
  Prefab itemPrefab;

 private:
  void UpdateData();
  void UpdateStatus();
  void Turn(int by);

  const MembershipMetaData* curData = nullptr;
  static inline Ref<MembershipPop> instance;
};
