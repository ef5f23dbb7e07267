#pragma once

#include <memory>

#include "data/records/EquipmentData.h"

// What a chest or monster may drop, as shown to the player.
struct DropItemData {
  RewardType reward_type{};
  int reward_key = 0;
  int64_t reward_amount = 0;
  float probability = 0;
  std::shared_ptr<EquipmentData> equipment;

  DropItemData() = default;
  DropItemData(RewardType type, int key, int64_t amount, float probability)
      : reward_type(type), reward_key(key), reward_amount(amount), probability(probability) {}

  FIELDS(DropItemData, reward_type, reward_key, reward_amount, probability, equipment)
};
