/*
 * Sells products and works out what a bought one contains. BuyItem sends the order and tells the
 * network whether the goods come as a parcel, as IsParcel decides. GetPurchaseReward lists the
 * goods of such parcels, while GetPurchaseProducts builds the goods of directly paid products and
 * also changes the player's saved state. Both rely on the Parcel helpers and on the product's shop
 * row. Many choices test ranges of PurchaseProductID, so the numeric order of its enumerators
 * matters.
 */
#include "rules/PurchaseManager.h"

#include "data/records/NpcData.h"
#include "data/records/PurchaseData.h"
#include "data/records/RuneData.h"
#include "data/spec/SpecDataManager.h"
#include "foundation/text/StringUtil.h"
#include "network/NetworkManager.h"
#include "rules/Items.h"
#include "rules/store/DataManager.h"

namespace {

using R = RewardType;
using P = PurchaseProductID;

// A bought product: its shop row and what goes into the parcel.
struct Parcel {
  // A reference, not a copy: the row must outlive the parcel. It is bound to a spec row or to the
  // static blank row.
  const ShopMetaData& row;
  // Stamped on the rewards that the first Add makes. Lists appended by the second Add keep
  // whatever marks they came with.
  bool fromIAP;
  RewardList list = {};

  void Add(R type, int key, int64_t amount) {
    list.push_back(std::make_shared<RewardData>(type, key, amount, fromIAP));
  }
  void Add(const RewardList& more) { Append(list, more); }
};

// The products that hold the shop row's amount of one thing.
struct Plain {
  P first, last;
  R type;
};
// Both ends of an entry are included, and a single product has the same first and last. IsParcel
// and Fill both read this table, so a new entry is mailed and filled without further code.
constexpr Plain kPlain[] = {
    {P::gm_package_starter, P::gm_package_starter, R::JEWEL},
    {P::gm_package_daily_2, P::gm_package_daily_2, R::JEWEL},
    {P::gm_package_daily_2_2, P::gm_package_daily_2_5, R::JEWEL},
    {P::gm_jewel_1, P::gm_jewel_6, R::JEWEL},
    {P::gm_package_skillbook, P::gm_package_skillbook, R::SKILLBOOK},
    {P::gm_package_daily_3, P::gm_package_daily_3, R::SKILLBOOK},
    {P::gm_package_daily_3_2, P::gm_package_daily_3_5, R::SKILLBOOK},
    {P::gm_grindstone_daily_1, P::gm_grindstone_daily_5, R::TEAR},
    {P::gm_mimic_key_daily_1, P::gm_mimic_key_daily_5, R::MIMIC_KEY},
    {P::gm_mimic_key_1, P::gm_mimic_key_2, R::MIMIC_KEY},
    {P::gm_heroes_stone_daily_1, P::gm_heroes_stone_daily_5, R::SOUL_STONE},
    {P::gm_heroes_stone_1, P::gm_heroes_stone_2, R::SOUL_STONE},
    {P::gm_heroes_key_daily_1, P::gm_heroes_key_daily_5, R::HEROES_KEY},
    {P::gm_heroes_key_1, P::gm_heroes_key_2, R::HEROES_KEY},
    {P::gm_maze_key_daily_1, P::gm_maze_key_daily_5, R::MAZE_KEY},
    {P::gm_lock_scroll_1, P::gm_lock_scroll_2, R::SCROLL},
    {P::gm_sweep_ticket_1, P::gm_sweep_ticket_2, R::SWEEP_KEY},
    {P::gm_gold_1, P::gm_gold_2, R::COIN},
};

// Compares enumerator values. Inserting a product between two bounds silently puts it into that
// range.
bool Between(P product, P first, P last) { return product >= first && product <= last; }

const MembershipMetaData* MembershipOf(P product) {
  for (const auto& row : SpecDataManager::Instance()->Memberships())
    if (row.pid == EnumName(product)) return &row;
  // A grade of the first season that is no longer sold has today's contents.
  if (!Between(product, P::gm_s1_vip_0, P::gm_s1_vip_17)) return nullptr;
  // Maps by distance from the first grade: gm_s1_vip_3 becomes gm_vip_0 + 3, which is gm_vip_3.
  // Both runs must therefore stay gapless and in the same order. A row under the product's own
  // name wins, since the loop runs first.
  return MembershipOf(static_cast<P>(ToInt(P::gm_vip_0) + ToInt(product) - ToInt(P::gm_s1_vip_0)));
}

// Reads nothing from the shop row, which is why GetPurchaseReward can call it with a blank one.
void AddTreasure(Parcel& parcel) {
  parcel.Add(R::JEWEL, 0, 5000);
  parcel.Add(R::MIMIC_KEY, 0, 5);
  parcel.Add(R::TEAR, 0, 2000);
  parcel.Add(R::HEROES_KEY, 0, 20);
  parcel.Add(R::COIN, 0, 100000000);
  parcel.Add(R::VPOINT, 0, 50);
}

// One item for each place, ready to wear.
void AddSecondStarter(Parcel& parcel) {
  parcel.Add(R::JEWEL, 0, parcel.row.total_amount);
  parcel.Add(R::BOOST, ToInt(P::gm_boost_1), 1);
  for (int id : {12002, 12102, 12202, 12302, 12402, 12502, 12602})
    parcel.list.push_back(Items::Reward(R::EQUIP_3, id, parcel.fromIAP, 20));
}

// So many copies for each common rune; what a rune can't take any more comes as pieces.
void AddRunes(Parcel& parcel) {
  for (const auto& rune : Data().runes) {
    if (!rune->metaData || rune->metaData->grade != 1) continue;
    // With an amount of 10 and room for 4, the player gets 4 copies and 6 pieces. With no room,
    // all 10 come as pieces and no copy entry is added.
    const int64_t copies =
        std::min<int64_t>(parcel.row.total_amount, RewardManager::RuneRoom(*rune));
    if (const int64_t pieces = parcel.row.total_amount - copies; pieces > 0)
      parcel.Add(R::RUNE_PIECE, rune->id, pieces);
    if (copies > 0) parcel.Add(R::RUNE, rune->id, copies);
  }
}

void AddTokens(Parcel& parcel) {
  const std::pair<NpcType, R> kinds[] = {{NpcType::EQUIPMENT, R::TOKEN_EQUIP},
                                         {NpcType::DUNGEON, R::TOKEN_DUNGEON},
                                         {NpcType::REBIRTH, R::TOKEN_REBIRTH}};
  // Adds one entry for each matching NPC and doesn't merge them: an amount of 3 and a value of 2
  // give 6 tokens for that NPC. The amount is widened to 64 bits before it is multiplied.
  for (const auto& [type, token] : kinds)
    for (const auto& npc : Data().npc)
      if (npc->metaData && npc->metaData->type == type)
        parcel.Add(token, 0, int64_t{parcel.row.total_amount} * npc->metaData->value);
}

// The flag marks just the jewels; the three optional rewards are made with true in either case.
// Extracts are handed out by place, so their key isn't used.
RewardList MembershipGoods(const MembershipMetaData& row, bool fromIAP) {
  RewardList list{std::make_shared<RewardData>(R::JEWEL, 0, row.jewel, fromIAP)};
  const std::tuple<R, int, int> rewards[] = {
      {row.reward_type1, row.reward_key1, row.reward_count1},
      {row.reward_type2, row.reward_key2, row.reward_count2},
      {row.reward_type3, row.reward_key3, row.reward_count3}};
  for (const auto& [type, key, count] : rewards) {
    if (type == R::NONE) continue;
    Append(list, type == R::EXTRACT ? RewardManager::ForEachPlace(type, count, true)
                                    : RewardManager::GetReward(RewardData(type, key, count, true)));
  }
  return list;
}

// Whether a product comes as a mail that holds its goods. The others are paid by their dialogs.
bool IsParcel(P product) {
  for (const auto& plain : kPlain)
    if (Between(product, plain.first, plain.last)) return true;
  // Keep this in step with Fill and GetPurchaseReward. A product allowed here but handled in
  // neither would arrive with its VPOINT entry alone.
  return Between(product, P::gm_package_all_rune, P::gm_package_treasure) ||
         Between(product, P::gm_package_daily_4, P::gm_package_daily_4_5) ||
         product == P::gm_egg_set_daily ||
         Between(product, P::gm_random_egg_daily_1, P::gm_egg_pack_daily_5) ||
         product == P::gm_package_token || Between(product, P::gm_vip_0, P::gm_vip_17) ||
         Between(product, P::gm_s1_vip_0, P::gm_s1_vip_17);
}

void Fill(Parcel& parcel, P product) {
  const int64_t total = parcel.row.total_amount;
  for (const auto& plain : kPlain)
    if (Between(product, plain.first, plain.last)) return parcel.Add(plain.type, 0, total);

  if (Between(product, P::gm_package_daily_4, P::gm_package_daily_4_5)) {
    parcel.Add(RewardManager::ForEachPlace(R::EXTRACT, total, true));
  } else if (product == P::gm_egg_set_daily) {
    parcel.Add(R::EGG_GOLD, 0, 1);
    parcel.Add(RewardManager::PickEgg(9, true));
  } else if (Between(product, P::gm_random_egg_daily_1, P::gm_random_egg_daily_5)) {
    parcel.Add(RewardManager::PickEgg(total, true));
  } else if (Between(product, P::gm_egg_pack_daily_1, P::gm_egg_pack_daily_5)) {
    // The row's total counts the gold eggs, and its bonus counts the picked ones.
    parcel.list.push_back(std::make_shared<RewardData>(R::EGG_GOLD, 0, total));
    parcel.Add(RewardManager::PickEgg(parcel.row.bonus, false));
  } else if (Between(product, P::gm_package_all_rune, P::gm_package_all_rune_3)) {
    AddRunes(parcel);
  } else if (product == P::gm_package_starter_2) {
    AddSecondStarter(parcel);
  } else if (product == P::gm_package_token) {
    AddTokens(parcel);
  }
}

}  // namespace

