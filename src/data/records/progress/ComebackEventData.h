#pragma once

#include <memory>

#include "data/records/progress/PassEventData.h"
#include "data/records/progress/QuestData.h"

// The event for a player who was away: a chain of quests, attendance and a pass.
struct ComebackEventData : SpecRecord<ComebackEventMetaData> {
  int id = 0;
  int64_t startTime = 0;
  int64_t passTimeGap = 0;  // from the start to the first login that saw the event
  int64_t endTime = 0, buffEndTime = 0;
  int attDate = 0;
  bool isAttRewarded = false;
  bool vip = false, vvip = false;
  int sleepDay = 0;  // how long the player was away
  std::shared_ptr<QuestData> curQuestData;
  NullableList<std::shared_ptr<PassRewardData>> passRewards = nullptr;

  ComebackEventData() = default;
  explicit ComebackEventData(const ComebackEventMetaData* row);

  void UpdateSpecData();
  int64_t GetLeftEventTime() const;
  bool IsComebackEvent() const { return metaData && GetLeftEventTime() > 0; }
  int64_t GetLeftBuffTime() const;
  bool IsComebackBuffEvent() const { return metaData && GetLeftBuffTime() > 0; }
  bool NextComebackQuest();
  bool IsCompleteQuestByID(int step) const;
  bool IsReturnJourneyGuide(int qid) const;
  void ResetComebackQuest();

  FIELDS(ComebackEventData, id, startTime, passTimeGap, endTime, buffEndTime, attDate,
         isAttRewarded, vip, vvip, sleepDay, curQuestData, passRewards)

 private:
  std::shared_ptr<QuestData> ChainQuest(int step) const;  // 0: the first in the list
  void SetEnds();
};
