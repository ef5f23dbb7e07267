/*
 * Works out what an equipment set gives at a chosen level: each bonus is the row's value for one
 * level times lv. Whole-number stats are rounded to integers, the others to two decimals. All of
 * it reads metaData, which must be set first by the row constructor or by UpdateSpecData.
 */
#include "data/records/CollectionData.h"

#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/core/Utils.h"

using Quarnel::Utils::RoundDouble;
using Quarnel::Utils::RoundFloat;

CollectionData::CollectionData(const CollectionMetaData* row) {
  metaData = row;
  id = row->id;
}

int CollectionData::AtkByLv(int lv) const {
  return RoundToInt(static_cast<float>(metaData->atk) * static_cast<float>(lv));
}
float CollectionData::AtkSpeedByLv(int lv) const {
  // The product is rounded, not the value per level: 0.012 at level 3 is 0.036 and gives 0.04.
  return RoundFloat(metaData->atk_speed * static_cast<float>(lv), 2);
}
int CollectionData::DefeseByLv(int lv) const {
  return RoundToInt(metaData->defense * static_cast<float>(lv));
}
double CollectionData::DamageReduceByLv(int lv) const {
  return RoundDouble(metaData->damage_red * static_cast<float>(lv), 2);
}
float CollectionData::CriRateByLv(int lv) const {
  return RoundFloat(metaData->cri_rate * static_cast<float>(lv), 2);
}
float CollectionData::CriPowerByLv(int lv) const {
  return RoundFloat(metaData->cri_power * static_cast<float>(lv), 2);
}
int CollectionData::HpByLv(int lv) const {
  return RoundToInt(static_cast<float>(metaData->hp) * static_cast<float>(lv));
}
int CollectionData::HpHealByLv(int lv) const {
  return RoundToInt(metaData->hp_heal * static_cast<float>(lv));
}
int CollectionData::ManaByLv(int lv) const {
  return RoundToInt(metaData->mana * static_cast<float>(lv));
}
float CollectionData::ManaHealByLv(int lv) const {
  return RoundFloat(metaData->mana_heal * static_cast<float>(lv), 2);
}
float CollectionData::MoveByLv(int lv) const {
  return RoundFloat(metaData->move * static_cast<float>(lv), 2);
}

// Only id is stored, so the row has to be looked up again after reading.
void CollectionData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetEquipCollectionMetaData(id);
}
