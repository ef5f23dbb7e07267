#pragma once

#include <memory>
#include <vector>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class RewardUI;
struct RebirthShopItem;

class RebirthShopPopItem : public Component {
 public:
  // Jewels keep their price, masteries lower all others.
  static int PriceOf(const RebirthShopItem& item, float discount);
  void SetData(const std::shared_ptr<RebirthShopItem>& item);
  void OnClickBuy();

  Ref<RewardUI> rewardUI;
  Ref<Text> title, price;
  Ref<Image> priceImage;
  Ref<GameObject> buyObj, dimmedBtn;

 private:
  int Price() const;
  void GetReward();
  std::shared_ptr<RebirthShopItem> data;
};

// Things that were left in past lives, mostly for rebirth stones. New ones come for free, for a
// video and for tickets of the rebirth's helper; the free ways come back after a while.
class RebirthShopPop : public UEPopup {
 public:
  static RebirthShopPop* ShowPop(bool isCamp = false);
  void OnClickRefreshFree();
  void OnClickRefresh();
  void OnClickRefreshByToken();
  void Tick() override;

  std::vector<Ref<RebirthShopPopItem>> items;
  Ref<Text> shopRemainTime, refresTokenText, ticketText;
  Ref<GameObject> refreshFreeBtn, refreshAdBtn, refreshByAdBtnDimmObj, refreshTokenBtn, ticketObj;

 private:
  static void CheckPeriod();  // begins a new one after the last
  bool isCamp = false;        // with all ways to renew the goods; the other closes with its period
  void InitData();
  void Renew();
};
