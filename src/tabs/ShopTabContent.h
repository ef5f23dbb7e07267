#pragma once

#include <functional>
#include <vector>

#include "data/spec/PurchaseProductID.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "tabs/TabContent.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
class UETabButton;

// A product and how it is sold.
struct ShopOffer {
  enum Kind {
    Parcel,        // its goods come by mail
    FreeJewel,     // one a day
    Boost,         // double coins and experience for a while
    FreeBoost,     // shown by the guide
    Subscription,  // jewels on seven days
    Coins,         // for jewels
    Dialog,        // sold in a window of its own
    Golden,        // a pack of the week, paid at once
    Locked,        // until the player has grown
    Nothing        // a place for packs of a season, while there is none
  };
  PurchaseProductID id{};
  Kind kind = Parcel;
  bool isDone = false;  // until tomorrow, or for good
};

class ShopTabItem : public UEListComponent {
 public:
  void SetData(const ShopOffer& shown);
  void OnClickBuy();

  std::function<void()> onSold;
  Ref<RewardUI> rewardUI;
  Ref<Text> nameText, descText, priceText, bonusText, vipText, lockedText;
  Ref<Image> jewelImage;
  Ref<GameObject> buyButtonObj, doneButtonObj, guideArrowBtnObj, bonusObj, vipObj, redDotObj;

 private:
  void Buy();
  ShopOffer offer;
};

// The shop: packs that are sold once, those of the day, and currencies.
class ShopTabContent : public TabContent {
 public:
  void Refresh() override;
  void OnShow() override;
  void OnClickChangeTab(int tab);
  void OnClickOfferwall();
  static std::vector<ShopOffer> OffersOf(int tab);

  std::vector<Ref<UETabButton>> tabBtns;
  Ref<GameObject> freeJewelRedDot, freePackRedDot, guideArrowBtnObj, offerwallBtnObj;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;

 private:
  void UpdateData();
  int curTab = 0;
  std::vector<ShopOffer> offers;
};
