/*
 * Fills the banner of the guide mission, points the player at the control that serves it, and pays
 * its reward. SetData rereads the current mission and derives the texts, buttons and arrow from
 * it. It runs at each refresh and when OnMissionUpdated fires. The guide button leads to
 * ShowMissionGuide, which picks a tab or button by mission type. The get button leads to
 * GetReward, which has to pay and report before it moves to the next mission, because both use the
 * current one.
 */
#include "hud/GuideMissionUI.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/math/Rotation.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/ButtonUI.h"
#include "hud/CoinBonus.h"
#include "hud/GameUI.h"
#include "hud/RewardUI.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "integrations/SingularManager.h"
#include "modes/road/StageOpenPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

constexpr int kFirstWeaponMission = 10002;  // the only one whose chest may hold weapons

// Null until the user's data is loaded, and also when the mission has no row in the tables. A
// caller that gets a mission can therefore use metaData without a further check.
GuideMissionData* Mission() {
  const auto* data = DataManager::Instance();
  if (!data || !data->user || !data->user->guideMission) return nullptr;
  auto* mission = data->user->guideMission.get();
  return mission->metaData ? mission : nullptr;
}

// Goes by the highest id and not by the place in the table, so the rows may stand in any order.
bool IsLast(const GuideMissionData& mission) {
  const auto& rows = SpecDataManager::Instance()->GuideMissions();
  return std::none_of(rows.begin(), rows.end(),
                      [&](const auto& row) { return row.id > mission.id; });
}

// Does nothing while there is no bar of tabs. NONE is passed to take an earlier hand away.
void GuideToTab(GameTab tab) {
  if (auto* tabs = TabUI::Instance()) tabs->ShowTabBtnGuide(tab);
}

// Takes the guide to show as a pointer to a member, so the check for a missing ButtonUI stands in
// one place.
void GuideToButton(void (ButtonUI::*show)()) {
  if (auto* buttons = ButtonUI::Instance()) (buttons->*show)();
}

}  // namespace

// Sends each type of mission to one place. Types without a case show no hand, though the hand on
// the tabs has been cleared by then.
void MissionManager::ShowMissionGuide() {
  const GuideMissionData* mission = Mission();
  if (!mission) return;
  // IsGuided reads this after a defeat and then holds back its own hint on the tabs.
  if (auto* missions = Instance()) missions->CurGuideMission = mission->metaData->type;
  GuideToTab(GameTab::NONE);  // one hand at a time
  switch (mission->metaData->type) {
    case GuideMissionType::UPGRADE_STATS:
    case GuideMissionType::UPGRADE_STATS_STONE:
    case GuideMissionType::CLEAR_STAGE:  // a stronger hero gets there sooner
    case GuideMissionType::REACH_REBIRTH_STAGE:
    case GuideMissionType::KILL_MINIONS:
      return GuideToTab(GameTab::UPGRADE);
    case GuideMissionType::AUTO_EQUIP:
    case GuideMissionType::LEVELUP_EQUIPMENT:
    case GuideMissionType::TAMPERING_EQUIP:
      return GuideToTab(GameTab::INVEN);
    case GuideMissionType::UPGRADE_SKILL:
      return GuideToTab(GameTab::SKILL);
    case GuideMissionType::EQUIP_RUNE:
      return GuideToTab(GameTab::RUNE);
    case GuideMissionType::CHECK_SHOP_TICKET:
      return GuideToTab(GameTab::SHOP);
    case GuideMissionType::GET_ATTENDANCE:
      return GuideToButton(&ButtonUI::ShowAttendanceGuide);
    case GuideMissionType::UPGRADE_MASTERY:
      return GuideToButton(&ButtonUI::ShowMasteryGuide);
    case GuideMissionType::CLEAR_COIN_DUNGEON:
    case GuideMissionType::CLEAR_EQUIP_DUNGEON:
    case GuideMissionType::CLEAR_EXP_DUNGEON:
      return GuideToButton(&ButtonUI::ShowDungeonGuide);
    case GuideMissionType::GET_QUEST_REWARD:
      return GuideToButton(&ButtonUI::ShowQuestGuide);
    case GuideMissionType::GET_ACHIEVEMNET_REWARD:
      return GuideToButton(&ButtonUI::ShowAchievementGuide);
    case GuideMissionType::OPEN_CHEST:
      return GuideToButton(&ButtonUI::ShowChestGuide);
    case GuideMissionType::CHANGE_CAMERA_OPTION:
      return GuideToButton(&ButtonUI::ShowSettingGuide);
    case GuideMissionType::TRY_CHALLENGE_TREASURE:
    case GuideMissionType::TRY_CHALLENGE_BOSS:
    case GuideMissionType::TRY_CHALLENGE_TOWER:
      return GuideToButton(&ButtonUI::ShowChallengeGuide);
    case GuideMissionType::REBIRTH:
      return GuideToButton(&ButtonUI::ShowRebirthGuide);
    case GuideMissionType::CHECK_COLLECTION:
      return GuideToButton(&ButtonUI::ShowCollectionGuide);
    case GuideMissionType::USE_SKILL:
      if (auto* skills = SkillUI::Instance()) skills->ShowUseSkillGuide();
      return;
    case GuideMissionType::USE_AUTO_SKILL:
      if (auto* skills = SkillUI::Instance()) skills->ShowAutoGuide();
      return;
    case GuideMissionType::GET_COIN_BONUS:
      if (auto* bonus = CoinBonus::Instance()) bonus->ShowGuideObj();
      return;
    case GuideMissionType::PINCH_ZOOM:
      if (auto* screen = GameUI::Instance()) screen->OnOffPinchZoomGuide(true);
      return;
    default:
      return;
  }
}

