/*
 * Follows rewards from their definition to the player's records. GetReward, OpenChest and the
 * purchase functions make lists of entries, while SaveRewards applies a list to the data and
 * returns a mask of the categories it touched. The tests check both halves, and also what becomes
 * of surplus pieces, unknown keys, timers and common items. Short and Is turn entries into plain
 * tuples, so that whole lists can be compared in order.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "foundation/core/ServerTime.h"
#include "rules/PurchaseManager.h"
#include "rules/RewardKinds.h"
#include "rules/RewardManager.h"

namespace {

using R = RewardManager;
using enum RewardType;
using testing::ElementsAre;

constexpr std::string_view kTables = R"({
  "EquipExp":[{"lv":1,"last":0,"value":25},{"lv":20,"last":700,"value":90}],
  "EquipmentNew":[{"id":12002,"type":"WEAPON","grade":2,"rarity":1,"visible":"Y"},
    {"id":14002,"type":"BODY","grade":4,"rarity":1,"visible":"Y"},
    {"id":11002,"type":"HEAD","grade":1,"rarity":1,"visible":"Y"},{"id":13002,"type":"HEAD","grade":3,"rarity":1,"visible":"Y"}],
  "Rune":[{"id":20001,"grade":1,"need_exp":10,"unlock_lv":1}],
  "Heroes":[{"id":30001,"grade":3,"show":true}],
  "Skins":[{"id":10001,"completeCount":10,"cnt_inc":2,"max_level":7}],
  "Npc":[{"id":1,"type":"EQUIPMENT","value":2,"value_all":5},{"id":2,"type":"DUNGEON","value_all":3},
         {"id":3,"type":"REBIRTH","value_all":1}],
  "PassEvent":[{"id":1,"type":2002}],
  "Membership":[{"id":1,"pid":"gm_vip_0","jewel":70,"reward_type1":"COIN","reward_count1":9,
                 "reward_type2":"EXTRACT","reward_count2":5}],
  "Chest":[{"id":1,"coin":100,"rune":1,"equip_count":2,"equip_2":2},
           {"id":2,"raid_type":"GREEN","extract":4,"extract_odds":2},
           {"id":3,"equip_count":6}],
  "ChestReward":[{"chest_id":3,"reward_type":"EQUIP_4","weight":50},
                 {"chest_id":3,"reward_type":"EQUIP_2","weight":1}],
  "Shop":[{"id":90201,"total_amount":24},{"id":100001,"v_point":5},{"id":93001},{"id":93002},{"id":93003},{"id":93004},
          {"id":90002,"v_point":3,"total_amount":10},{"id":90401,"total_amount":300,"price_type":"CASH","price":4.99}]
})";

class RewardTest : public testing::Test {
 protected:
  RewardTest() : stores(kTables), data(*stores.data) {
    Random::Seed(3);
    data.user->coinN = 0;
    data.user->pick = data.user->mazeKey = 0;
    // rune and companion share their records with the lists in data, so a test that changes
    // rune->lv changes what the rules see.
    rune = Own(data.runes, stores.spec->Runes()[0]);
    rune->lv = 3;
    companion = Own(data.heroes, stores.spec->HeroesMetas()[0]);
    for (const auto& row : stores.spec->Npcs()) Own(data.npc, row);
    Own(data.passEvents, stores.spec->PassEvents()[0]);
  }
  template <class T, class Row>
  static std::shared_ptr<T> Own(std::vector<std::shared_ptr<T>>& list, const Row& row) {
    return list.emplace_back(std::make_shared<T>(&row));
  }

  // Each category as it would be saved.
  std::map<DataType, std::string> Saved() {
    // Texts and not records, so that an earlier state can be kept while the live data changes.
    return {
        {DataType::User, ToJson(*data.user)},         {DataType::Hero, ToJson(*data.hero)},
        {DataType::Time, ToJson(*data.time)},         {DataType::Equipment, Text(data.equipments)},
        {DataType::Rune, Text(data.runes)},           {DataType::Npc, Text(data.npc)},
        {DataType::PassEvent, Text(data.passEvents)}, {DataType::Heroes, Text(data.heroes)},
        {DataType::Skins, Text(data.skins)}};
  }
  template <class T>
  static std::string Text(const std::vector<std::shared_ptr<T>>& list) {
    std::string text;
    for (const auto& record : list) text += ToJson(*record);
    return text;
  }
  static RewardList List(std::initializer_list<RewardData> rewards) {
    RewardList list;
    for (const auto& reward : rewards) list.push_back(std::make_shared<RewardData>(reward));
    return list;
  }
  static std::vector<std::tuple<RewardType, int, int64_t>> Short(const RewardList& list) {
    // The entries are pointers, which would compare by address; tuples compare by type, key and
    // amount.
    std::vector<std::tuple<RewardType, int, int64_t>> all;
    for (const auto& reward : list)
      all.push_back({reward->reward_type, reward->reward_key, reward->reward_amount});
    return all;
  }
  static auto Is(RewardType type, int key, int64_t amount) {
    return testing::Eq(std::tuple(type, key, amount));
  }

  TestStores stores;
  DataManager& data;
  std::shared_ptr<RuneData> rune;
  std::shared_ptr<HeroesData> companion;
};

TEST_F(RewardTest, EveryKindChangesSomethingAndSaysWhat) {
  for (const auto& member : EnumMembers<RewardType>()) {
    const auto type = static_cast<RewardType>(member.value);
    const auto* kind = RewardKind::Find(type);
    if (!kind || !kind->grant) continue;
    SCOPED_TRACE(member.name);
    // The key has to suit the type, or nothing would be granted and the check of any would fail.
    // The comparisons rely on EQUIP to EQUIP_5 and HEROES to HEROES_4 being consecutive in the
    // enum.
    const int key = type >= EQUIP && type <= EQUIP_5           ? 12002
                    : type == RUNE                             ? 20001
                    : type == BOOST                            ? 90201
                    : type == EXTRACT || type == EXTRACT_SMALL ? 1004
                    : type >= HEROES && type <= HEROES_4       ? 30001
                    : type == SKIN_PIECE                       ? 10001
                    : type == ELIXIR                           ? 100403
                                                               : 0;
    // Taken anew for each type, since what earlier types granted stays in data.
    const auto before = Saved();
    const DataType changed = R::SaveRewards(List({{type, key, 2}}), CurrencyLocation::MAIL);
    bool any = false;
    for (const auto& [category, text] : Saved()) {
      if (text == before.at(category)) continue;
      any = true;
      // A category that changed must be in the mask. The reverse is not asked: even an empty list
      // gives a mask that isn't zero.
      EXPECT_TRUE(HasFlag(changed, category)) << EnumName(category);
    }
    EXPECT_TRUE(any);
  }
}

TEST_F(RewardTest, AskedForMasks) {
  const auto mask = [](const RewardData& reward) {
    return ToInt(R::SaveRewards(List({reward}), CurrencyLocation::MAIL));
  };
  // Plain numbers pin the bits themselves: 98 is 64 + 32 + 2. An empty list yields 2, the same bit
  // that a coin reward sets.
  EXPECT_EQ(ToInt(R::SaveRewards({}, CurrencyLocation::MAIL)), 2);
  EXPECT_EQ(mask({COIN, 0, 500}), 2);
  EXPECT_EQ(mask({EQUIP, 12002, 2}), 98);
  EXPECT_EQ(data.equipments.size(), 2u);
  EXPECT_EQ(mask({TOKEN_ALL, 0, 2}), 2 | 8192);
  // Two of TOKEN_ALL give each record twice its value_all: 2 * 5, 2 * 3 and 2 * 1. The value of 2
  // in the first row plays no part.
  EXPECT_THAT((std::vector{data.npc[0]->ticket, data.npc[1]->ticket, data.npc[2]->ticket}),
              ElementsAre(10, 6, 2));
  // The levels bought by themselves stand in the hero's record.
  EXPECT_EQ(mask({FROZEN_SPIRIT, 0, 1}), 2 | 4);
}

TEST_F(RewardTest, OneBadEntryDoesNotCostTheOthers) {
  // Four entries cannot be granted, three for their keys and one for the type MANY. Jewels and a
  // companion come after them, so giving up at the first bad entry would show.
  const auto mask = R::SaveRewards(List({{COIN, 0, 500},
                                         {EQUIP_3, 999, 1},
                                         {HEROES, 999, 1},
                                         {ELIXIR, 5, 1},
                                         {MANY, 0, 1},
                                         {JEWEL, 0, 7},
                                         {HEROES_2, 30001, 4}}),
                                   CurrencyLocation::MAIL);
  EXPECT_EQ(data.user->coinN, 500);
  EXPECT_EQ(data.user->jewel, 7);
  EXPECT_EQ(companion->exp, 4);
  // The EQUIP_3 entry that came to nothing leaves no equipment bit behind.
  EXPECT_EQ(mask, DataType::User | DataType::Heroes);
  EXPECT_TRUE(R::GetReward(RewardData(EQUIP, 999, 1)).empty());
}

TEST_F(RewardTest, DefinitionsExpand) {
  EXPECT_THAT(Short(R::GetReward(RewardData(EXTRACT_ALL, 0, 3))),
              ElementsAre(Is(EXTRACT, 1001, 3), Is(EXTRACT, 1002, 3), Is(EXTRACT, 1003, 3),
                          Is(EXTRACT, 1004, 3), Is(EXTRACT, 1005, 3), Is(EXTRACT, 1006, 3),
                          Is(EXTRACT, 1007, 3)));
  // An amount of 2 becomes two entries with an equipment object each, and both carry the purchase
  // mark over from the definition.
  const auto items = R::GetReward(RewardData(EQUIP, 12002, 2, true));
  ASSERT_THAT(Short(items), ElementsAre(Is(EQUIP, 12002, 1), Is(EQUIP, 12002, 1)));
  EXPECT_NE(items[0]->equipment, items[1]->equipment);
  EXPECT_TRUE(items[0]->fromIAP);

  // A skin at its top takes no more pieces.
  data.skins = {std::make_shared<SkinData>()};
  data.skins[0]->id = 10001, data.skins[0]->level = 7;
  EXPECT_THAT(Short(R::GetReward(RewardData(SKIN_PIECE, 10001, 5))),
              ElementsAre(Is(HEROES_KEY, 0, 5)));
  // With 1 piece in hand at level 6 the skin has room for 3 more. The other 2 of the 5 become
  // HEROES_KEY, which comes first in the list.
  data.skins[0]->level = 6, data.skins[0]->count = 1;
  EXPECT_THAT(Short(R::GetReward(RewardData(SKIN_PIECE, 10001, 5))),
              ElementsAre(Is(HEROES_KEY, 0, 2), Is(SKIN_PIECE, 10001, 3)));
}

TEST_F(RewardTest, TimersExtend) {
  const auto now = static_cast<int64_t>(ServerTime::NowSeconds());
  // A timer still running is extended from its own end: 100 + 2 * 3600 = 7300. One that has run
  // out, like the 5 below, starts from the present, and the tolerance of 1 covers a clock that
  // moves on meanwhile.
  data.time->nRGT = now + 100;
  R::AddBoostHours(2);
  EXPECT_EQ(data.time->nRGT, now + 7300);
  data.time->nRGT = 5;
  R::AddBoostHours(2);
  EXPECT_NEAR(double(data.time->nRGT - now), 7200, 1);
  // A 30 here adds 30 * 86400 = 2592000 seconds, which is thirty days, and the second call adds as
  // much again on top of the first.
  R::AddRoyalClubHours(30);
  R::AddRoyalClubHours(30);
  EXPECT_NEAR(double(data.time->nRCT - now), 2 * 2592000, 1) << "a higher club keeps the days";
}

TEST_F(RewardTest, ChestsPayOnce) {
  // Up to the last level the rune takes 10 * (3 + ... + 14) - exp copies.
  rune->exp = 0;
  const auto before = rune->exp;
  // Three chests pay 3 * 100 coins and 3 * 1 runes, but two items in all and not two for each
  // chest.
  const auto list = R::OpenChest(1, 3, false, false, 0, false);
  EXPECT_THAT(Short(list), ElementsAre(Is(COIN, 0, 300), Is(RUNE, 20001, 3), Is(EQUIP_2, 12002, 1),
                                       Is(EQUIP_2, 12002, 1)));
  // Opening draws the prizes without granting them. The rune gains its 3 copies in SaveRewards, so
  // a caller that leaves out that step gives the player nothing.
  EXPECT_EQ(rune->exp, before);
  R::SaveRewards(list, CurrencyLocation::MAIL);
  EXPECT_EQ(rune->exp, before + 3);

  // Level 14 takes 10 * 14 = 140 copies. At 138 there is room for 2, and the other 3 of the 5
  // become pieces.
  rune->lv = 14, rune->exp = 138;
  EXPECT_THAT(Short(R::PickNormalRunes(5, 1, -1)),
              ElementsAre(Is(RUNE, 20001, 2), Is(RUNE_PIECE, 0, 3)));

  // The level sets the amount, and not in rising order: 12 pays 7, while 11 and 13 pay 4.
  for (const auto& [level, amount] : {std::pair{11, 4}, {12, 7}, {13, 4}})
    for (const auto& entry : R::OpenChest(2, 20, false, false, level, false)) {
      EXPECT_EQ(entry->reward_amount, amount);
      EXPECT_THAT(entry->reward_key, testing::AnyOf(1002, 1004));
    }

  int64_t legends = 0;
  // By weight 50 of 51 items would be EQUIP_4, yet the six items of this chest may hold just one.
  for (const auto& entry : R::OpenChest(3, 1, false, true, 0, false))
    legends += entry->reward_type == EQUIP_4;
  EXPECT_EQ(legends, 1);
}

TEST_F(RewardTest, CommonItemsBecomeEssences) {
  // 2300 splits into whole and small essences of the same key, while 24 is too little even for a
  // small one.
  EXPECT_THAT(Short(R::ChangeExtract(2300, 1004)),
              ElementsAre(Is(EXTRACT, 1004, 2), Is(EXTRACT_SMALL, 1004, 2)));
  EXPECT_TRUE(R::ChangeExtract(24, 1004).empty());
  // The type decides and not the key, so the coin entry with an item's key stays, as does the item
  // of grade 4. The three items of grade 2 leave the list and return at its end as 6 small
  // essences, 2 for each.
  auto list = List({{EQUIP_2, 12002, 3}, {COIN, 12002, 9}, {EQUIP_4, 14002, 1}});
  R::EquipmentRewardToExtract(list);
  EXPECT_THAT(Short(list),
              ElementsAre(Is(COIN, 12002, 9), Is(EQUIP_4, 14002, 1), Is(EXTRACT_SMALL, 1001, 6)));
}

TEST_F(RewardTest, BoughtProducts) {
  // The VPOINT entry leads the list even when the row sets no v_point; its amount is then 0.
  EXPECT_THAT(Short(PurchaseManager::GetPurchaseReward(90401)),
              ElementsAre(Is(VPOINT, 0, 0), Is(JEWEL, 0, 300)));
  EXPECT_EQ(PurchaseManager::GetProductPrice("gm_jewel_1"), "$4.99");
  // An unknown product still gets a text to show, and a shop id without a row gives an empty list.
  EXPECT_EQ(PurchaseManager::GetProductPrice("gm_nothing"), "...");
  EXPECT_TRUE(PurchaseManager::GetPurchaseReward(90101).empty());

  // A function and not a stored list, so that each call sees the rune as it was last changed.
  const auto runes = [&] { return Short(PurchaseManager::GetPurchaseReward(90002)); };
  EXPECT_THAT(runes(), ElementsAre(Is(VPOINT, 0, 3), Is(RUNE, 20001, 10)));
  // 140 - 136 leaves room for 4 of the 10. The other 6 become pieces that keep the rune's key,
  // where PickNormalRunes gives key 0.
  rune->lv = 14, rune->exp = 136;
  EXPECT_THAT(runes(), ElementsAre(Is(VPOINT, 0, 3), Is(RUNE_PIECE, 20001, 6), Is(RUNE, 20001, 4)));
  // Level 15 is the top, so all 10 become pieces.
  rune->lv = 15, rune->exp = 0;
  EXPECT_THAT(runes(), ElementsAre(Is(VPOINT, 0, 3), Is(RUNE_PIECE, 20001, 10)));

  const auto membership = Short(PurchaseManager::GetPurchaseReward(100001));
  // Jewels, coins, seven essences and VPOINT make 1 + 1 + 7 + 1 = 10 entries: an EXTRACT reward
  // without a key is spread over all seven kinds. Here VPOINT comes last.
  ASSERT_EQ(membership.size(), 10u);
  EXPECT_THAT(membership[0], Is(JEWEL, 0, 70));
  EXPECT_THAT(membership[1], Is(COIN, 0, 9));
  EXPECT_THAT(membership[8], Is(EXTRACT, 1007, 5));
  EXPECT_THAT(membership[9], Is(VPOINT, 0, 5));
}

}  // namespace
