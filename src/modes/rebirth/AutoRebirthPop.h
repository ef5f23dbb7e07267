#pragma once

#include "dialogs/road/AutoNpcPop.h"

// A rebirth that the helper begins.
class AutoRebirthPop : public AutoNpcPop {
 public:
  static inline Ref<AutoRebirthPop> Instance;  // the open one
  static AutoRebirthPop* ShowPop(const std::shared_ptr<NpcData>& data);

 private:
  void Begin() override;
};
