#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class InputField;
}

// Takes a code; its goods come by mail.
class CouponPop : public UEPopup {
 public:
  static CouponPop* ShowPop();
  void OnClickUseCoupon();

  Ref<InputField> couponText;
};
