/*
 * Lists the days of an attendance set and pays them out one at a time, for the daily dialog and
 * for the one of returning players. The base builds an item for each day of the set and refreshes
 * them; a derived class supplies the time left and GetRecord, which points into the saved data.
 * Items read and write through those pointers, so there is no second copy of the progress to keep
 * in step. A claim advances the day, and the next one must wait until the taken flag is cleared.
 */
#include "dialogs/events/EventComebackAttendancePop.h"

#include <algorithm>

#include "data/records/TimeData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/AppEventManager.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"

void EventAttendancePopItem::SetData(EventAttendanceBase* dialog, const AttendanceData& row) {
  parent = dialog;
  // Only the address is kept, so the table row must outlive the item.
  data = &row;
  rewardUI->SetData(
      std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_amount));
  LanguageManager::SetText(
      dayText.get(), StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_DAY), row.day));
  Refresh();
}

void EventAttendancePopItem::Refresh() {
  const auto record = parent->GetRecord();
  // With day at 2 and taken off, item 3 can be claimed; after that day is 3, and item 4 stays shut
  // while taken is on.
  const bool isToday = !*record.taken && *record.day + 1 == data->day;
  getBtnObj->SetActive(isToday);
  activeObj->SetActive(isToday);
  doneObj->SetActive(data->day <= *record.day);
}

void EventAttendancePopItem::OnClickGetReward() {
  PlayClick();
  const auto record = parent->GetRecord();
  // Tested again on the press, as the record may have changed since the last Refresh.
  if (*record.taken || *record.day + 1 != data->day) return;
  *record.taken = true;
  *record.day = data->day;
  // The record already holds the claim at this point, and record.saved tells PayRewards which data
  // it belongs to.
  PayRewards(RewardManager::GetReward(rewardUI->Data()), CurrencyLocation::ATTENDANCE,
             record.saved);
  parent->OnClaimed(data->day);
  parent->Refresh();
}

int EventAttendanceBase::LastDay(int set) {
  // Stays 0 for a set without rows, and then no day count from 0 up is below it, so nothing is
  // listed.
  int last = 0;
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == set) last = std::max(last, row.day);
  return last;
}

void EventAttendanceBase::Open(int set) {
  PlaySound(SoundFX::sfx_popup);
  Show(DEFAULT_TWEEN_DURATION, true);
  for (const auto& row : SpecDataManager::Instance()->Attendances())
    if (row.set_id == set)
      itemPrefab.Instantiate<EventAttendancePopItem>(listObj.get())->SetData(this, row);
}

void EventAttendanceBase::Refresh() {
  for (auto* child : listObj->Children())
    if (auto* item = child->Get<EventAttendancePopItem>()) item->Refresh();
}

void EventAttendanceBase::Tick() {
  UEPopup::Tick();
  // A claim turns the flag too, so it brings one more refresh here.
  if (*GetRecord().taken != wasTaken) {  // a new day has begun
    wasTaken = *GetRecord().taken;
    Refresh();
  }
  LanguageManager::SetText(remainTimeText.get(), LanguageManager::GetLeftTimeString(SecondsLeft()));
}

EventAttendancePop* EventAttendancePop::ShowPop() {
  auto* pop = GetInstantiateComponent<EventAttendancePop>();
  if (pop) pop->Open(kSet);
  return pop;
}
bool EventAttendancePop::HasReward() {
  return !Data().time->bAttER && Data().time->attED < LastDay(kSet);
}
// Stays true after today's claim, unlike HasReward: with a last day of 7, it ends when attED
// reaches 7.
bool EventAttendancePop::IsListed() { return Data().time->attED < LastDay(kSet); }
EventAttendanceBase::Record EventAttendancePop::GetRecord() const {
  TimeData& time = *Data().time;
  return {&time.attED, &time.bAttER, DataType::Time};
}
int64_t EventAttendancePop::SecondsLeft() const {
  return static_cast<int64_t>(ServerTime::Tommorrow() - ServerTime::UtcNow());
}

EventComebackAttendancePop* EventComebackAttendancePop::ShowPop() {
  // GetRecord and SecondsLeft dereference comebackEvent, so the dialog may not open without it.
  auto* pop =
      Data().comebackEvent ? GetInstantiateComponent<EventComebackAttendancePop>() : nullptr;
  if (pop) pop->Open(kSet);
  return pop;
}
void EventComebackAttendancePop::ReservePopup() { QueueOffer(QueuedOffer::ComebackAttendance); }
bool EventComebackAttendancePop::IsListed() {
  const auto& event = Data().comebackEvent;
  return event && event->IsComebackEvent() && event->attDate < LastDay(kSet);
}
bool EventComebackAttendancePop::HasReward() {
  // IsListed goes first because it tests comebackEvent for null.
  return IsListed() && !Data().comebackEvent->isAttRewarded;
}
EventAttendanceBase::Record EventComebackAttendancePop::GetRecord() const {
  ComebackEventData& event = *Data().comebackEvent;
  return {&event.attDate, &event.isAttRewarded, DataType::Comeback};
}
int64_t EventComebackAttendancePop::SecondsLeft() const {
  // Held at 0 for the case that the event ends while the dialog is open.
  return std::max<int64_t>(0, Data().comebackEvent->GetLeftEventTime());
}
void EventComebackAttendancePop::OnClaimed(int day) {
  if (auto* events = AppEventManager::Instance()) events->LogGetComebackAttendanceReward(day);
}

UI_CLASS(EventAttendancePopItem, Component) {
  BIND_FIELDS(rewardUI, dayText, getBtnObj, activeObj, doneObj)
  BIND_HANDLERS(OnClickGetReward)
}
UI_CLASS(EventAttendanceBase, UEPopup) { BIND_FIELDS(listObj, itemPrefab, remainTimeText) }
UI_CLASS(EventAttendancePop, EventAttendanceBase) {}
UI_CLASS(EventComebackAttendancePop, EventAttendanceBase) {}