void PurchaseManager::BuyItem(const std::string& productId, Bought onResult) {
  auto* network = NetworkManager::Instance();
  const auto product = EnumParse<P>(productId);
  // An unknown id, the none product or a missing network is answered at once with false and a null
  // record, and nothing is sent.
  if (!network || !product || *product == P::none) {
    LogError("the store doesn't sell " + productId);
    if (onResult) onResult(false, productId, nullptr);
    return;
  }
  // Current membership grades carry version 2; everything else, first-season grades included,
  // carries 0.
  const int version = Between(*product, P::gm_vip_0, P::gm_vip_17) ? MembershipVersion : 0;
  // The lambda holds copies because the reply may come after this function has returned. The
  // version is set before the callback, so the callback sees a complete record, and saving comes
  // last, so changes the callback makes to it are saved too.
  network->BuyProduct(productId, version, IsParcel(*product),
                      [productId, version, onResult](NetworkState, bool success) {
                        const auto record = success ? Data().AddPurchaseRecord(productId) : nullptr;
                        if (record) record->v = version;
                        if (onResult) onResult(success, productId, record);
                        if (record) Data().SaveData(DataType::Purchase);
                      });
}

void PurchaseManager::BuyItem(PurchaseProductID id, Bought onResult) {
  BuyItem(std::string(EnumName(id)), std::move(onResult));
}

