#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/ShopRows.h"

struct ShopData : SpecRecord<ShopMetaData> {
  int id = 0;

  ShopData() = default;
  explicit ShopData(const ShopMetaData* row);
  void UpdateSpecData();

  FIELDS(ShopData, id)
};
