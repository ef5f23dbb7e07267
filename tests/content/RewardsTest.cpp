// What the real tables promise can be drawn and paid.
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "Bake.h"
#include "RealTables.h"
#include "data/spec/PurchaseProductID.h"
#include "network/records/LoginRecords.h"
#include "rules/PurchaseManager.h"
#include "rules/RewardKinds.h"

namespace {

// Draws from the chests, shops and reward tables and pays out what comes, to prove that a promised
// reward has a kind that can grant it. Most tests feed ExpectPayable, directly or through
// ExpectRows, which checks the expanded list and then really saves it. While a test runs, an error
// in the log counts as a failure, so a pay-out that merely complains is caught as well.
class RewardsTest : public testing::Test {
 protected:
  RewardsTest() : stores(std::make_unique<TestStores>(RealTables())) {
    stores->data->SetServerData(std::make_shared<LobbyInfo>());
    // Hooked in after the server data is set, so it hears what the tests do and not the setup.
    SetLogHook([](LogLevel level, const std::string& text) {
      if (level == LogLevel::Error) ADD_FAILURE() << text;
    });
  }
  // The hook is not tied to the fixture and would go on reporting failures in later tests, so an
  // empty one replaces it.
  ~RewardsTest() override { SetLogHook({}); }

  // After their expansion nothing is left that the pay-out would pass over.
  static void ExpectPayable(const RewardList& list, const std::string& source) {
    EXPECT_FALSE(list.empty()) << source;
    for (const auto& reward : list) {
      // Find may give null for an unknown type; the check below stops there before it looks at
      // grant.
      const auto* kind = RewardKind::Find(reward->reward_type);
      EXPECT_TRUE(kind && kind->grant) << source << ": " << EnumName(reward->reward_type);
    }
    RewardManager::SaveRewards(list, CurrencyLocation::NONE);
    DataManager::Instance()->equipments.clear();  // a full bag only costs time
  }
  template <class Rows>
  static void ExpectRows(const Rows& rows, const char* table) {
    // Rows without a reward are passed over. The others are tried with a count of 1, so the
    // table's own counts play no part.
    for (const auto& row : rows)
      if (row.reward_type != RewardType::NONE)
        ExpectPayable(RewardManager::GetReward(RewardData(row.reward_type, row.reward_key, 1)),
                      table + (" " + std::to_string(row.id)));
  }

  std::unique_ptr<TestStores> stores;
};

TEST_F(RewardsTest, TheChestsOfAMissionLeaveRoomInTheBag) {
  constexpr int kFreeChests = 5;
  for (const auto& mission : stores->spec->GuideMissions()) {
    if (mission.type != GuideMissionType::OPEN_CHEST) continue;
    size_t pieces = 0;
    // The lists are counted but not paid, so the bag stays as it was. With room for 100 pieces the
    // limit is 33: 32 would pass, 33 fail.
    for (int64_t i = 0; i < mission.value; ++i)
      pieces += RewardManager::OpenMimic(stores->spec->Mimics().front(), kFreeChests, false).size();
    EXPECT_LT(pieces, size_t(stores->data->GetIvenMax() / 3)) << mission.id;
  }
}

TEST_F(RewardsTest, EveryChestAndShopHasSomethingToDraw) {
  const auto& spec = *stores->spec;
  for (const auto& chest : spec.Chests())
    for (int level : {1, 60}) {
      // Set before the draw, so that a chest is tried by a beginner and by a grown player.
      stores->data->user->level = level;
      ExpectPayable(RewardManager::OpenChest(chest.id, 5, false, true, 12, false),
                    "chest " + std::to_string(chest.id));
    }
  // Two hundred draws give the rarer results a chance to show up.
  for (const auto& mimic : spec.Mimics())
    ExpectPayable(RewardManager::OpenMimic(mimic, 200, false),
                  "equipment chest " + std::to_string(mimic.lv));
  ExpectPayable(RewardManager::OpenMimicHeroes(1000, -1, false), "companions");
  ExpectPayable(RewardManager::GetBackStreetReward(2000), "back street");
  ExpectPayable(RewardManager::GetRaidTokenReward(2000), "raid shop");
  for (const auto& place : EnumMembers<EquipmentType>())
    EXPECT_GT(RewardManager::PickOption(static_cast<EquipmentType>(place.value)), 0) << place.name;
}

TEST_F(RewardsTest, EveryPromisedRewardIsPayable) {
  const auto& spec = *stores->spec;
  ExpectRows(spec.Quests(), "quest");
  ExpectRows(spec.Achievements(), "achievement");
  ExpectRows(spec.GuideMissions(), "guide mission");
  ExpectRows(spec.Attendances(), "attendance");
  ExpectRows(spec.EventRewards(), "event");
  ExpectRows(spec.MembershipShops(), "membership shop");
  ExpectRows(spec.RebirthShops(), "camp shop");
  ExpectRows(spec.VideoUrls(), "video");
}

TEST_F(RewardsTest, EveryMailedProductHasGoods) {
  int products = 0;
  for (const auto& product : EnumMembers<PurchaseProductID>()) {
    const auto goods = PurchaseManager::GetPurchaseReward(static_cast<int>(product.value));
    // Products without mailed goods are legitimate and skipped; the count at the end keeps this
    // from hiding a table that gives nothing.
    if (goods.empty()) continue;
    ++products;
    ExpectPayable(goods, std::string(product.name));
  }
  EXPECT_GT(products, 80);
}

}  // namespace
