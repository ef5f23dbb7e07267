/*
 * Shows a row of day cells and pays the one that is due. ShowPop creates a cell for each
 * attendance row of set 0, and each cell reads its look from two shared values: attDay, the last
 * day claimed, and bAttR, which blocks a further claim while it is set. A claim moves both on,
 * saves, and redraws the cell.
 */
#include "dialogs/growth/AttendancePop.h"

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

void AttendancePopItem::Awake() {
  // The button's own handlers are dropped so that a press claims the day. OnClickGetReward still
  // opens the reward's info when nothing is due.
  auto& press = rewardUI->Get<Button>()->onClick;  // it covers most of the cell
  press.Clear();
  press.Add(this, [this] { OnClickGetReward(); });
  // The lambda reads data, so SetData must have run before the day changes.
  if (auto* game = GameManager::Instance())
    game->DayTransitionDelegate.Add(this, [this] { SetData(*data); });
}

// Keeps a pointer to the row, which must outlive the cell. With attDay at 3, days 1 to 3 are done
// and day 4 is active, unless bAttR is set.
void AttendancePopItem::SetData(const AttendanceData& row) {
  data = &row;
  const TimeData& time = *Data().time;
  rewardUI->SetData(
      std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_amount));
  LanguageManager::SetText(
      dayText.get(), StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_DAY), row.day));
  doneObj->SetActive(row.day <= time.attDay);
  activeObj->SetActive(!time.bAttR && row.day == time.attDay + 1);
  specialFlag->SetActive(row.highlight != 0);
  vipText->object->Parent()->SetActive(row.v_point > 0);
  vipText->text = "+" + std::to_string(row.v_point);
}

void AttendancePopItem::OnClickGetReward() {
  PlayClick();
  TimeData& time = *Data().time;
  // Only the day right after the last claimed one pays, so days can't be skipped or taken twice.
  if (time.bAttR || data->day != time.attDay + 1) return rewardUI->OnClickInfo();
  time.bAttR = true;
  time.attDay = data->day;
  RewardList rewards{
      std::make_shared<RewardData>(data->reward_type, data->reward_key, data->reward_amount)};
  if (data->v_point > 0)
    rewards.push_back(std::make_shared<RewardData>(RewardType::VPOINT, 0, data->v_point));
  const DataType changed = RewardManager::SaveRewards(rewards, CurrencyLocation::ATTENDANCE);
  MissionManager::ReportMission(GuideMissionType::GET_ATTENDANCE, 1);
  // Time holds the claim itself, so it is saved along with whatever the rewards touched.
  Data().SaveData(changed | DataType::Time | DataType::User);
  GameManager::RefreshUI();
  SetData(*data);
  RewardsPop::ShowPop(std::move(rewards), nullptr);
}

AttendancePop* AttendancePop::ShowPop() {
  auto* pop = GetInstantiateComponent<AttendancePop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  GameObject* list = pop->listScrollRect->content->object;
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == 0) pop->itemPrefab.Instantiate<AttendancePopItem>(list)->SetData(row);
  return pop;
}

void AttendancePop::Tick() {
  UEPopup::Tick();
  const auto left = ServerTime::Tommorrow() - ServerTime::UtcNow();
  LanguageManager::SetText(remainTimeText.get(),
                           LanguageManager::GetLeftTimeString(static_cast<int64_t>(left)));
}

UI_CLASS(AttendancePopItem, Component) {
  BIND_FIELDS(rewardUI, dayText, vipText, doneObj, activeObj, specialFlag)
  BIND_HANDLERS(OnClickGetReward)
}
UI_CLASS(AttendancePop, UEPopup) { BIND_FIELDS(listScrollRect, itemPrefab, remainTimeText) }
