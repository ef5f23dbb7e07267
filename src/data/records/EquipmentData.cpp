/*
 * Computes the stats of an owned item from its table row, its enhancements and its level, and
 * moves old items to the new option layout. The second half makes essences, which pass as
 * equipment but carry a row of their own. Every stat getter reads metaData, so the row must be set
 * before one is called.
 */
#include "data/records/EquipmentData.h"

#include "data/records/EquipmentExtractData.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "foundation/core/Utils.h"
#include "foundation/text/NumberUtil.h"

using Quarnel::Utils::RoundDouble;
using Quarnel::Utils::RoundFloat;

EquipmentData::EquipmentData(const EquipmentNewMetaData* row) {
  metaData = row;
  id = row->id;
  version = NumberUtil::GetVersionAsNumber();
}

// The factors are single precision whatever they are multiplied with, and come one after the other.
template <class T>
T EquipmentData::Scaled(T base, float perEnhancement, float perLevel) const {
  // With base 100, e 2, lv 3 and the factors 0.2 and 0.1 this is 100 * 1.4 * 1.3 = 182. Since lv
  // starts at 1, a new item already has one level's share.
  return base * (1 + static_cast<float>(e) * perEnhancement) *
         (1 + static_cast<float>(lv) * perLevel);
}

double EquipmentData::Atk() const { return Scaled(metaData->atk, 0.2f, 0.1f); }
float EquipmentData::AtkSpeed() const {
  return RoundFloat(Scaled(metaData->atk_speed, 0.2f, 0.1f), 2);
}
double EquipmentData::Defese() const { return Scaled(metaData->defense, 0.2f, 0.1f); }
double EquipmentData::DamageReduce() const {
  return RoundDouble(Scaled(metaData->damage_red, 0.2f, 0.1f), 2);
}
float EquipmentData::CriRate() const {
  return RoundFloat(Scaled(metaData->cri_rate, 0.04f, 0.02f), 2);
}
float EquipmentData::CriPower() const {
  return RoundFloat(Scaled(metaData->cri_power, 0.2f, 0.1f), 2);
}
double EquipmentData::Hp() const { return Scaled(metaData->hp, 0.2f, 0.1f); }
double EquipmentData::HpHeal() const { return Scaled(metaData->hp_heal, 0.2f, 0.1f); }
int EquipmentData::Mana() const {
  // The cast makes T a float; with an int the result would be cut off before the rounding.
  return RoundToInt(Scaled(static_cast<float>(metaData->mana), 0.2f, 0.1f));
}
float EquipmentData::ManaRate() const {
  return RoundFloat(Scaled(metaData->mana_heal, 0.1f, 0.005f), 2);
}

void EquipmentData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetEquipmentMetaData(id);
}

// Runs once for each item, as it leaves version at 1. Zeros are dropped and the rest move up: 5,
// 0, 7 becomes 5, 7. A list that already has entries is kept.
bool EquipmentData::TryConvertNewVertion() {
  if (version != 0) return false;
  if (a.empty())
    for (int option : {a1, a2, a3, a4, a5, a6})
      if (option != 0) a.push_back(option);
  version = 1;
  return true;
}

int EquipmentData::GetRequiredLvUpCoin() const {
  // Level 1 costs nothing; level 3 at grade 2 gives 500 * 3 * 2 * 2 = 6000.
  return lv < 1 ? 0 : 500 * lv * (lv - 1) * metaData->grade;
}

EquipmentExtractData::EquipmentExtractData(int count, ExtractGrade grade, EquipmentType type)
    : count_(count), type_(type), row_(std::make_shared<EquipmentNewMetaData>()) {
  extractGrade = grade;
  row_->grade = NumberConst::EXTRACT_ITEM_GRADE;
  static constexpr const char* kIcons[] = {"Weapon", "Shield", "Helm", "Armor",
                                           "Gloves", "Boots",  "Acc"};
  const int index = static_cast<int>(type) - static_cast<int>(EquipmentType::WEAPON);
  // A type outside the seven gets no asset_id.
  if (index >= 0 && index < static_cast<int>(std::size(kIcons)))
    row_->asset_id = std::string("ui_icon_Equipment_Element_") + kIcons[index] + "_" +
                     std::string(EnumName(grade));
  // metaData does not own the row, row_ does. Copies share row_, so their pointer stays valid too.
  metaData = row_.get();
}

// Count() is not multiplied in; grades other than Small and Medium give 0.
int EquipmentExtractData::GetExtractExp() const {
  switch (extractGrade) {
    case ExtractGrade::Small:
      return NumberConst::EXTRACT_SMALL_EXP;
    case ExtractGrade::Medium:
      return NumberConst::EXTRACT_EXP;
    default:
      return 0;
  }
}