std::string PurchaseManager::GetProductPrice(const std::string& productId) {
  const auto product = EnumParse<P>(productId);
  return product ? GetProductPrice(*product) : "...";
}

std::string PurchaseManager::GetProductPrice(PurchaseProductID id) {
  const auto* row = SpecDataManager::Instance()->GetShopData(ToInt(id));
  // A missing row or a price that isn't in cash gives the dots.
  return row && row->price_type == PriceType::CASH ? "$" + StringUtil::Number(row->price, "0.00")
                                                   : "...";
}

RewardList PurchaseManager::GetPurchaseReward(int pid) {
  const auto product = static_cast<P>(pid);
  // An empty list means that the product isn't mailed, not that the purchase failed.
  if (!IsParcel(product)) return {};
  if (const bool isVip = Between(product, P::gm_vip_0, P::gm_vip_17);
      isVip || Between(product, P::gm_s1_vip_0, P::gm_s1_vip_17)) {
    if (const auto* membership = MembershipOf(product)) {
      RewardList goods = MembershipGoods(*membership, isVip);
      const auto* shop = SpecDataManager::Instance()->GetShopData(pid);
      if (shop && shop->v_point > 0)
        goods.push_back(std::make_shared<RewardData>(R::VPOINT, 0, shop->v_point, true));
      return goods;
    }
    LogError("there is no membership for " + std::string(EnumName(product)));
    return {};
  }
  // Static, so that the parcel's reference stays valid when the shop has no row. Only the treasure
  // package gets past the check below without a row.
  static const ShopMetaData kNoRow;
  const auto* row = SpecDataManager::Instance()->GetShopData(pid);
  Parcel parcel{row ? *row : kNoRow, true};
  if (product == P::gm_package_treasure) {
    AddTreasure(parcel);
    return parcel.list;
  }
  if (!row) {
    LogError("the shop has no row " + std::to_string(pid));
    return {};
  }
  parcel.Add(R::VPOINT, 0, row->v_point);
  Fill(parcel, product);
  return parcel.list;
}

