/*
 * Turns promised rewards into concrete ones and credits them to the player, in two steps.
 * GetReward and GetMailReward first resolve random draws, chests and bundles, each by its own
 * rules, and answer a list; SaveRewards then looks up the kind of each entry and runs its payment
 * function. The categories it answers are still to be saved by the caller. In both steps an
 * exception is logged and costs just the entry concerned.
 */
#include "rules/RewardManager.h"

#include "data/records/NpcData.h"
#include "data/records/SkinData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "rules/Items.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

namespace {

using R = RewardType;

std::shared_ptr<RewardData> Entry(R type, int key, int64_t amount, bool fromIAP = false) {
  return std::make_shared<RewardData>(type, key, amount, fromIAP);
}

// Pieces beyond the last level of a skin become companion keys.
RewardList SkinPieces(const std::shared_ptr<RewardData>& data) {
  const auto* row = SpecDataManager::Instance()->GetSkinMetaData(data->reward_key);
  if (!row) throw std::runtime_error("there is no skin " + std::to_string(data->reward_key));
  constexpr int kEven = 5;  // the first levels cost the same
  // Pieces needed in total to reach a level: up to level 5 each costs completeCount, after that
  // the cost is cnt_inc times the distance from 5. With 10 and 2, level 7 takes 5 * 10 + 2 + 4 =
  // 56.
  auto upTo = [&](int64_t level) {
    const int64_t rising = std::max<int64_t>(0, level - kEven);
    return std::min<int64_t>(level, kEven) * row->completeCount +
           row->cnt_inc * rising * (rising + 1) / 2;
  };
  int64_t held = 0;
  for (const auto& skin : Data().skins)
    if (skin->id == row->id) held = upTo(skin->level) + skin->count;
  // What would lie beyond the last level, counting the pieces already spent on levels. With 56 as
  // the full total, 50 held and 10 coming in, 4 are over: the result is 4 keys and 6 pieces.
  const int64_t over = held + data->reward_amount - upTo(std::max(kEven, row->max_level));
  if (over <= 0) return {data};
  // The surplus can exceed the delivery if the skin was past its total before; the minimum keeps
  // it to one key for each incoming piece.
  RewardList list{Entry(R::HEROES_KEY, 0, std::min(over, data->reward_amount))};
  if (over < data->reward_amount)
    list.push_back(Entry(R::SKIN_PIECE, data->reward_key, data->reward_amount - over));
  return list;
}

// The result isn't expanded again. EGG_PACK and SHOP are taken apart only by ExpandMail, while the
// legend draws and the essence bundles are resolved only here.
RewardList Expand(const std::shared_ptr<RewardData>& data) {
  const int key = data->reward_key;
  const int64_t amount = data->reward_amount;
  const bool fromIAP = data->fromIAP;
  RewardList list;
  switch (data->reward_type) {
    case R::EQUIP:
      if (key == 0) {
        for (const auto& item : RewardManager::RandomPickEquipment(ToInt32(double(amount)))) {
          // The key stays 0 because the drawn item comes along; the payment reads row and level
          // from it.
          list.push_back(Entry(R::EQUIP, 0, 1, fromIAP));
          list.back()->equipment = item;
        }
      } else {
        for (int64_t copy = 0; copy < amount; ++copy)
          list.push_back(Items::Reward(R::EQUIP, key, fromIAP));
      }
      return list;
    case R::CHEST:
      for (int64_t chest = 0; chest < amount; ++chest)
        Append(list, RewardManager::OpenChest(key, 1, false, false, 0, fromIAP));
      return list;
    case R::EXTRACT_ALL:
      return RewardManager::ForEachPlace(R::EXTRACT, amount, true);
    case R::EXTRACT_SMALL_ALL:
      return RewardManager::ForEachPlace(R::EXTRACT_SMALL, amount, true);
    case R::LEGEND_RANDOM:
      list.push_back(RewardManager::PickEquipment(4));
      break;
    case R::LEGEND_RANDOM_BACKSTREET:
      list.push_back(RewardManager::PickEquipmentBackStreet(4));
      break;
    case R::LEGEND_RANDOM_RAIDSHOP:
      list.push_back(RewardManager::PickEquipmentRaidShop(4));
      break;
    case R::HERO_LEGEND_RANDOM:
      return RewardManager::PickHeroes(4, ToInt32(double(amount)), -1, true);
    case R::HERO_LEGEND_RANDOM_COMPLETE:
      return RewardManager::PickCompleteRandomHeroes(4, ToInt32(double(amount)), -1);
    case R::EGG_RANDOM:
      return RewardManager::PickEgg(amount, fromIAP);
    case R::SKIN_PIECE:
      return SkinPieces(data);
    default:
      return {data};
  }
  std::erase(list, nullptr);  // a draw from an empty table
  return list;
}

RewardList ExpandMail(const std::shared_ptr<RewardData>& data) {
  const int64_t amount = data->reward_amount;
  switch (data->reward_type) {
    case R::EQUIP:
    case R::EQUIP_1:
    case R::EQUIP_2:
    case R::EQUIP_3:
    case R::EQUIP_4:
    case R::EQUIP_5:
      // Written into the caller's own entry, which thereby keeps the item whose row and level the
      // payment copies.
      data->equipment = Items::Reward(data->reward_type, data->reward_key, false)->equipment;
      return {data};
    case R::CHEST:
      return RewardManager::OpenChest(data->reward_key, ToInt32(double(amount)), false, false, 0,
                                      false);
    // Three entries replace the bundle, with the tickets already worked out: an amount of 2 at a
    // value_all of 3 gives an entry of 6.
    case R::TOKEN_ALL: {
      RewardList list;
      const std::pair<R, NpcType> kinds[] = {{R::TOKEN_EQUIP, NpcType::EQUIPMENT},
                                             {R::TOKEN_DUNGEON, NpcType::DUNGEON},
                                             {R::TOKEN_REBIRTH, NpcType::REBIRTH}};
      for (const auto& [token, type] : kinds)
        list.push_back(Entry(token, 0, RewardManager::TicketsOf(type) * amount));
      return list;
    }
    case R::EGG_RANDOM:
      return RewardManager::PickEgg(amount, false);
    case R::EGG_PACK: {
      RewardList list{Entry(R::EGG_GOLD, 0, amount)};
      Append(list, RewardManager::PickEgg(amount * 3, false));
      return list;
    }
    case R::SHOP:
      return RewardManager::GetPurchaseProducts(data->reward_key);
    case R::SKIN_PIECE:
      return SkinPieces(data);
    default:
      return {data};
  }
}

// What the tables don't know yields nothing, rather than ending the caller's list.
template <class Expansion>
RewardList Guarded(Expansion expansion, const std::shared_ptr<RewardData>& data) {
  try {
    return expansion(data);
  } catch (const std::exception& error) {
    LogError("reward " + std::string(EnumName(data->reward_type)) + ": " + error.what());
    return {};
  }
}

}  // namespace

