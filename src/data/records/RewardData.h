#pragma once

#include <memory>

#include "data/records/EquipmentData.h"

// One reward of a list.
struct RewardData {
  RewardType reward_type{};
  int reward_key = 0;  // which one of its kind
  int64_t reward_amount = 0;
  BigInteger reward_amount_biginteger;  // counts instead when above 0
  std::shared_ptr<EquipmentData> equipment;
  bool isLvUp = false;      // a rune that rose a level
  bool isComplete = false;  // a companion that became complete
  bool fromIAP = false;     // from a purchase
  bool isSkinBonus = false, isLucky = false;

  RewardData() = default;
  template <std::integral Amount>
  RewardData(RewardType type, int key, Amount amount, bool fromIAP = false, bool isLucky = false)
      : reward_type(type),
        reward_key(key),
        reward_amount(amount),
        fromIAP(fromIAP),
        isLucky(isLucky) {}
  RewardData(RewardType type, int key, const BigInteger& amount, bool fromIAP = false,
             bool isLucky = false)
      : reward_type(type),
        reward_key(key),
        reward_amount_biginteger(amount),
        fromIAP(fromIAP),
        isLucky(isLucky) {}

  FIELDS(RewardData, reward_type, reward_key, reward_amount, reward_amount_biginteger, equipment,
         isLvUp, isComplete, fromIAP, isSkinBonus, isLucky)
};
