#pragma once

#include "foundation/ui/UEPopup.h"

// The chests of equipment and companions.
class ChestPop : public UEPopup {
 public:
  static ChestPop* Instance() { return instance.get(); }  // null while it is closed
  static ChestPop* ShowPop(bool isHeroes);                // on the companions' side
  void Refresh();                                         // after a change of the keys

 private:
  static inline Ref<ChestPop> instance;
};
