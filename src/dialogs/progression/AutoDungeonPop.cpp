#include "dialogs/progression/AutoDungeonPop.h"

#include "foundation/core/NotBuilt.h"

AutoDungeonPop* AutoDungeonPop::ShowPop(const std::shared_ptr<NpcData>&, DungeonType) {
  NotBuilt("counts down to a dungeon");
  return nullptr;
}
