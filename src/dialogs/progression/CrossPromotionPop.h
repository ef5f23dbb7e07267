/*
 * Declares a popup that requests a code through Ask, takes the reply in OnReply together with its
 * network state, and has click handlers for copying and playing.
 */
#pragma once

#include "foundation/ui/UEPopup.h"
#include "server/NetworkState.h"

namespace engine {
class Text;
}
struct CrossPromotionCodeData;

// The player's own code for the partner game.
class CrossPromotionPop : public UEPopup {
 public:
  static CrossPromotionPop* ShopPop();
  void OnClickCopyCoupon();
  void OnClickPlay();

  Ref<Text> couponText;
  Ref<GameObject> copyBtnObj;

 private:
  void Ask(bool create);
  void OnReply(NetworkState state, const CrossPromotionCodeData* data, bool created);
  std::string couponCode;
};
