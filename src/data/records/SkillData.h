#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/GrowthRows.h"

// An active skill of the hero.
struct SkillData : SpecRecord<SkillMetaData> {
  int id = 0;
  int lv = 0;
  int exp = 0;                     // books toward the next level
  float cool = 0, typeDRate = 0;   // only in snapshots: the owner's cooldown and damage rate
  bool isCollectionSkill = false;  // has the second effect of a completed collection
  float Cool = 0;                  // left until it is ready, in battle

  SkillData() = default;
  explicit SkillData(const SkillMetaData* row);
  explicit SkillData(const std::shared_ptr<SkillData>& source);  // row and level only

  int Exp() const { return exp; }
  int NeedExp() const { return lv * metaData->need_exp; }
  float DamageRate() const;
  float ColDamageRate() const;
  std::string GetName() const;
  std::string GetObjectID() const;
  std::string GetSkillDesc() const;
  void UpdateSpecData();

  FIELDS(SkillData, id, lv, exp, cool, typeDRate, isCollectionSkill)
};
