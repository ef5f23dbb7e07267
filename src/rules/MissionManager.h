#pragma once

#include "data/spec/Kinds.h"
#include "foundation/core/GameObjectSingleton.h"

struct GuideMissionData;

// The chain of guide missions, which also opens the game's contents one by one.
class MissionManager : public GameObjectSingleton<MissionManager> {
 public:
  Event<> OnMissionUpdated;
  static inline Event<const GuideMissionData&> MissionDone;
  GuideMissionType CurGuideMission = GuideMissionType::NONE;  // the one that is pointed at

  static void ReportMission(GuideMissionType type, int count);
  static void ShowMissionGuide();
  static void ChangeToNextMission();  // the last one stays
  static bool CanUseContents(GuideMissionType type);
  static bool CanUseContents(int type) {
    return CanUseContents(static_cast<GuideMissionType>(type));
  }

  void Tick() override;

 private:
  static void Complete(const GuideMissionData& mission);
};
