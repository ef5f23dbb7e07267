#pragma once

#include "foundation/ui/UEPopup.h"
#include "network/NetworkState.h"

namespace engine {
class Text;
}
struct CrossPromotionCodeData;

// The player's own code for the partner game. While it is open the maker's other games are shown
// below, if there are any.
class CrossPromotionPop : public UEPopup {
 public:
  static CrossPromotionPop* ShopPop();
  void OnClickCopyCoupon();
  void OnClickPlay();
  void OnClickWatch();
  void Tick() override;
  void OnDestroy() override;

  Ref<Text> couponText;
  Ref<GameObject> copyBtnObj, watchBtnObj;

 private:
  void Ask(bool create);
  void OnReply(NetworkState state, const CrossPromotionCodeData* data, bool created);
  std::string couponCode;
  bool hasAskedForBanner = false;
};