RewardList RewardManager::GetReward(const std::shared_ptr<RewardData>& data, int) {
  return Guarded(Expand, data);
}

RewardList RewardManager::GetMailReward(const std::shared_ptr<RewardData>& data, CurrencyLocation) {
  return Guarded(ExpandMail, data);
}

DataType RewardManager::SaveRewards(const RewardList& rewards, CurrencyLocation location) {
  // Set from the start, since the plain balances mark nothing themselves. The payment functions
  // add to it by reference, so marks made before a throw survive and what did change can still be
  // saved.
  DataType changed = DataType::User;
  for (const auto& reward : rewards) {
    if (!reward) continue;
    const RewardKind* kind = RewardKind::Find(reward->reward_type);
    if (!kind || !kind->grant) continue;
    try {
      kind->grant(*reward, location, changed);
    } catch (const std::exception& error) {
      LogError("reward " + std::string(EnumName(reward->reward_type)) +
               " can't be paid: " + error.what());
    }
  }
  return changed;
}

void RewardManager::AddBoostHours(int hours) {
  const auto now = static_cast<int64_t>(ServerTime::NowSeconds());
  int64_t& end = Data().time->nRGT;
  // Running time is extended, lapsed time starts from now: 2 hours added to an end 1 hour ahead
  // give 3 hours, after a lapse 2.
  end = std::max(end, now) + int64_t{hours} * 3600;
}

// The argument counts days: 30 moves the end by 2592000 seconds.
void RewardManager::AddRoyalClubHours(int days) {
  const auto now = static_cast<int64_t>(ServerTime::NowSeconds());
  int64_t& end = Data().time->nRCT;
  end = std::max(end, now) + int64_t{days} * 24 * 3600;
}

RewardList RewardManager::ForEachPlace(RewardType type, int64_t amount, bool fromIAP) {
  RewardList list;
  // The equipment type goes into the key, where the payment of essences and their icon read it
  // back.
  for (const auto& place : EnumMembers<EquipmentType>())
    list.push_back(Entry(type, static_cast<int>(place.value), amount, fromIAP));
  return list;
}

// Answers 0 without such a helper, so a bundle multiplied by it comes to no tickets.
int RewardManager::TicketsOf(NpcType type) {
  for (const auto& npc : Data().npc)
    if (npc->metaData && npc->metaData->type == type) return npc->metaData->value_all;
  return 0;
}