void GuideMissionUI::Start() {
  if (auto* missions = MissionManager::Instance())
    missions->OnMissionUpdated.Add(this, [this] { Refresh(); });
}

// Works from the records alone apart from isGuiding and isShowing, so it can be called again at
// any time.
void GuideMissionUI::SetData() {
  const auto* mission = Mission();
  const auto* game = InGameManager::Instance();
  const bool shown =
      mission && game && game->mode.isHome && !(mission->IsDone() && IsLast(*mission));
  // When hidden it stops here with the old texts still in place. The rows below can't be filled
  // without a mission.
  object->SetActive(shown);
  if (!shown) return;
  const auto& row = *mission->metaData;
  const bool done = mission->IsDone();
  // A rebirth goal is written as a stage name and counts one less than Max: with a Max of 101 the
  // text is made from stage 100. Other goals are the plain number.
  const std::string goal = row.type == GuideMissionType::REACH_REBIRTH_STAGE
                               ? Data().GetStageText(mission->Max() - 1, true, false, false,
                                                     /*isSafeUIColor=*/true)
                               : std::to_string(mission->Max());
  // Gives for example "Name (3/10)".
  titleText->text = row.GetName() + " (" + std::to_string(mission->Count()) + "/" +
                    std::to_string(mission->Max()) + ")";
  descText->text = StringUtil::Format(row.GetDesc(), goal);
  // The reward is kept in rewardUI, and GetReward takes it from there, so what is paid is what was
  // shown.
  rewardUI->SetData(
      std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count));
  // Just one of the two buttons shows at a time. Tick also reads getBtnobj to learn whether a
  // reward waits.
  SetShown(guideBtnobj, !done);
  SetShown(getBtnobj, done);
  SetShown(onFxObj, done);
  // The first mission teaches what the button is for; later that is needed for a hidden menu only.
  const bool isFirst = mission->id == SpecDataManager::Instance()->GuideMissions().front().id;
  // isGuiding keeps the arrow away after a press, since a refresh would otherwise bring it back
  // before the mission is done.
  SetShown(arrowGuideObj,
           !done && !isGuiding && (isFirst || row.type == GuideMissionType::GET_ATTENDANCE));
  // A folded banner opens by itself for a reward. The test of isShowing keeps the slide from
  // starting again at each refresh. If the player folds it with the reward still waiting, the next
  // refresh opens it again.
  if (!isShowing && done) Show();
}

// An open tab covers it, but for a reward that waits. It rises once the stage's name has gone.
void GuideMissionUI::Tick() {
  constexpr float kAboveTabs = 494;  // from its place, which the layout gives
  const bool waits = TabContent::HasTabContent() && IsShown(getBtnobj) && !StageOpenPop::IsShown();
  // Set in every frame, and only for y, because x belongs to the slide of tweenPosX.
  tweenPosX->Get<RectTransform>()->anchoredPosition.y = waits ? kAboveTabs : 0;
}

// Slides from hideDistance to 0, by default from -552. isShowing changes at once and not at the
// end of the slide, so a quick second click already turns it back.
void GuideMissionUI::Show() {
  tweenPosX->Begin(hideDistance, 0);
  foldImage->object->SetLocalRotation(Euler(0, 0, 180));
  isShowing = true;
}

