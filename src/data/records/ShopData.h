#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/ShopRows.h"

// An offer of the shop, with its row of the table.
struct ShopData : SpecRecord<ShopMetaData> {
  int id = 0;

  ShopData() = default;
  explicit ShopData(const ShopMetaData* row);
  void UpdateSpecData();

  FIELDS(ShopData, id)
};
