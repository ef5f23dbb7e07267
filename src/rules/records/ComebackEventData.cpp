/*
 * Times a returning player's event and walks its quest chain one step at a time. Construction
 * fixes the start, derives both end times and picks the opening quest; UpdateSpecData() later
 * rebinds the spec rows and the quest. The step checks read curQuestData, which
 * NextComebackQuest() moves on.
 */
#include "data/records/progress/ComebackEventData.h"

#include <algorithm>

#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "integrations/AppEventManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int64_t kDay = 86400;

int64_t Now() { return static_cast<int64_t>(ServerTime::NowSeconds()); }

// The days between a date number (yyyymmdd) and today.
int DaysSince(int dateNumber) {
  // 20240309 splits into 2024, 3 and 9; the number 0 holds no date and gives 0 days.
  if (dateNumber == 0) return 0;
  const DateTime day = DateTime::Of(dateNumber / 10000, dateNumber / 100 % 100, dateNumber % 100);
  return static_cast<int>((ServerTime::UtcNow().Date() - day) / kDay);
}

}  // namespace

ComebackEventData::ComebackEventData(const ComebackEventMetaData* row)
    : id(row->id), startTime(Now()) {
  metaData = row;
  SetEnds();
  sleepDay = DaysSince(Data().UserTimeData()->latLogin);
  ResetComebackQuest();
}

void ComebackEventData::SetEnds() {
  // passTimeGap lengthens the event alone; the buff's end ignores it.
  endTime = startTime + passTimeGap + metaData->duration * kDay;
  buffEndTime = startTime + metaData->buff_duration * kDay;
}

void ComebackEventData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetComebackEventMetaData(id);
  if (!metaData) return;
  for (auto& reward : passRewards) reward->UpdateSpecData();
  // Set by the first refresh, which adds the time since the start to the event's end. The minimum
  // of 1 keeps a later refresh from setting it again.
  if (passTimeGap == 0) passTimeGap = std::max<int64_t>(1, Now() - startTime);
  SetEnds();

  if (!curQuestData) {
    ResetComebackQuest();
    return;
  }
  // The step is one of the player's quests, not a copy of it.
  for (const auto& quest : Data().Quests()) {
    if (quest->id != curQuestData->id) continue;
    curQuestData = quest;
    break;
  }
  curQuestData->UpdateSpecData();
}

int64_t ComebackEventData::GetLeftEventTime() const { return endTime - Now(); }
int64_t ComebackEventData::GetLeftBuffTime() const { return buffEndTime - Now(); }

// Step 0 takes the first quest of the set in the player's list order, whatever its step_key.
std::shared_ptr<QuestData> ComebackEventData::ChainQuest(int step) const {
  for (const auto& quest : Data().Quests()) {
    const QuestMetaData* row = quest->metaData;
    if (row && row->set_id == metaData->quest_set_id && row->term == QuestTerm::EVENT &&
        row->type == QuestType::QUEST && (step == 0 || row->step_key == step))
      return quest;
  }
  return nullptr;
}

void ComebackEventData::ResetComebackQuest() { curQuestData = ChainQuest(0); }

bool ComebackEventData::NextComebackQuest() {
  if (!curQuestData || !curQuestData->metaData) return false;
  // Logged before the switch, so it names the quest being left, even when no next step exists.
  if (auto* events = AppEventManager::Instance())
    events->LogReturnJourneyQuest(curQuestData->metaData->id,
                                  metaData->duration * kDay - GetLeftEventTime(), sleepDay);
  auto next = ChainQuest(curQuestData->metaData->step_key + 1);
  if (!next) return false;
  curQuestData = std::move(next);
  return true;
}

// A finished quest counts only once the chain has moved past it, save at the last step. With 7
// rewards and step 3 current, 2 is complete and 3 is not; at step 7, once done, 7 is too.
bool ComebackEventData::IsCompleteQuestByID(int step) const {
  if (!curQuestData || !curQuestData->metaData) return false;
  const int current = curQuestData->metaData->step_key;
  return step < current ||
         (current == static_cast<int>(passRewards.size()) && curQuestData->IsDone());
}

bool ComebackEventData::IsReturnJourneyGuide(int qid) const {
  return curQuestData && curQuestData->metaData &&
         static_cast<int>(curQuestData->metaData->qid) == qid;
}
