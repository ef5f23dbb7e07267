#include "hud/GuideMissionUI.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/records/GuideMissionData.h"
#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/STweens.h"
#include "hud/GameUI.h"
#include "hud/RewardUI.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kFirstWeaponMission = 10002;  // the only one whose chest may hold weapons

GuideMissionData* Mission() {
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded() || !data->user->guideMission) return nullptr;
  auto* mission = data->user->guideMission.get();
  return mission->metaData ? mission : nullptr;
}

bool IsLast(const GuideMissionData& mission) {
  const auto& rows = SpecDataManager::Instance()->GuideMissions();
  return std::none_of(rows.begin(), rows.end(),
                      [&](const auto& row) { return row.id > mission.id; });
}

}  // namespace

void GuideMissionUI::Start() {
  if (auto* missions = MissionManager::Instance())
    missions->OnMissionUpdated.Add(this, [this] { Refresh(); });
}

void GuideMissionUI::SetData() {
  const auto* mission = Mission();
  const auto* game = InGameManager::Instance();
  const bool shown = mission && game && game->gameType == GameType::Stage &&
                     !(mission->IsDone() && IsLast(*mission));
  object->SetActive(shown);
  if (!shown) return;
  const auto& row = *mission->metaData;
  const bool done = mission->IsDone();
  const std::string goal =
      row.type == GuideMissionType::REACH_REBIRTH_STAGE
          ? DataManager::Instance()->GetStageText(mission->Max() - 1, true, false, false,
                                                  /*isSafeUIColor=*/true)
          : std::to_string(mission->Max());
  titleText->text = row.GetName() + " (" + std::to_string(mission->Count()) + "/" +
                    std::to_string(mission->Max()) + ")";
  descText->text = StringUtil::Format(row.GetDesc(), goal);
  rewardUI->SetData(
      std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count));
  SetShown(guideBtnobj, !done);
  SetShown(getBtnobj, done);
  SetShown(onFxObj, done);
  // The first mission teaches what the button is for; later that is needed for a hidden menu only.
  const bool isFirst = mission->id == SpecDataManager::Instance()->GuideMissions().front().id;
  SetShown(arrowGuideObj,
           !done && !isGuiding && (isFirst || row.type == GuideMissionType::GET_ATTENDANCE));
  if (!isShowing && done) Show();
}

void GuideMissionUI::Show() {
  tweenPosX->Begin(hideDistance, 0);
  isShowing = true;
}

void GuideMissionUI::Hide() {
  tweenPosX->Begin(0, hideDistance);
  isShowing = false;
}

void GuideMissionUI::OnClickBody() {
  PlayClick();
  if (isShowing)
    Hide();
  else
    Show();
}

void GuideMissionUI::OnClickGuide() {
  PlayClick();
  MissionManager::ShowMissionGuide();
  SetShown(arrowGuideObj, false);
  isGuiding = true;
}

void GuideMissionUI::OnClickGet() {
  PlayClick();
  const auto* mission = Mission();
  if (!mission || !mission->IsDone()) return;
  isGuiding = false;
  GetReward();
}

void GuideMissionUI::GetReward() {
  const auto reward = rewardUI->Data();
  auto& data = *DataManager::Instance();
  RewardList rewards{reward};
  if (reward->reward_type == RewardType::CHEST)
    rewards = RewardManager::OpenChest(
        reward->reward_key, 1, data.user->guideMission->id == kFirstWeaponMission, false, 0, false);
  for (auto& won : rewards) {
    const auto* row = won->reward_type == RewardType::EQUIP && !won->equipment
                          ? SpecDataManager::Instance()->GetEquipmentMetaData(won->reward_key)
                          : nullptr;
    if (row) won->equipment = std::make_shared<EquipmentData>(row);
  }
  const DataType changed = RewardManager::SaveRewards(rewards, CurrencyLocation::GUIDE_MISSION);
  if (reward->reward_type == RewardType::JEWEL) {
    if (auto* screen = GameUI::Instance())
      screen->ShowJewelAddFx(3, rewardUI->object->Position(), false);
  } else {
    RewardsPop::ShowPop(rewards, nullptr);
  }
  MissionManager::ChangeToNextMission();
  // Runes, companions or tickets may be among the rewards.
  data.SaveData(DataType::User | DataType::Hero | DataType::Equipment | changed);
  GameManager::RefreshUI();
}

UI_CLASS(GuideMissionUI, Component) {
  BIND_FIELDS(titleText, descText, rewardUI, guideBtnobj, getBtnobj, arrowGuideObj, onFxObj,
              tweenPosX, hideDistance)
  BIND_HANDLERS(OnClickBody, OnClickGuide, OnClickGet)
}
