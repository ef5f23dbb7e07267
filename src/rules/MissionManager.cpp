#include "rules/MissionManager.h"

#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/SpecDataManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/VeskEvent.h"
#include "rules/store/DataManager.h"

namespace {

using M = GuideMissionType;

// Null before the player is loaded.
GuideMissionData* Current() {
  const auto* data = DataManager::Instance();
  if (!data || !data->user || !data->user->guideMission) return nullptr;
  return data->user->guideMission->metaData ? data->user->guideMission.get() : nullptr;
}

void RaiseUpdated() {
  if (auto* missions = MissionManager::Instance()) missions->OnMissionUpdated();
}

// The milestones that the maker's event service counts; 0: none.
int ProgressStep(const GuideMissionMetaData& row) {
  switch (row.type) {
    case M::GET_ATTENDANCE:
      return 3;
    case M::UPGRADE_SKILL:
      return 4;
    case M::CLEAR_COIN_DUNGEON:
      return 5;
    case M::OPEN_CHEST:
      return 6;
    case M::TRY_CHALLENGE_TOWER:
      return 7;
    case M::REACH_REBIRTH_STAGE:
      switch (row.value) {
        case 60:
          return 8;
        case 100:
          return 9;
        case 200:
          return 10;
        case 300:
          return 11;
        case 400:
          return 12;
      }
      return 0;
    default:
      return 0;
  }
}

}  // namespace

void MissionManager::ReportMission(GuideMissionType type, int count) {
  GuideMissionData* mission = Current();
  if (!mission) return;
  bool hasCompleted = false;
  if (mission->metaData->type == type) {
    const bool wasDone = mission->IsDone();
    mission->c = ToInt32(double(mission->c) + count);
    hasCompleted = !wasDone && mission->IsDone();
  }
  if (hasCompleted) Complete(*mission);
  RaiseUpdated();
}

void MissionManager::Complete(const GuideMissionData& mission) {
  if (auto* missions = Instance()) missions->CurGuideMission = M::NONE;
  if (auto* events = AppEventManager::Instance())
    events->LogGuideMissionCompleteData(Data().time->accPT, mission.id);
  if (const int step = ProgressStep(*mission.metaData)) VeskEvent::ReportProgress(step);
  MissionDone(mission);
}

void MissionManager::Tick() {
  GuideMissionData* mission = Current();
  if (!mission || mission->metaData->type != M::REACH_REBIRTH_STAGE) return;
  const int best = Data().user->GetCheckBestStage();
  if (best <= mission->c) return;
  const bool wasDone = mission->IsDone();
  mission->c = best;
  if (!wasDone && mission->IsDone()) Complete(*mission);
  RaiseUpdated();
}

// Who has taken today's present already would wait for tomorrow's.
static void Begin(const GuideMissionMetaData& row) {
  Data().user->guideMission = std::make_shared<GuideMissionData>(&row);
  if (row.type == M::GET_ATTENDANCE && Data().time->bAttR) Data().user->guideMission->c = row.value;
}

void MissionManager::ChangeToNextMission() {
  const GuideMissionData* mission = Current();
  if (!mission) return;
  const auto& spec = *SpecDataManager::Instance();
  int last = 0;
  for (const auto& row : spec.GuideMissions()) last = std::max(last, row.id);
  if (mission->id >= last) return;
  if (const auto* next = spec.GetGuideMissionMetaData(mission->id + 1))
    Begin(*next);
  else
    LogError("가이드 미션 에러");
}

bool MissionManager::CanUseContents(GuideMissionType type) {
  const GuideMissionData* mission = Current();
  if (!mission) return true;
  for (const auto& row : SpecDataManager::Instance()->GuideMissions())
    if (row.type == type) return mission->id >= row.id;
  return true;  // no mission ever opens it
}
