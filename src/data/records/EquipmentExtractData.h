#pragma once

#include <memory>

#include "data/records/EquipmentData.h"

// A stack of essences among the items of the extraction and reward lists. Never stored.
class EquipmentExtractData : public EquipmentData {
 public:
  EquipmentExtractData(int count, ExtractGrade extractGrade, EquipmentType type);

  int Count() const { return count_; }
  EquipmentType Type() const { return type_; }
  bool IsTargetItem() const { return isTargetItem_; }
  void DecreaseCount() { --count_; }
  void AddCount() { ++count_; }
  void SetTargetItem(bool isOn) { isTargetItem_ = isOn; }
  int GetExtractExp() const;

 private:
  int count_;
  EquipmentType type_;
  bool isTargetItem_ = false;
  std::shared_ptr<EquipmentNewMetaData> row_;  // it has none in the tables
};
