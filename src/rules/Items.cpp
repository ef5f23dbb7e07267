#include "rules/Items.h"

#include <stdexcept>

#include "data/spec/SpecDataManager.h"

const EquipExpMetaData* Items::Level(int lv) {
  for (const auto& row : SpecDataManager::Instance()->EquipExps())
    if (row.lv == lv) return &row;
  return nullptr;
}

const EquipmentNewMetaData* Items::First(EquipmentType type) {
  for (const auto& row : SpecDataManager::Instance()->EquipmentNews())
    if (row.type == type && row.grade == 1) return &row;
  return nullptr;
}

std::shared_ptr<EquipmentData> Items::Make(const EquipmentNewMetaData& row, int lv) {
  auto item = std::make_shared<EquipmentData>(&row);
  item->lv = lv;
  if (const auto* level = Level(lv)) item->exp = level->last * row.grade;
  return item;
}

std::shared_ptr<RewardData> Items::Reward(RewardType type, int id, bool fromIAP, int lv) {
  const auto* row = SpecDataManager::Instance()->GetEquipmentMetaData(id);
  if (!row) throw std::runtime_error("there is no equipment " + std::to_string(id));
  auto reward = std::make_shared<RewardData>(type, id, 1, fromIAP);
  reward->equipment = Make(*row, lv);
  return reward;
}

std::shared_ptr<RewardData> Items::Reward(const EquipmentNewMetaData& row, bool fromIAP) {
  auto reward = std::make_shared<RewardData>(
      static_cast<RewardType>(ToInt(RewardType::EQUIP) + row.grade), row.id, 1, fromIAP);
  reward->equipment = Make(row);
  return reward;
}

int64_t Items::ExtractExp(const EquipmentNewMetaData& row) {
  const auto* level = Level(1);
  return level ? int64_t{level->value} * row.grade : 0;
}
