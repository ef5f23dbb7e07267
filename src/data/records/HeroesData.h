#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/GrowthRows.h"

// A companion.
struct HeroesData : SpecRecord<HeroesMetaData> {
  int id = 0;
  int enhance = 0;      // stars
  int leaderLevel = 0;  // of the leader skill
  int exp = 0;          // pieces toward the next star
  float Cool = 0;       // left until the skill is ready, in battle

  HeroesData() = default;
  explicit HeroesData(const HeroesMetaData* row);
  HeroesData(const HeroesMetaData* row, int enhanceLv, int leaderLv, int id = 0);
  explicit HeroesData(const std::shared_ptr<HeroesData>& source);  // for a snapshot

  int Exp() const { return exp; }
  float InheritPercent() const;
  float GetEnhanceMultipleStat() const;
  int GetNeedExp() const;
  int GetJewel() const;
  std::string GetLeaderName() const;
  std::string GetLeaderDesc() const;
  float leaderSkillRate() const;
  float leaderSkillRate2() const;
  std::string GetSkillDesc() const;
  std::string GetAtkText() const;
  void UpdateSpecData();

  FIELDS(HeroesData, id, enhance, leaderLevel, exp)
};
