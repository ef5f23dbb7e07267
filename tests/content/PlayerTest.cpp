// A player's state by the real tables.
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "RealTables.h"
#include "data/records/progress/RebirthReward.h"
#include "network/records/LoginRecords.h"
#include "rules/Gains.h"
#include "rules/StatCalculator.h"

namespace {

// Builds a player from the real tables and checks that the rules turn table rows into real
// effects: starting gear, shop stock, skin, helmet and bond bonuses, rebirth pay. The tests share
// one pattern: measure through StatCalculator, Gains or DataManager, change a single thing in
// data, refresh the derived values, then measure again. The refresh matters, since fields are
// written directly and not through the game's own setters. A fresh fixture for each test keeps
// these edits apart.
class PlayerTest : public testing::Test {
 protected:
  // The stores come first, as data refers into them; the members are declared in the same order
  // for that reason.
  PlayerTest() : stores(RealTables()), data(*stores.data) {
    data.SetServerData(std::make_shared<LobbyInfo>());
  }
  TestStores stores;
  DataManager& data;
};

TEST_F(PlayerTest, StartsWithAllThatTheTablesPromise) {
  EXPECT_EQ(data.equipments.size(), 4u);
  EXPECT_GT(data.hero->weapon, 0);
  EXPECT_GT(data.skills.front()->lv, 0);
  EXPECT_FALSE(data.CheckValidationMasteryPoint());
  EXPECT_TRUE(data.GetCurMimicData());
  EXPECT_FALSE(data.Heroes().empty());
}

TEST_F(PlayerTest, CampShopIsFullAtEveryDifficulty) {
  for (int difficulty = 1; difficulty <= 12; ++difficulty) {
    data.RefreshRebirthShop(difficulty);
    EXPECT_EQ(data.rebirthShop->items.size(), 6u) << difficulty;
  }
}

TEST_F(PlayerTest, EachBonusOfASkinRaisesANumber) {
  // A bonus missing from this map would be inserted as 0 by the lookups below, and 0 > 0 fails, so
  // a new skin option has to be added here too.
  const auto numbers = [] {
    return std::map<StatKey, float>{
        {StatKey::gold, StatCalculator::GetSkinBonusCoinPer()},
        {StatKey::gold_capacity, StatCalculator::GetSkinBonusCoinCapacityPer()},
        {StatKey::rebirth, StatCalculator::GetSkinBonusStonePer()},
        {StatKey::exp, StatCalculator::GetSkinBonusExpPer()},
        {StatKey::essence, StatCalculator::GetSkinBonusEssencePer()},
        {StatKey::hero_star_rate, StatCalculator::GetSkinBonusHeroStarUp()},
        {StatKey::grind, StatCalculator::GetSkinBonusGrindValue()},
        {StatKey::maze_key, StatCalculator::GetSkinBonusDailyMazeKeyValue()}};
  };
  for (const auto& row : stores.spec->Skins())
    for (size_t i = 0; i < row.optionList.size(); ++i) {
      if (row.optionList[i] == StatKey::none) continue;
      // Without skins the first measurement is a clean base for this one option.
      data.skins.clear();
      StatCalculator::UpdateSkinData();
      auto before = numbers();
      for (int level : {1, 2}) {
        StatCalculator::SetSkinOptionValue(level, row.id);
        auto after = numbers();
        EXPECT_GT(after[row.optionList[i]], before[row.optionList[i]])
            << row.id << ": " << EnumName(row.optionList[i]) << " at level " << level;
        // Level 2 is thus held against level 1, not against having no skin at all.
        before = after;
      }
    }
  StatCalculator::UpdateSkinData();
}

TEST_F(PlayerTest, TheManaOfEachHelmetIsFelt) {
  data.hero->head = 0;
  StatCalculator::UpdateEquipData();
  // Measured once with a bare head, so a helmet is compared with none and not with the one before
  // it.
  const int without = StatCalculator::GetHeroManaHeal();
  for (const auto& row : stores.spec->EquipmentNews()) {
    if (row.type != EquipmentType::HEAD) continue;
    auto helmet = std::make_shared<EquipmentData>(&row);
    // The id is built from the row, which keeps the helmets apart while they pile up in the bag.
    data.hero->head = helmet->eId = 1000000 + row.id;
    data.equipments.push_back(helmet);
    StatCalculator::UpdateEquipData();
    EXPECT_GT(StatCalculator::GetHeroManaHeal(), without) << row.id;
  }
}

TEST_F(PlayerTest, EachBondRaisesANumber) {
  using S = StatCalculator;
  const auto numbers = [] {
    return std::map<StatKey, double>{
        {StatKey::atk, S::GetHeroAtk(false).convert_to<double>()},
        {StatKey::hp, S::GetHeroHp(false).convert_to<double>()},
        {StatKey::defense, S::GetHeroDefense(false).convert_to<double>()},
        {StatKey::atk_speed, S::GetHeroAtkSpeed(1, false)},
        {StatKey::cri_rate, S::GetHeroCriticalRate(false)},
        {StatKey::cri_power, S::GetHeroCriticalPower(false)},
        {StatKey::hp_gen, S::GetHeroHeal(false).convert_to<double>()},
        {StatKey::super_crit, S::GetHeroSuperCriticalRate(false)},
        {StatKey::skill_damage, S::GetSkillDamageRateByType(SkillType::DARK)},
        {StatKey::gold, Gains::CoinRate()},
        {StatKey::exp, Gains::ExpRate()},
        {StatKey::equip_drop, Gains::DropRate()}};
  };
  // Set before the first measurement, so these levels count in both readings and the difference
  // comes from the bond.
  data.hero->defLvSeq = data.hero->atkLvSeq = data.hero->hpLvSeq = 100;
  for (const auto& bond : data.HeroesFriendships()) {
    const StatKey key = bond->metaData->stat_key;
    // Taken anew for each bond, because the bonds raised earlier stay at level 5.
    auto before = numbers();
    if (!before.contains(key)) continue;  // the companions' own
    bond->lv = 5;
    data.RefreshStatusData();
    EXPECT_GT(numbers()[key], before[key]) << bond->id << ": " << EnumName(key);
  }
}

TEST_F(PlayerTest, RebirthPaysForTheStagesThatItSkips) {
  EXPECT_EQ(data.GetRebirthReward(0).jumpStage, 0);
  data.user->curAccStage = 100;
  // Both are asked at stage 100, so they differ by the argument alone.
  const RebirthReward near = data.GetRebirthReward(0), far = data.GetRebirthReward(900);
  EXPECT_GT(near.jumpStage, 5);
  EXPECT_GT(near.exp, 0);
  EXPECT_GT(far.exp, near.exp);
  EXPECT_GT(far.coin, near.coin);
  data.user->curAccStage = 1000;
  EXPECT_GT(data.GetRebirthReward(100000).jumpStage, 0);  // past the last row
}

}  // namespace
