#include "rules/MissionManager.h"

#include "data/records/GuideMissionData.h"
#include "data/records/UserData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/MembershipIAPPop.h"
#include "foundation/scheduling/Run.h"
#include "hud/ButtonUI.h"
#include "hud/CoinBonus.h"
#include "hud/GameUI.h"
#include "hud/NotiUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/VeskEvent.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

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

void GuideToTab(GameTab tab) {
  if (auto* tabs = TabUI::Instance()) tabs->ShowTabBtnGuide(tab);
}

void GuideToButton(void (ButtonUI::*show)()) {
  if (auto* buttons = ButtonUI::Instance()) (buttons->*show)();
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
  if (auto* notices = NotiUI::Instance()) notices->Show(mission);
  if (auto* events = AppEventManager::Instance())
    events->LogGuideMissionCompleteData(DataManager::Instance()->time->accPT, mission.id);
  if (const int step = ProgressStep(*mission.metaData)) VeskEvent::ReportProgress(step);
  if (mission.metaData->type == M::CHECK_COLLECTION)
    Run::After(0.3f, [] { MembershipIAPPop::ShowPop(); });
}

void MissionManager::Tick() {
  GuideMissionData* mission = Current();
  if (!mission || mission->metaData->type != M::REACH_REBIRTH_STAGE) return;
  const int best = DataManager::Instance()->user->bestStage;
  if (best <= mission->c) return;
  const bool wasDone = mission->IsDone();
  mission->c = best;
  if (!wasDone && mission->IsDone()) Complete(*mission);
  RaiseUpdated();
}

void MissionManager::ShowMissionGuide() {
  const GuideMissionData* mission = Current();
  if (!mission) return;
  if (auto* missions = Instance()) missions->CurGuideMission = mission->metaData->type;
  switch (mission->metaData->type) {
    case M::UPGRADE_STATS:
    case M::UPGRADE_STATS_STONE:
    case M::CLEAR_STAGE:  // a stronger hero gets there sooner
    case M::REACH_REBIRTH_STAGE:
    case M::KILL_MINIONS:
      return GuideToTab(GameTab::UPGRADE);
    case M::AUTO_EQUIP:
    case M::LEVELUP_EQUIPMENT:
    case M::TAMPERING_EQUIP:
      return GuideToTab(GameTab::INVEN);
    case M::UPGRADE_SKILL:
      return GuideToTab(GameTab::SKILL);
    case M::EQUIP_RUNE:
      return GuideToTab(GameTab::RUNE);
    case M::CHECK_SHOP_TICKET:
      return GuideToTab(GameTab::SHOP);
    case M::GET_ATTENDANCE:
      return GuideToButton(&ButtonUI::ShowAttendanceGuide);
    case M::UPGRADE_MASTERY:
      return GuideToButton(&ButtonUI::ShowMasteryGuide);
    case M::CLEAR_COIN_DUNGEON:
    case M::CLEAR_EQUIP_DUNGEON:
    case M::CLEAR_EXP_DUNGEON:
      return GuideToButton(&ButtonUI::ShowDungeonGuide);
    case M::GET_QUEST_REWARD:
      return GuideToButton(&ButtonUI::ShowQuestGuide);
    case M::GET_ACHIEVEMNET_REWARD:
      return GuideToButton(&ButtonUI::ShowAchievementGuide);
    case M::OPEN_CHEST:
      return GuideToButton(&ButtonUI::ShowChestGuide);
    case M::CHANGE_CAMERA_OPTION:
      return GuideToButton(&ButtonUI::ShowSettingGuide);
    case M::TRY_CHALLENGE_TREASURE:
    case M::TRY_CHALLENGE_BOSS:
    case M::TRY_CHALLENGE_TOWER:
      return GuideToButton(&ButtonUI::ShowChallengeGuide);
    case M::CHECK_COLLECTION:
      return GuideToButton(&ButtonUI::ShowCollectionGuide);
    case M::USE_SKILL:
      if (auto* skills = SkillUI::Instance()) skills->ShowUseSkillGuide();
      return;
    case M::USE_AUTO_SKILL:
      if (auto* skills = SkillUI::Instance()) skills->ShowAutoGuide();
      return;
    case M::GET_COIN_BONUS:
      if (auto* bonus = CoinBonus::Instance()) bonus->ShowGuideObj();
      return;
    case M::PINCH_ZOOM:
      if (auto* screen = GameUI::Instance()) screen->OnOffPinchZoomGuide(true);
      return;
    default:
      return;
  }
}

void MissionManager::ChangeToNextMission() {
  const GuideMissionData* mission = Current();
  if (!mission) return;
  const auto& spec = *SpecDataManager::Instance();
  int last = 0;
  for (const auto& row : spec.GuideMissions()) last = std::max(last, row.id);
  if (mission->id >= last) return;
  if (const auto* next = spec.GetGuideMissionMetaData(mission->id + 1))
    DataManager::Instance()->user->guideMission = std::make_shared<GuideMissionData>(next);
  else
    LogError("there is no guide mission after " + std::to_string(mission->id));
}

bool MissionManager::CanUseContents(GuideMissionType type) {
  const GuideMissionData* mission = Current();
  if (!mission) return true;
  for (const auto& row : SpecDataManager::Instance()->GuideMissions())
    if (row.type == type) return mission->id >= row.id;
  return true;  // no mission ever opens it
}
