/*
 * Copies amount and price from the row when an item is built; attaching the row again later leaves
 * both as they were.
 */
#include "data/records/RebirthShopData.h"

#include "data/spec/SpecDataManager.h"

RebirthShopItem::RebirthShopItem(const RebirthShopMetaData* row)
    : id(row->id), amount(row->reward_amount), price(row->price) {
  metaData = row;
}

void RebirthShopItem::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetRebirthShopData(id);
}

void RebirthShopData::UpdateData() {
  for (auto& item : items) item->UpdateSpecData();
}
