/*
 * Draws rewards in large numbers and compares the counts with the weights in kTables, then checks
 * the guarantees and the merging of prizes. RewardManager does the drawing, MimicOdds and
 * CompanionOdds give the chances shown, and ExpectWeights judges the counts with a chi-square
 * test. The fixture seeds Random before each test, so results repeat. Counters in the user record,
 * such as mimicL and heroesL, carry over from one opening to the next, so some tests set them
 * beforehand.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "../data/TestStores.h"
#include "rules/MimicOdds.h"
#include "rules/RewardManager.h"

namespace {

using R = RewardManager;

// How far the counts stray from their weights, against what chance explains in all but one of
// some ten thousand runs.
template <class Key>
void ExpectWeights(const std::map<Key, int64_t>& counts, const std::map<Key, double>& weights) {
  // chi sums gap * gap / expected. Of a million draws, a weight of 10 in 1000 expects 10,000, and
  // a count of 10,300 adds 300 * 300 / 10,000 = 9. The weights must be above zero and at least two
  // in number, or a division by zero follows.
  double total = 0, drawn = 0, chi = 0;
  for (const auto& [key, weight] : weights) total += weight;
  for (const auto& [key, count] : counts) {
    drawn += double(count);
    EXPECT_TRUE(weights.contains(key));
  }
  for (const auto& [key, weight] : weights) {
    const auto found = counts.find(key);
    const double expected = drawn * weight / total;
    // A key that was not drawn counts as 0 and so adds its whole expected number to chi.
    const double gap = (found == counts.end() ? 0 : double(found->second)) - expected;
    chi += gap * gap / expected;
  }
  // Four keys give a freedom of 3 and a limit of about 21.8.
  const double freedom = double(weights.size()) - 1;
  // Wilson and Hilferty's approximation.
  const double limit =
      freedom * std::pow(1 - 2 / (9 * freedom) + 3.72 * std::sqrt(2 / (9 * freedom)), 3);
  // With few draws even a wrong weight would stay under the limit.
  EXPECT_GE(drawn, 1'000'000);
  EXPECT_LT(chi, limit);
}

// Some rows must not come up in the draws: item 5 and companion 40004 are hidden in spite of their
// high weights, item 6 and option 5 weigh nothing, and no item has the grade of EQUIP_5.
constexpr std::string_view kTables = R"({
  "EquipExp":[{"lv":1,"last":0,"value":10}],
  "EquipmentNew":[
    {"id":1,"type":"WEAPON","grade":1,"rarity":1,"visible":"Y","mimic_lv":9},
    {"id":2,"type":"WEAPON","grade":2,"rarity":5,"visible":"Y","mimic_lv":9},
    {"id":3,"type":"BODY","grade":2,"rarity":15,"visible":"Y","mimic_lv":9},
    {"id":4,"type":"BODY","grade":2,"rarity":30,"visible":"Y","mimic_lv":9},
    {"id":5,"type":"BODY","grade":2,"rarity":99,"visible":"N","mimic_lv":9},
    {"id":6,"type":"BODY","grade":2,"rarity":0,"visible":"Y","mimic_lv":9},
    {"id":7,"type":"HEAD","grade":3,"rarity":1,"visible":"Y","mimic_lv":9},
    {"id":8,"type":"HEAD","grade":4,"set_id":10008,"vip":3,"visible":"Y"},
    {"id":9,"type":"HEAD","grade":4,"set_id":10009,"vip":1,"visible":"Y"}],
  "Mimic":[{"lv":1,"equip_count":10,"min_set_id":10008,"set_id":10009,"eq_rate_1":3,"eq_rate_2":1}],
  "MimicEquipmentReward":[{"mimic_level":1,"reward_type":"EQUIP_1","weight":600},
    {"mimic_level":1,"reward_type":"EQUIP_2","weight":300},
    {"mimic_level":1,"reward_type":"EQUIP_3","weight":90},
    {"mimic_level":1,"reward_type":"EQUIP_4","weight":10},
    {"mimic_level":1,"reward_type":"EQUIP_5","weight":5000}],
  "ChestReward":[{"chest_id":90001,"reward_type":"HEROES_1","weight":70},
    {"chest_id":90001,"reward_type":"HEROES_2","weight":20},
    {"chest_id":90001,"reward_type":"HEROES_3","weight":9},
    {"chest_id":90001,"reward_type":"HEROES_4","weight":1}],
  "Heroes":[{"id":10001,"grade":1,"rarity":1,"show":true},{"id":20001,"grade":2,"rarity":1,"show":true},
    {"id":30001,"grade":3,"rarity":1,"show":true},{"id":40001,"grade":4,"rarity":6,"show":true},
    {"id":40002,"grade":4,"rarity":3,"show":true},{"id":40003,"grade":4,"rarity":1,"show":true},
    {"id":40004,"grade":4,"rarity":50,"show":false}],
  "EquipAdditional":[{"id":1,"weight":2,"w":1},{"id":2,"weight":2.5,"w":1},{"id":3,"weight":0.3,"w":1},
    {"id":4,"weight":9,"h":1},{"id":5,"weight":0,"w":1}],
  "BackStreet":[{"id":1,"reward_type":"COIN","reward_count":5,"weight":1},
    {"id":2,"reward_type":"RUNE","reward_key":20001,"reward_count":1,"weight":1},
    {"id":3,"reward_type":"RUNE","reward_key":20002,"reward_count":1,"weight":1},
    {"id":4,"reward_type":"JEWEL","reward_count":9,"weight":1,"lucky":1},
    {"id":5,"reward_type":"LEGEND_RANDOM","reward_count":1,"weight":0}]})";

class DrawTest : public testing::Test {
 protected:
  DrawTest() : stores(kTables), user(*stores.data->user) { Random::Seed(20); }
  // Has to be declared before user, which refers to a record inside it.
  TestStores stores;
  UserData& user;
};

TEST_F(DrawTest, ChestGradesAndItemsFollowTheirWeights) {
  const MimicMetaData& mimic = stores.spec->Mimics()[0];
  std::map<int, int64_t> grades, items;
  user.mimicL = -2'000'000;  // no guarantee comes between
  // 1000 rounds of 100 chests with 10 items each make the million that ExpectWeights asks for.
  for (int i = 0; i < 1000; ++i)
    for (const auto& reward : R::OpenMimic(mimic, 100, false))
      ++grades[ToInt(reward->reward_type) - 1100];
  ExpectWeights(grades, {{1, 600}, {2, 300}, {3, 90}, {4, 10}});

  for (int i = 0; i < 1000; ++i)
    for (const auto& reward : R::PickEquipment(2, 1000, 0, 1, false)) {
      ++items[reward->reward_key];
      ASSERT_EQ(reward->equipment->id, reward->reward_key);
    }
  ExpectWeights(items, {{2, 5}, {3, 15}, {4, 30}});
}

TEST_F(DrawTest, TheChancesShownAreThoseDrawn) {
  const MimicOdds odds(stores.spec->Mimics()[0]);
  // 600 of 1000. If the 5000 of EQUIP_5 were part of the total, this would be 0.1.
  EXPECT_FLOAT_EQ(odds.grades[0], 0.6f);
  EXPECT_FLOAT_EQ(odds.grades[2], 0.09f);
  ASSERT_EQ(odds.sets.size(), 2u);
  EXPECT_EQ(odds.sets[0].first, 10008);
  // The 0.01 of the fourth grade is split 3 to 1 between the two sets, after eq_rate_1 and
  // eq_rate_2.
  EXPECT_FLOAT_EQ(odds.sets[0].second, 0.0075f);
  EXPECT_FLOAT_EQ(odds.sets[1].second, 0.0025f);
  ASSERT_EQ(CompanionOdds().size(), 4u);
  EXPECT_EQ(CompanionOdds()[3].first, 4);
  EXPECT_FLOAT_EQ(CompanionOdds()[3].second, 0.01f);
}

TEST_F(DrawTest, CompanionsFollowTheirWeights) {
  std::map<int, int64_t> plain, ratedUp, grades;
  // Amounts are assigned, not added, so each companion must come as one merged entry; otherwise
  // the total falls short of a million.
  for (const auto& reward : R::PickHeroes(4, 1'000'000, -1, false))
    plain[reward->reward_key] = reward->reward_amount;
  ExpectWeights(plain, {{40001, 6}, {40002, 3}, {40003, 1}});
  for (const auto& reward : R::PickHeroes(4, 1'000'000, 40003, false))
    ratedUp[reward->reward_key] = reward->reward_amount;
  // Half the draws go to the companion rated up and the rest go by weight, itself included: 0.5 +
  // 0.5 * 0.1 = 0.55 for 40003 and 0.5 * 0.6 = 0.3 for 40001.
  ExpectWeights(ratedUp, {{40001, 0.3}, {40002, 0.15}, {40003, 0.55}});

  // A whole companion amounts to 20 pieces but is one draw, so 19 come off. Grades are compared
  // with grade 1 and not with the total, because the fourth is left out.
  for (const auto& reward : R::OpenMimicHeroes(1'000'000, -1, true))
    if (reward->reward_key < 40000)  // the others are few, and may be whole ones
      grades[reward->reward_key / 10000] += reward->reward_amount - (reward->isComplete ? 19 : 0);
  ASSERT_EQ(grades.size(), 3u);
  EXPECT_NEAR(double(grades[2]) / double(grades[1]), 20.0 / 70, 0.002);
  EXPECT_NEAR(double(grades[3]) / double(grades[1]), 9.0 / 70, 0.002);
}

TEST_F(DrawTest, OptionsAndEggsFollowTheirWeights) {
  std::map<int, int64_t> options;
  for (int i = 0; i < 1'000'000; ++i) ++options[R::PickOption(EquipmentType::WEAPON)];
  // Weights act rounded up to whole numbers: 2.5 as 3 and 0.3 as 1, while 0 stays 0. Option 4 has
  // no w and must not appear for a weapon.
  ExpectWeights(options, {{1, 2}, {2, 3}, {3, 1}});

  std::map<RewardType, int64_t> eggs;
  for (const auto& reward : R::PickEgg(1'000'000, false))
    eggs[reward->reward_type] = reward->reward_amount;
  using enum RewardType;
  ExpectWeights(eggs, {{EGG_RED, 333}, {EGG_GREEN, 333}, {EGG_BLUE, 333}, {EGG_GOLD, 1}});
  EXPECT_TRUE(R::PickEgg(0, false).empty());
}

TEST_F(DrawTest, EquipmentChestGuaranteesASetItem) {
  MimicMetaData one = stores.spec->Mimics()[0];
  one.equip_count = 0;  // nothing but the guarantee
  user.mimicL = 59;
  // With true as the last argument the opening neither pays the guarantee nor moves mimicL. The
  // same call with false is the sixtieth, pays it and starts the count again.
  EXPECT_TRUE(R::OpenMimic(one, 1, true).empty());
  EXPECT_EQ(user.mimicL, 59);
  const auto list = R::OpenMimic(one, 1, false);
  ASSERT_EQ(list.size(), 1u);
  EXPECT_EQ(list[0]->reward_type, RewardType::EQUIP_4);
  EXPECT_EQ(user.mimicL, 0);
  EXPECT_EQ(user.mimicC, 2);
}

TEST_F(DrawTest, CompanionChestGuaranteesAWholeOne) {
  const auto wholeAtTheEnd = [](const RewardList& list) {
    size_t whole = 0;
    // The size is tested first, so an empty list gives 0 and the index cannot wrap.
    while (whole < list.size() &&
           list[list.size() - 1 - whole]->reward_type == RewardType::HEROES &&
           list[list.size() - 1 - whole]->reward_amount == 20)
      ++whole;
    return whole;
  };
  // Ten at once end with a whole companion and eleven do not; neither call moves heroesL.
  EXPECT_EQ(wholeAtTheEnd(R::OpenMimicHeroes(10, -1, true)), 1u);
  EXPECT_EQ(wholeAtTheEnd(R::OpenMimicHeroes(11, -1, true)), 0u);
  EXPECT_EQ(user.heroesL, 0);
  // Each round goes from 199 to 200 and so meets the guarantee. It is repeated because the
  // companion is drawn, and none of grade 1, with a key below 20000, may turn up.
  for (int i = 0; i < 200; ++i) {
    user.heroesL = 199;
    const auto list = R::OpenMimicHeroes(1, -1, false);
    ASSERT_EQ(wholeAtTheEnd(list), 1u);
    ASSERT_GE(list.back()->reward_key, 20000);
    ASSERT_EQ(user.heroesL, 0);
  }
}

TEST_F(DrawTest, PrizesMergeOnlyWithTheirOwnKind) {
  int64_t coin = 0, lucky = 0, runes = 0;
  const auto list = R::GetBackStreetReward(400);
  for (const auto& prize : list) {
    // A coin prize pays 5 and a rune prize 1, so the amounts turn back into numbers of draws,
    // which must add up to 400.
    if (prize->reward_type == RewardType::COIN) coin += prize->reward_amount / 5;
    if (prize->reward_type == RewardType::RUNE) runes += prize->reward_amount;
    if (prize->isLucky) ++lucky;
    if (prize->isLucky) {
      EXPECT_EQ(prize->reward_amount, 9);
    }
  }
  EXPECT_EQ(coin + lucky + runes, 400);
  // Lucky prizes stay one entry for each draw, while the others merge by type and key.
  EXPECT_EQ(list.size(), size_t(lucky + 3));  // coins, and each rune by itself
}

}  // namespace
