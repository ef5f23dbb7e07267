/*
 * Fills the shop that opens with a rebirth by weighted random draws from the spec table. Each list
 * starts from a pool in which a row appears as often as its weight says; free and jewel offers are
 * taken from the shuffled pool, the others are picked one by one so that equipment can be held to
 * one. CreateRebirthShop makes the shop and its end time, then RefreshRebirthShop puts six offers
 * in it if the pools suffice. The lookup of the current mimic row at the end stands apart from
 * this.
 */
#include <algorithm>

#include "data/spec/SpecDataManager.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/Utils.h"
#include "rules/store/DataManager.h"

namespace {

using Rows = std::vector<const RebirthShopMetaData*>;
using Offers = DataManager::Records<RebirthShopItem>;

// Offered at any difficulty, at a price and in an amount that grow with it where marked.
constexpr struct {
  RewardType type;
  bool grows;
} kAnyDifficulty[] = {{RewardType::RUNE, true},           {RewardType::SKILLBOOK, true},
                      {RewardType::SOUL_STONE, true},     {RewardType::TEAR, true},
                      {RewardType::EXTRACT, true},        {RewardType::TOKEN_EQUIP, false},
                      {RewardType::TOKEN_DUNGEON, false}, {RewardType::TOKEN_REBIRTH, false},
                      {RewardType::EGG_RED, false},       {RewardType::EGG_BLUE, false},
                      {RewardType::EGG_GREEN, false},     {RewardType::HEROES_KEY, false},
                      {RewardType::MIMIC_KEY, false},     {RewardType::MAZE_KEY, false},
                      {RewardType::PICK, false},          {RewardType::SKIN_PIECE, false},
                      {RewardType::ELIXIR_GRAY, false},   {RewardType::ELIXIR_BLUE, false},
                      {RewardType::ELIXIR_PURPLE, false}, {RewardType::ELIXIR_YELLOW, false}};

// A row of weight 3 goes in three times and is drawn three times as often as one of weight 1. A
// negative weight counts as 0, since as a size_t it would become a huge number.
void Weigh(Rows& pool, const RebirthShopMetaData& row) {
  pool.insert(pool.end(), static_cast<size_t>(std::max(row.weight, 0)), &row);
}

// The pool still holds a row's repeats after shuffling, so one row can fill several places. A pool
// smaller than count gives fewer offers.
Offers FirstOf(Rows pool, int count) {
  ListUtil::Shuffle(pool);
  Offers offers;
  for (const auto* row : pool) {
    if (static_cast<int>(offers.size()) >= count) break;
    offers.push_back(std::make_shared<RebirthShopItem>(row));
  }
  return offers;
}

bool HasEquipment(const Offers& offers) {
  return std::any_of(offers.begin(), offers.end(), [](const auto& offer) {
    return offer->metaData->reward_type == RewardType::EQUIP;
  });
}

}  // namespace

Offers DataManager::GetRebirthItemFreeList(int count) const {
  Rows pool;
  for (const auto& row : SpecDataManager::Instance()->RebirthShops())
    if (row.price_type == PriceType::FREE) Weigh(pool, row);
  return FirstOf(std::move(pool), count);
}

Offers DataManager::GetRebirthItemJewelList(int count, int difficulty) const {
  Rows pool;
  for (const auto& row : SpecDataManager::Instance()->RebirthShops())
    if (row.price_type == PriceType::JEWEL && ToInt(row.difficulty) == difficulty) Weigh(pool, row);
  return FirstOf(std::move(pool), count);
}

Offers DataManager::GetRebirthItemList(int count, PriceType type, int difficulty,
                                       bool includeEquip) const {
  // The best stage matters for soul stones listed under another difficulty; those of the asked
  // difficulty go in regardless.
  const bool soulStones = user->GetCheckBestStage() > 98;
  Rows pool;
  for (const auto& row : SpecDataManager::Instance()->RebirthShops()) {
    if (row.price_type != type) continue;
    // A row of the asked difficulty whose type is also in kAnyDifficulty is weighed twice: a
    // weight of 3 makes six entries.
    if (ToInt(row.difficulty) == difficulty) Weigh(pool, row);
    for (const auto& kind : kAnyDifficulty)
      if (kind.type == row.reward_type && (soulStones || kind.type != RewardType::SOUL_STONE))
        Weigh(pool, row);
  }

  Offers offers;
  while (static_cast<int>(offers.size()) < count) {
    // Stands inside the loop because includeEquip can turn false after any pick. It also has to
    // come before the check for an empty pool, as the pool may hold nothing but equipment.
    if (!includeEquip)
      std::erase_if(pool, [](auto* row) { return row->reward_type == RewardType::EQUIP; });
    if (pool.empty()) {
      LogError("the camp's shop has too little to offer at difficulty " +
               std::to_string(difficulty));
      break;
    }
    // The pool isn't reduced by a pick, so the same row can come up again.
    const RebirthShopMetaData* row = Quarnel::Utils::RandomPick(pool);
    auto offer = std::make_shared<RebirthShopItem>(row);
    for (const auto& kind : kAnyDifficulty) {
      if (!kind.grows || kind.type != row->reward_type) continue;
      // At difficulty 3 an offer of 5 for 10 becomes 15 for 30. The offer's own numbers change,
      // not the shared row.
      offer->amount *= difficulty;
      offer->price *= difficulty;
    }
    offers.push_back(std::move(offer));
    includeEquip = includeEquip && row->reward_type != RewardType::EQUIP;  // one is enough
  }
  return offers;
}

void DataManager::RefreshRebirthShop(int difficulty) {
  // Limits both the rows that match and the factor on amounts and prices.
  difficulty = std::min(difficulty, 10);
  Offers items = GetRebirthItemFreeList(1);
  auto add = [&](const Offers& offers) { items.insert(items.end(), offers.begin(), offers.end()); };
  add(GetRebirthItemList(2, PriceType::STONE, difficulty, true));
  add(GetRebirthItemJewelList(1, difficulty));
  // HasEquipment looks at everything added so far, so this pair may hold equipment just when the
  // earlier offers have none. Moving this line up would change that.
  add(GetRebirthItemList(2, PriceType::STONE, difficulty, !HasEquipment(items)));
  rebirthShop->items = std::move(items);
}

const std::shared_ptr<RebirthShopData>& DataManager::CreateRebirthShop(int difficulty) {
  rebirthShop = std::make_shared<RebirthShopData>();
  // The end time is set here and not in RefreshRebirthShop, so a refresh doesn't prolong the shop.
  // The shop must exist before the refresh, which writes into it.
  rebirthShop->finishTime = static_cast<int64_t>(ServerTime::NowSeconds()) +
                            GetIntGameConfig(ConfigType::rebirth_shop_ref_time, 600);
  RefreshRebirthShop(difficulty);
  return rebirthShop;
}

const MimicMetaData* DataManager::GetCurMimicData() const {
  // The lower bound is included and the upper one is not, so a row ends where the next can begin.
  // Experience outside all rows gives null.
  for (const auto& row : SpecDataManager::Instance()->Mimics())
    if (row.last <= user->mExp && user->mExp < row.exp) return &row;
  return nullptr;
}
