#pragma once

#include "dialogs/road/AutoNpcPop.h"

// A dungeon that the helper enters.
class AutoDungeonPop : public AutoNpcPop {
 public:
  static inline Ref<AutoDungeonPop> Instance;  // the open one
  static AutoDungeonPop* ShowPop(const std::shared_ptr<NpcData>& data, DungeonType type);

 private:
  void Begin() override;

  DungeonType type = DungeonType::NONE;
};
