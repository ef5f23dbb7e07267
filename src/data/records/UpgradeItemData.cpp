/*
 * Works out the experience one piece of material gives: a fixed amount for small and medium
 * extracts, otherwise a value by level times the grade.
 */
#include "data/records/UpgradeItemData.h"

#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"

UpgradeItemData::UpgradeItemData(std::shared_ptr<EquipmentData> item, int count, bool isTargetItem)
    : data(std::move(item)), count(count), isTargetItem(isTargetItem) {
  if (data->extractGrade == ExtractGrade::Small) {
    equipExp = NumberConst::EXTRACT_SMALL_EXP;
  } else if (data->extractGrade == ExtractGrade::Medium) {
    equipExp = NumberConst::EXTRACT_EXP;
  } else if (data->metaData) {
    for (const auto& row : SpecDataManager::Instance()->EquipExps()) {
      if (row.lv != data->lv) continue;
      // A level value of 50 at grade 3 gives 150; a level without a row leaves 0.
      equipExp = row.value * data->metaData->grade;
      break;
    }
  }
}
