#pragma once

#include <memory>

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"

struct EquipmentData;
struct NpcData;

// The camp's helpers, who level equipment and play dungeons while the player looks on.
class NpcManager : public GameObjectSingleton<NpcManager> {
 public:
  static bool IsEquipAuto() { return IsOn(NpcType::EQUIPMENT); }
  static bool IsDungeonAuto() { return IsOn(NpcType::DUNGEON); }
  static bool IsRebirthAuto() { return IsOn(NpcType::REBIRTH); }
  static bool PlayDungeonAuto();  // true: its countdown is open
  static void RebirthAuto();

  void Tick() override;

  float checkTime = 5;
  int equipPerLap = 20;
  float accTime = 0;

 private:
  static bool IsOn(NpcType type);
  bool WaitsForPlayer();
  void CheckNpc();
  void LevelUpEquipAuto();
  Routine LevelUpEquipment(std::shared_ptr<NpcData> data);
  bool TryLevelUpEquipment(EquipmentData& target, EquipmentType type, NpcData& data);

  float waited = 0;
};
