#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/StageRows.h"

// Today's tries and the records of a challenge.
struct ChallengeData : SpecRecord<ChallengeMetaData> {
  bool canItem = true;
  int id = 0;
  int dateNumber = 0;  // the day that the records below are of
  int ticket = 3;
  int adC = 0, jewelC = 0;  // tries gained today by videos and jewels
  NullableList<int64_t> cRecords = nullptr;
  int64_t bestRecord = 0;
  int bestReward = 0;
  int bQuest = 0;
  int bestT = 0;  // highest stage of the tower

  ChallengeData() = default;
  explicit ChallengeData(const ChallengeMetaData* row);

  ChallengeType GetChallengeType() const { return metaData->mode_type; }
  std::string ChallengeName() const { return metaData->GetName(); }
  int JewelPrice() const;  // of the next try
  // The boss keeps the day's three best, the others the latest.
  void AddRecord(int64_t record);
  int64_t GetRecord();  // the day's score
  void UpdateSpecData();

  FIELDS(ChallengeData, id, dateNumber, ticket, adC, jewelC, cRecords, bestRecord, bestReward,
         bQuest, bestT)
};
