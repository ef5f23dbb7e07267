#pragma once

#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
class NpcUI;
struct NpcData;

// Counts down to a dungeon that the camp's helper enters.
class AutoDungeonPop : public UEPopup {
 public:
  static inline Ref<AutoDungeonPop> Instance;  // the open one
  static AutoDungeonPop* ShowPop(const std::shared_ptr<NpcData>& data, DungeonType type);
  void OnClickEnter();
  void OnClickCancel();  // the helper rests from now on
  void Tick() override;

  Ref<Text> dungeonNameText, timeLeftText, tokenText;
  Ref<NpcUI> npcUI;

 private:
  std::shared_ptr<NpcData> data;
  DungeonType type = DungeonType::NONE;
  float leftTimeSec = 6;
};