// Not a mere query: some products change time data or add a purchase record, so call it once for
// each purchase.
RewardList RewardManager::GetPurchaseProducts(int pid) {
  const auto* row = SpecDataManager::Instance()->GetShopData(pid);
  if (!row) return {};
  const auto product = static_cast<P>(pid);
  Parcel parcel{*row, false};
  if (row->v_point > 0) parcel.Add(R::VPOINT, 0, row->v_point);

  // One lambda serves three pairs of fields through references. It pays the jewels now and sets
  // the counter to 6; buying again while 2 are left gives 6, not 8.
  auto subscribe = [&](int& days, bool& taken) {
    days = 6;
    taken = true;
    parcel.Add(R::JEWEL, 0, row->total_amount);
    Data().SaveData(DataType::Time);
  };
  TimeData& time = *Data().time;
  switch (product) {
    case P::gm_package_starter:
      parcel.Add(R::JEWEL, 0, row->total_amount);
      break;
    case P::gm_package_skillbook:
      parcel.Add(R::SKILLBOOK, 0, row->total_amount);
      break;
    case P::gm_package_all_rune:
    case P::gm_package_all_rune_2:
    case P::gm_package_all_rune_3:
      // Every rune in the spec gets the full amount here, with no check of grade or room, unlike
      // AddRunes.
      for (const auto& rune : SpecDataManager::Instance()->Runes())
        parcel.Add(R::RUNE, rune.id, row->total_amount);
      break;
    case P::gm_package_starter_2:
      AddSecondStarter(parcel);
      break;
    case P::gm_package_treasure:
      AddTreasure(parcel);
      break;
    case P::gm_jewel_daily_1:
      subscribe(time.dJ1, time.bDJ1);
      break;
    case P::gm_jewel_daily_2:
      subscribe(time.dJ2, time.bDJ2);
      break;
    case P::gm_jewel_daily_3:
      subscribe(time.dJ3, time.bDJ3);
      break;
    case P::gm_package_char_level_1:
      // The record is added before the event is raised, so listeners already find the purchase.
      // The parcel gains no goods beyond the VPOINT entry.
      Data().AddPurchaseRecord(std::string(EnumName(product)));
      PurchaseManager::LevelPackageBought(product);
      break;
    case P::gm_package_char_level_2:
      Data().AddPurchaseRecord(std::string(EnumName(product)));
      PurchaseManager::LevelPackageBought(product);
      break;
    default:
      break;
  }
  return parcel.list;
}
