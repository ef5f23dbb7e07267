#pragma once

#include <cstdint>

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// Opens a companion's place for keys, before the hero has come as far as it takes.
class HeroesSlotOpenPop : public UEPopup {
 public:
  static HeroesSlotOpenPop* ShowPop(int idx);  // from 0
  void OnClickOpenSlot();
  void OnClickBuySoulStone();  // more keys

  void Tick() override;

  Ref<Text> descText, priceText, keyCountText;

 private:
  int idx = 0;
  int64_t price = 0;
};
