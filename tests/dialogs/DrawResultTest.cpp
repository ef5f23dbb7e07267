// The order in which the results of a draw are revealed.
#include <gtest/gtest.h>

#include "data/records/RewardData.h"
#include "dialogs/draw/DrawResultPop.h"

namespace {

using enum RewardType;
using Rewards = std::vector<std::shared_ptr<RewardData>>;

// Each entry gets a record of its own, so equal rewards start out as separate objects.
Rewards Drawn(std::initializer_list<RewardData> rewards) {
  Rewards list;
  for (const auto& reward : rewards) list.push_back(std::make_shared<RewardData>(reward));
  return list;
}
// Flattens a list into one string, so order, key and amount are compared together and a failure
// prints the whole list.
std::string Text(const Rewards& list) {
  std::string text;
  for (const auto& reward : list)
    text += std::string(EnumName(reward->reward_type)) + " " + std::to_string(reward->reward_key) +
            " x" + std::to_string(reward->reward_amount) + "; ";
  return text;
}

TEST(DrawResult, LegendsStayAloneAndCommonThingsAreSummedUp) {
  const Rewards drawn = Drawn({{EQUIP_2, 12001, 1},
                               {EQUIP_4, 14001, 1},
                               {EXTRACT, 1001, 2},
                               {EQUIP_1, 11001, 1},
                               {EQUIP_2, 12001, 1},
                               {EQUIP_4, 14205, 1},
                               {EXTRACT, 1001, 1},
                               {EQUIP_4, 14001, 1},
                               {EQUIP_3, 13001, 1}});
  // EQUIP_4 is never merged, so 14001 appears twice, with the higher key 14205 in front. The rest
  // is summed by key, such as EXTRACT 2 + 1 = 3, and follows with essences first and then falling
  // grades.
  EXPECT_EQ(Text(EquipmentRewardsPop::Sorted(drawn)),
            "EQUIP_4 14205 x1; EQUIP_4 14001 x1; EQUIP_4 14001 x1; EXTRACT 1001 x3; "
            "EQUIP_3 13001 x1; EQUIP_2 12001 x2; EQUIP_1 11001 x1; ");
  // The result shows 12001 x2, so adding up inside the drawn records would turn this 1 into 2.
  EXPECT_EQ(drawn[0]->reward_amount, 1) << "what is paid stays as it is";
}

TEST(DrawResult, CompanionsRiseToTheLegendsThenJewels) {
  const Rewards drawn = Drawn({{HEROES_4, 40003, 2},
                               {JEWEL, 0, 10},
                               {HEROES_2, 20001, 1},
                               {HEROES_1, 10002, 3},
                               {JEWEL, 0, 5},
                               {HEROES_4, 40001, 20},
                               {HEROES_1, 10002, 2},
                               {COIN, 0, 7},
                               {HEROES, 30001, 20}});
  // Equal companions are summed, 3 + 2 = 5 for 10002, and so are the jewels, 10 + 5 = 15. The
  // coins do not appear in the list at all.
  EXPECT_EQ(Text(HeroesRewardsPop::Sorted(drawn)),
            "HEROES 30001 x20; HEROES_1 10002 x5; HEROES_2 20001 x1; HEROES_4 40003 x2; "
            "HEROES_4 40001 x20; JEWEL 0 x15; ");
}

}  // namespace
