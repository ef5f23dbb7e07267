/*
 * Moves quests and achievements forward when something is reported, and resets quests by term or
 * event set. ReportQuest filters matching quests by pass day and comeback step, updates them, and
 * acts only when one crosses into done. It then recounts the daily and weekly quests that reward
 * finishing others, and saves if asked to or if an event quest or achievement was completed.
 */
#include "rules/QuestManager.h"

#include <algorithm>

#include "data/records/progress/AchievementData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/records/progress/PassEventData.h"
#include "data/records/progress/QuestData.h"
#include "foundation/core/ServerTime.h"
#include "rules/MissionManager.h"
#include "rules/store/DataManager.h"

namespace {

// A quest of the seven-day pass counts from its day on, as long as the pass runs.
bool CountsToday(const QuestMetaData& row) {
  if (row.set_id != ToInt(PassEventType::EVENT_7)) return true;
  for (const auto& pass : Data().passEvents) {
    if (!pass->metaData || pass->metaData->type != PassEventType::EVENT_7) continue;
    const DateTime now = ServerTime::UtcNow();
    if (now < pass->metaData->start || now > pass->metaData->end) return false;
    // Days are counted from 1: 90000 seconds after the start, 90000 / 86400 gives 1, plus 1 is day
    // 2. Quests of earlier days keep counting.
    const int day = static_cast<int>((now - pass->metaData->start) / 86400) + 1;
    return day >= row.target_key;
  }
  return false;
}

// The returning player's quests count one step after the other.
bool CountsForReturning(const QuestMetaData& row) {
  const auto& event = Data().comebackEvent;
  // Without a running comeback event, only quests outside the step chain, with step 0, count.
  if (!event || !event->IsComebackEvent()) return row.step_key == 0;
  if (row.set_id != event->metaData->quest_set_id) return true;
  const auto& step = event->curQuestData;
  return step && step->metaData && step->metaData->step_key >= row.step_key &&
         MissionManager::CanUseContents(GuideMissionType::CHECK_COLLECTION);
}

void AdvanceReturnJourney(const QuestData& done) {
  const auto& event = Data().comebackEvent;
  if (!event || !event->curQuestData || !event->curQuestData->metaData ||
      event->curQuestData->metaData->id != done.metaData->id)
    return;
  // Read this before NextComebackQuest, which may replace the current quest.
  const bool isFirst = event->curQuestData->metaData->step_key == 1;
  event->NextComebackQuest();
  Data().SaveData(DataType::Comeback);
  if (isFirst) QuestManager::JourneyStepDone();
}

// The quests that reward having done so many of the others.
void CountDone(QuestTerm term) {
  int64_t done = 0;
  for (const auto& quest : Data().quests)
    if (quest->metaData && quest->metaData->term == term &&
        quest->metaData->type == QuestType::QUEST && quest->IsDone())
      ++done;
  // The count is assigned, not added, so recounting is harmless. Quests already rewarded keep
  // their number.
  for (const auto& quest : Data().quests)
    if (quest->metaData && quest->metaData->term == term &&
        quest->metaData->type == QuestType::REWARD && !quest->rewarded)
      quest->cur = done;
}

template <class Fits>
void Reset(Fits fits) {
  for (const auto& quest : Data().quests) {
    if (!quest->metaData || !fits(*quest->metaData)) continue;
    quest->cur = 0;
    quest->rewarded = quest->rewardedAd = false;
  }
}

// The sum is formed as a BigInteger, so the addition itself can't overflow 64 bits.
int64_t Added(int64_t value, int64_t count) { return ToInt64(BigInteger(value) + count); }

}  // namespace

void QuestManager::ReportQuest(QuestID qid, int64_t count, bool needSave, bool isAcc) {
  if (!DataManager::Instance()) return;
  // A list of its own: a quest that completes may report others.
  std::vector<std::shared_ptr<QuestData>> quests;
  for (const auto& quest : Data().quests)
    if (quest->metaData && quest->metaData->qid == qid) quests.push_back(quest);

  for (const auto& quest : quests) {
    const QuestMetaData& row = *quest->metaData;
    if (!CountsToday(row) || !CountsForReturning(row)) continue;
    const bool wasDone = quest->IsDone();
    // With a maximum of 10 and 8 reached, adding 5 gives 10. Without isAcc, the count is a level
    // reached, so 5 leaves 8 in place.
    quest->cur =
        isAcc ? std::min(quest->Max(), Added(quest->cur, count)) : std::max(quest->cur, count);
    if (wasDone || !quest->IsDone()) continue;

    QuestDone(*quest);
    if (row.term == QuestTerm::EVENT) needSave = true;
    // The nested call moves quests that count finished dailies. Quests already done stop at the
    // check above, so they don't report again.
    if (row.term == QuestTerm::DAILY && row.type == QuestType::QUEST)
      ReportQuest(QuestID::DAILY_QUEST_DONE, 1, needSave, true);
    AdvanceReturnJourney(*quest);
  }
  CountDone(QuestTerm::DAILY);
  CountDone(QuestTerm::WEEKLY);

  for (const auto& achievement : Data().achievements) {
    if (!achievement->metaData || achievement->metaData->qid != qid) continue;
    const bool wasDone = achievement->IsDone();
    // Unlike quests, achievements aren't capped at a maximum.
    achievement->current =
        isAcc ? Added(achievement->current, count) : std::max(achievement->current, count);
    if (!wasDone && achievement->IsDone()) {
      needSave = true;
      AchievementDone(*achievement);
    }
    // Only the first achievement with this id moves forward.
    break;
  }
  if (needSave) Data().SaveData(DataType::Quest);
}

void QuestManager::ResetQuests(QuestTerm term) {
  Reset([&](const QuestMetaData& row) { return row.term == term; });
}

void QuestManager::ResetEventQuests(int setId) {
  Reset([&](const QuestMetaData& row) {
    return row.term == QuestTerm::EVENT && row.set_id == setId;
  });
}
