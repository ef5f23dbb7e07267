/*
 * Turns a raid's spec row into a list of rewards: the constructor looks the row up by id, and
 * OpenChestRaidRewards pays for one kind of merit at a time. Someone who earned several kinds
 * needs a call for each.
 */
#include "data/records/progress/RaidRewardData.h"

#include "data/records/RewardData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"

RaidRewardData::RaidRewardData(int id) {
  metaData = SpecDataManager::Instance()->GetRaidRewardMetaData(id);
}

std::vector<std::shared_ptr<RewardData>> RaidRewardData::OpenChestRaidRewards(
    RaidRewardType mvpType, float remainHpRate) const {
  std::vector<std::shared_ptr<RewardData>> rewards;
  // An id without a row pays nothing instead of failing.
  if (!metaData) return rewards;
  auto tokens = [&](int amount) {
    rewards.push_back(std::make_shared<RewardData>(RewardType::RAID_TOKEN, metaData->id, amount));
  };
  // Pairs each amount with its equipment type, which becomes the key of the reward below.
  const struct {
    EquipmentType type;
    int amount;
  } essences[] = {{EquipmentType::WEAPON, metaData->essence_w},
                  {EquipmentType::SUB_WEAPON, metaData->essence_sw},
                  {EquipmentType::BODY, metaData->essence_b},
                  {EquipmentType::HEAD, metaData->essence_h},
                  {EquipmentType::GLOVE, metaData->essence_g},
                  {EquipmentType::SHOE, metaData->essence_s},
                  {EquipmentType::ACC, metaData->essence_a1}};
  switch (mvpType) {
    case RaidRewardType::OPEN:
      tokens(metaData->token_open);
      break;
    case RaidRewardType::MAXDMG:
      tokens(metaData->token_max);
      break;
    case RaidRewardType::LASTHIT:
      tokens(metaData->token_last);
      break;
    case RaidRewardType::NORMAL:
      for (const auto& essence : essences) {
        // Pays by damage done: with 0.25 of the health left, an essence amount of 20 gives 15.
        const int amount = RoundToInt((1.0f - remainHpRate) * static_cast<float>(essence.amount));
        // Amounts that round to 0 add no entry, so an unhurt boss gives an empty list.
        if (amount > 0)
          rewards.push_back(std::make_shared<RewardData>(RewardType::EXTRACT,
                                                         static_cast<int>(essence.type), amount));
      }
      break;
  }
  return rewards;
}
