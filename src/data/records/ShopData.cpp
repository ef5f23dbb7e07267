/*
 * Ties a shop offer to its table row by id.
 */
#include "data/records/ShopData.h"

#include "data/spec/SpecDataManager.h"

ShopData::ShopData(const ShopMetaData* row) : id(row->id) { metaData = row; }

void ShopData::UpdateSpecData() { metaData = SpecDataManager::Instance()->GetShopData(id); }
