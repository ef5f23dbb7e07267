#pragma once

#include "data/records/RewardData.h"

// A reward kind and key with a count.
struct InvenItem {
  int k = 0;
  int64_t c = 0;
  bool n = false;  // new
  RewardType T{};

  InvenItem() = default;
  InvenItem(RewardType reward_type, int reward_key, int64_t count, bool isNew = false)
      : k(reward_key), c(count), n(isNew), T(reward_type) {}
  explicit InvenItem(const RewardData& reward, bool isNew = false)
      : InvenItem(reward.reward_type, reward.reward_key, reward.reward_amount, isNew) {}

  bool IsNew() const { return n; }

  FIELDS(InvenItem, k, c, n, T)
};

// A bag of such things, with room for so many.
struct InventoryData {
  int capacity = 0;
  NullableList<std::shared_ptr<InvenItem>> items;

  FIELDS(InventoryData, capacity, items)
};
