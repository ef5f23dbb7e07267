/*
 * Holds a quest's progress and its two reward flags, measured against the goal in metaData, which
 * must be set first.
 */
#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/QuestRows.h"

// Progress of a quest of any kind.
struct QuestData : SpecRecord<QuestMetaData> {
  int id = 0;
  int64_t cur = 0;
  bool rewarded = false;
  bool rewardedAd = false;  // the extra reward for a video

  QuestData() = default;
  explicit QuestData(const QuestMetaData* row);

  int64_t Cur() const { return cur; }
  int64_t Max() const { return metaData->value; }
  // May pass 1, as cur isn't capped: 30 of 20 gives 1.5.
  float Rate() const { return static_cast<float>(cur) / static_cast<float>(metaData->value); }
  bool IsDone() const { return cur >= metaData->value; }
  bool IsRewarded() const { return rewarded; }
  bool IsRewardedAd() const { return rewardedAd; }
  void UpdateSpecData();

  FIELDS(QuestData, id, cur, rewarded, rewardedAd)
};
