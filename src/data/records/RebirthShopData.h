/*
 * Describes the camp shop's stock, in which each item keeps its own amount, price and purchased
 * flag. The table row isn't among the fields, so it has to be attached again by id.
 */
#pragma once

#include <memory>

#include "data/records/SpecRecord.h"
#include "data/spec/ShopRows.h"

struct RebirthShopItem : SpecRecord<RebirthShopMetaData> {
  int id = 0;
  int amount = 0;
  int price = 0;
  bool purchased = false;

  RebirthShopItem() = default;
  explicit RebirthShopItem(const RebirthShopMetaData* row);
  void UpdateSpecData();

  FIELDS(RebirthShopItem, id, amount, price, purchased)
};

// The camp shop's stock and what was refreshed in this window.
struct RebirthShopData {
  NullableList<std::shared_ptr<RebirthShopItem>> items;
  int64_t finishTime = 0;
  int remainStage = 100;
  bool refreshedAd = false, refreshedFree = false;
  int tokenRefreshCount = 0;

  // Attaches the rows of all items again; entries must not be null, as each is dereferenced.
  void UpdateData();

  FIELDS(RebirthShopData, items, finishTime, remainStage, refreshedAd, refreshedFree,
         tokenRefreshCount)
};
