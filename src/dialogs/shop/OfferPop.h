#pragma once

#include <functional>
#include <string>
#include <vector>

#include "dialogs/shop/BuyProduct.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"
#include "rules/RewardManager.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class HeroUI;
class RewardUI;

// A product on a card of its own: what is in it, and its price.
struct Offer {
  enum State { OnSale, Locked, Bought };
  std::string product;  // the store's id
  RewardList goods;
  OnBought onBought;  // pays the goods, or tells where they are
  std::string name, desc;
  State state = OnSale;
  std::function<void()> preview = {};  // of what may be drawn
};

class OfferCard : public Component {
 public:
  void SetData(const Offer& offer);
  void OnClickBuy() { onBuy(); }

  void OnClickPreview() { onPreview(); }

  std::function<void()> onBuy, onPreview;
  Ref<Text> nameText, descText, priceText, lockedPriceText;
  Ref<GameObject> buyBtnObj, buyDimBtnObj, doneObj, goodsRoot, previewBtnObj;
  Prefab goodsPrefab;
};

// The window of every offer. What it sells is told by whoever opens it; see Packages.h.
class OfferPop : public UEPopup {
 public:
  using MakeOffers = std::function<std::vector<Offer>()>;  // asked again after each purchase
  struct Head {
    std::string title, desc;
    int64_t end = 0;         // when the offer runs out; 0: it doesn't
    bool closesOnce = true;  // bought
    int wornSet = 0;         // a hero shows what it looks like
  };

  static OfferPop* Open(const Head& head, MakeOffers make);
  // An offer with the row's own name, description and VIP points.
  static Offer ForRow(int product, RewardList goods);
  void Refresh();  // closes when nothing is left
  void Tick() override;

  Ref<Text> headText, remainTimeText;
  Ref<GameObject> timeObj;
  Ref<HeroUI> heroUI;
  Ref<ScrollRect> cardScroll;
  Prefab cardPrefab;

 private:
  void Buy(const Offer& offer);

  Head head;
  MakeOffers make;
};