void GuideMissionUI::Hide() {
  tweenPosX->Begin(0, hideDistance);
  foldImage->object->SetLocalRotation(Euler(0, 0, 0));
  isShowing = false;
}

void GuideMissionUI::OnClickBody() {
  PlayClick();
  if (isShowing)
    Hide();
  else
    Show();
}

// No SetData follows here, so the arrow is hidden by hand. isGuiding then keeps it hidden through
// later refreshes.
void GuideMissionUI::OnClickGuide() {
  PlayClick();
  MissionManager::ShowMissionGuide();
  SetShown(arrowGuideObj, false);
  isGuiding = true;
}

void GuideMissionUI::OnClickGet() {
  PlayClick();
  const auto* mission = Mission();
  // Asks the record again instead of relying on the button being visible, so an unfinished mission
  // can't be paid.
  if (!mission || !mission->IsDone()) return;
  // Cleared before the reward is paid, so that the next mission may show its arrow again.
  isGuiding = false;
  GuideToTab(GameTab::NONE);
  GetReward();
}

namespace {

// Reports the few missions that count as milestones and passes over the others. Mission 10036, for
// instance, matches the second row and sends ReportEvent20 and then EVENT_20. The second report is
// left out when there is no AppEventManager.
void ReportMilestone(int mission) {
  struct Milestone {
    int mission;
    void (*report)();
    CommonEvent event;
  };
  constexpr Milestone kMilestones[] = {
      {10034, SingularManager::ReportEvent15, CommonEvent::EVENT_15},
      {10036, SingularManager::ReportEvent20, CommonEvent::EVENT_20},
      {10038, SingularManager::ReportEvent30, CommonEvent::EVENT_30}};
  if (mission == 10033) SingularManager::CompletedTutorialEvent();
  for (const auto& milestone : kMilestones) {
    if (milestone.mission != mission) continue;
    milestone.report();
    if (auto* events = AppEventManager::Instance()) events->LogCommonEvent(milestone.event);
  }
}

}  // namespace

// Needs a mission and a filled rewardUI. OnClickGet checks that the mission is done; this method
// doesn't.
void GuideMissionUI::GetReward() {
  const auto reward = rewardUI->Data();
  // Has to come before ChangeToNextMission, or the id of the following mission would be reported.
  ReportMilestone(Data().user->guideMission->id);
  RewardList rewards{reward};
  // A chest is opened at once and its contents take its place in the list. For mission 10002 the
  // third argument is true, for the others false.
  if (reward->reward_type == RewardType::CHEST)
    rewards = RewardManager::OpenChest(reward->reward_key, 1,
                                       Data().user->guideMission->id == kFirstWeaponMission, false,
                                       0, false);
  // Equipment that came as a bare key gets its record here, before the list is saved and shown.
  // Items that already have one keep it, and a key without a row stays without a record.
  for (auto& won : rewards) {
    const auto* row = won->reward_type == RewardType::EQUIP && !won->equipment
                          ? SpecDataManager::Instance()->GetEquipmentMetaData(won->reward_key)
                          : nullptr;
    if (row) won->equipment = std::make_shared<EquipmentData>(row);
  }
  // Tells which further kinds of data the rewards touched. They are added to the save below.
  const DataType changed = RewardManager::SaveRewards(rewards, CurrencyLocation::GUIDE_MISSION);
  // Goes by the mission's own reward, so jewels out of a chest are shown in the popup. The 3 is
  // passed whatever the reward's count is.
  if (reward->reward_type == RewardType::JEWEL) {
    if (auto* screen = GameUI::Instance())
      screen->ShowJewelAddFx(3, rewardUI->object->Position(), false);
  } else {
    RewardsPop::ShowPop(rewards, nullptr);
  }
  // Stands before the save so that the new mission is part of it.
  MissionManager::ChangeToNextMission();
  // Runes, companions or tickets may be among the rewards.
  Data().SaveData(DataType::User | DataType::Hero | DataType::Equipment | changed);
  GameManager::RefreshUI();
}

// isShowing and isGuiding are not bound. They start from their defaults and last only as long as
// the component.
UI_CLASS(GuideMissionUI, Component) {
  BIND_FIELDS(titleText, descText, rewardUI, guideBtnobj, getBtnobj, arrowGuideObj, onFxObj,
              foldImage, tweenPosX, hideDistance)
  BIND_HANDLERS(OnClickBody, OnClickGuide, OnClickGet)
}
