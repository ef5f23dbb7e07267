#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/ShopRows.h"

// One step of a pass and which of its rewards were taken: free, premium, special.
struct PassRewardData : SpecRecord<PassRewardMetaData> {
  int id = 0;
  bool nR = false, vR = false, vvR = false;

  PassRewardData() = default;
  explicit PassRewardData(const PassRewardMetaData* row);
  void UpdateSpecData();

  FIELDS(PassRewardData, id, nR, vR, vvR)
};

// A running pass.
struct PassEventData : SpecRecord<PassEventMetaData> {
  int id = 0;
  int point = 0;
  bool vip = false, vvip = false;  // premium and special track bought
  NullableList<std::shared_ptr<PassRewardData>> passRewards = nullptr;

  PassEventData() = default;
  explicit PassEventData(const PassEventMetaData* row);
  virtual ~PassEventData() = default;
  virtual const ClassInfo& ActualFields() const { return Fields(); }

  void UpdateSpecData();
  void UpdatePoint();
  float passSpiritMultiple() const { return static_cast<float>(vip) + static_cast<float>(vvip); }

  FIELDS(PassEventData, id, point, vip, vvip, passRewards)
};

// What the season resets make; read back it is a plain pass.
struct ForestPassData : PassEventData {
  int amount = 0;

  using PassEventData::PassEventData;
  const ClassInfo& ActualFields() const override { return Fields(); }

  FIELDS_OF(ForestPassData, PassEventData, amount)
};
