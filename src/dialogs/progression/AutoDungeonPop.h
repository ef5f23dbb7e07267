#pragma once

#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

struct NpcData;

// Counts down to a dungeon that the camp's helper enters.
class AutoDungeonPop : public UEPopup {
 public:
  static inline Ref<AutoDungeonPop> Instance;  // the open one
  static AutoDungeonPop* ShowPop(const std::shared_ptr<NpcData>& data, DungeonType type);
};
