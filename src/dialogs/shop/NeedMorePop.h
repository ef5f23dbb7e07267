#pragma once

#include <functional>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/BigInteger.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class ShopTabItem;

// Opened in place of an action that can't be paid: says what is missing, how it is to be had, and
// leads there. It never spends anything.
class NeedMorePop : public UEPopup {
 public:
  struct Kind;
  static NeedMorePop* Open(const Kind& kind);
  void OnClickMove(int route);

  Ref<Image> iconImage;
  Ref<Text> messageText, tipText;
  std::vector<Ref<GameObject>> moveObjs;
  std::vector<Ref<Text>> moveTexts;
  Ref<GameObject> cardRoot;  // what can be bought on the spot
  Prefab cardPrefab;

 private:
  void Sell(RewardType goods);

  const Kind* kind = nullptr;
};

// By what is missing.
struct NeedMoreJewelPop {
  static NeedMorePop* ShowPop();
};
struct NeedMoreSkillBookPop {
  static NeedMorePop* ShowPop();
};
struct NeedMoreSoulStone {
  static NeedMorePop* ShowPop();
};
struct NeedMoreEgg {
  static NeedMorePop* ShowPop();
};
struct NeedMoreElixir {
  static NeedMorePop* ShowPop();
};
struct NeedMoreGridingStonePop {
  static NeedMorePop* ShowPop();
};
struct NeedMoreRebirthStonePop {
  static NeedMorePop* ShowPop();
};
struct NeedMoreInvenPop {
  static NeedMorePop* ShowPop();
};

// Sells the missing coins for jewels; `onBuyJewel` is then told true, and spends what there is.
class NeedMoreGoldPop : public UEPopup {
 public:
  static NeedMoreGoldPop* ShowPop(const BigInteger& requirePrice,
                                  std::function<void(bool)> onBuyJewel);
  void OnClickBuy();
  void OnClickCoinDungeon();
  void OnClickMoveToShop();
  void Tick() override;

  Ref<Text> coimAmountText, buyPriceText, timeText;
  Ref<GameObject> moveToDungeonObj, moveToShopObj;
  Ref<ShopTabItem> shopTabItemCoin;

 private:
  void Buy();

  std::function<void(bool)> onBuyJewel;
  int64_t jewelAmount = 0;
};
