/*
 * Checks the hero's computed stats against totals worked out by hand from one small set of tables.
 * The fixture builds a hero with a worn weapon, masteries and a rune, and StatCalculator gathers
 * the gear totals that the getters then read. Those totals are static and last between calls, so a
 * change to worn items or options needs UpdateEquipData before the next read, and a change to
 * skins needs UpdateSkinData. The hero's levels and the season take effect at once.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "rules/SeasonMode.h"
#include "rules/StatCalculator.h"

namespace {

using S = StatCalculator;

constexpr std::string_view kTables = R"({
  "CharGrowth":[{"lv_min":0,"lv_max":10,"atk":5,"hp":50,"dp":3,"hp_gen":2,"crit_dmg":0.01},
                {"lv_min":10,"lv_max":100,"atk":7,"hp":70,"dp":4,"hp_gen":3,"crit_dmg":0.02}],
  "Membership":[{"id":1,"vp_last":0,"attack_rate":0.1,"hp_rate":0.2}],
  "GameConfig":[{"id":1,"key":"forest_stat_atk","value":"0.5"}],
  "Mastery":[{"id":10101,"base_rate":0.1},{"id":20101,"base_rate":0.1},{"id":20103,"base_rate":0.5},
             {"id":30101,"base_rate":0.25}],
  "Rune":[{"id":20401,"base_rate":0.1}],
  "EquipmentNew":[{"id":1,"type":"WEAPON","grade":3,"atk":0.5,"hp":0.5,"hp_heal":1,"defense":0.5,
                   "cri_power":0.3,"mana":50},
                  {"id":2,"type":"WEAPON","grade":4,"atk":2,"atk_speed":12,"cri_rate":1.5,"hp":1}],
  "EquipAdditional":[{"id":1,"option_type":"ATK_POWER","value":0.2},
                     {"id":2,"option_type":"HP_MAX","value":0.2},
                     {"id":3,"option_type":"HP_TO_ATK","value":100},
                     {"id":4,"option_type":"CRI_RATE","value":1.15},
                     {"id":5,"option_type":"ATK_SPEED","value":11},
                     {"id":6,"option_type":"DAMAGE_RED","value":0.95},
                     {"id":7,"option_type":"SUPER_CRIT","value":1.5},
                     {"id":8,"option_type":"ULTRA_CRIT","value":3},
                     {"id":9,"option_type":"MANA_MAX","value":1e12},
                     {"id":10,"option_type":"HYPER_CRIT","value":0.5},
                     {"id":11,"option_type":"SKILL_DAMAGE","value":0.25}],
  "Skins":[{"id":10001,"option_1":"gold","adjust_1":"Possession","value_1":0.05,"value_inc_1":0.01,
            "option_2":"maze_key","adjust_2":"Possession","value_2":2.5,
            "option_3":"exp","adjust_3":"Equipment","value_3":1},
           {"id":10002,"option_1":"gold","adjust_1":"Possession","value_1":0.2,
            "option_2":"grind","adjust_2":"Possession","value_2":3.5}]})";

class StatTest : public testing::Test {
 protected:
  StatTest() : stores(kTables), data(*stores.data) {
    HeroInfoData& hero = *data.hero;
    hero.atkLv = hero.hpLv = hero.healLv = hero.criLv = hero.defLv = 15;
    hero.atkLv2 = hero.hpLv2 = hero.healLv2 = hero.criLv2 = hero.defLv2 = 3;
    // Comes after the plain levels are set, because the upgrade totals are computed from the Seq
    // values.
    hero.SetSeqData();
    hero.weapon = 7;
    hero.rS1 = {20401};
    item = AddItem(7, 1);
    // The expected totals follow the ids in c and take nothing from a. Options 4 and 5 there would
    // raise critical rate and attack speed, so counting them would show in the surplus values.
    item->presetId = 2;
    item->a = {4, 5}, item->c = {1, 2};
    // The reference matters: MasteryData is handed the address of the store's own row, while a
    // copy would be gone after each turn.
    for (const auto& row : stores.spec->Masteries()) {
      data.masteries.push_back(std::make_shared<MasteryData>(&row));
      data.masteries.back()->level = {1, 0, 0, 0, 0};
    }
    data.runes = {std::make_shared<RuneData>(stores.spec->GetRuneMetaData(20401))};
    data.runes[0]->lv = 1;
    S::UpdateEquipData();
  }

  std::shared_ptr<EquipmentData> AddItem(int eId, int row) {
    data.equipments.push_back(
        std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(row)));
    data.equipments.back()->eId = eId;
    data.equipments.back()->lv = 0;  // the row's own numbers
    return data.equipments.back();
  }
  // Replaces the options of the worn weapon and gathers the totals again. An id given twice counts
  // twice.
  void Wear(std::initializer_list<int> options) {
    item->c = options;
    S::UpdateEquipData();
  }

  TestStores stores;
  DataManager& data;
  std::shared_ptr<EquipmentData> item;
};

TEST_F(StatTest, TotalsByHand) {
  EXPECT_EQ(S::GetCoinUpgradeStat(UpgradeType::ATK), 10 * 5 + 5 * 7);
  // (85 + 2 * 15) * 1.1 is 126.5, and halves go to the even neighbour.
  EXPECT_EQ(S::GetHeroAtk(true), 126);
  EXPECT_EQ(S::GetHeroHp(true), 1380);       // (850 + 300) * 1.2
  // With false the gear joins in. 1380 * 1.5 * 1.2 * 1.1 is 2732.4 and the fraction is dropped,
  // while the plain attack above is rounded.
  EXPECT_EQ(S::GetHeroHp(false), 2732);      // * 1.5 * 1.2 * 1.1, cut
  EXPECT_EQ(S::GetHeroHeal(false), 94);      // (35 + 12) * 2
  EXPECT_EQ(S::GetHeroDefense(false), 153);  // (50 + 18) * 1.5 * 1.5
  EXPECT_NEAR(S::GetHeroCriticalPower(false), 1.5 + 0.2 + 0.06 + 0.3, 1e-6);
  EXPECT_EQ(S::GetHeroMana(), 150 + 37);  // a quarter more, cut
  EXPECT_EQ(S::GetHeroManaHeal(), 15);
  // 19 of the mana's 18.7; 1.5 * 1.1² * 1.2 + 1.1 = 3.278
  EXPECT_EQ(S::GetHeroAtk(false), 475);
  // Starts from 115, before the membership's tenth; the full attack starts from 126, and (126 +
  // 19) * 3.278 is 475.3.
  EXPECT_EQ(S::GetHeroPureAtk(), 439);  // (115 + 19) * 3.278
  // 475 * 5 * 2.06 * 0.1, 153 * 5, 2732 / 10, 94 * 3
  EXPECT_EQ(S::GetAttr(), 489 + 765 + 273 + 282);
  EXPECT_EQ(S::GetPureAttr(), 765 + 27320 + 282 + 1870 + 1500);

  Wear({1, 2, 3, 3});
  // Option 3 gives one attack for each full 100 health and is worn twice. 2732 / 100 is 27, so 54
  // is added after the multipliers.
  EXPECT_EQ(S::GetHeroAtk(false), 475 + 2732 / 100 * 2);

  data.hero = nullptr;
  EXPECT_EQ(S::GetAttr() + S::GetHeroAtk(false) + S::GetHeroHp(false), 0);
}

TEST_F(StatTest, SurplusFeedsTheNextTier) {
  // Part of what lies above a cap moves up a tier. A super rate of 1.5 gives (1.5 - 1) * 0.1 =
  // 0.05 ultra, and an ultra rate of 3 gives 0.2 hyper. Damage reduction of 0.95 passes 0.9 by
  // 0.05 and gives 0.005. Attack speed of 12 passes 10 by 2 and gives 0.001 for each, 0.002.
  const struct {
    int option;
    double super, ultra, hyper;
  } cases[] = {{1, 0, 0, 0},      {4, 0.025, 0, 0}, {5, 0.002, 0, 0}, {6, 0.005, 0, 0},
               {7, 1.5, 0.05, 0}, {8, 0, 3, 0.2},   {10, 0, 0, 0.5}};
  for (const auto& test : cases) {
    Wear({test.option});
    EXPECT_NEAR(S::GetHeroSuperCriticalRate(false), test.super, 1e-6) << test.option;
    EXPECT_NEAR(S::GetHeroUltraCriticalRate(false), test.ultra, 1e-6) << test.option;
    EXPECT_NEAR(S::GetHeroHyperCriticalRate(), test.hyper, 1e-6) << test.option;
  }
  Wear({4, 5, 6});
  EXPECT_EQ(S::GetHeroCriticalRate(true), 1);
  EXPECT_EQ(S::GetHeroAtkSpeed(3, true), 10);
  EXPECT_EQ(S::GetHeroAtkSpeed(3, false), 12);
  EXPECT_NEAR(S::GetHeroDamageReduce(true), 0.9, 1e-6);
}

TEST_F(StatTest, WhatDoesNotFitSaturates) {
  Wear({9});
  EXPECT_EQ(S::GetHeroMana(), std::numeric_limits<int>::max());
  // Levels past the last row's lv_max keep that row's rate, so all but the first ten give 4 each.
  // The expected product needs BigInteger because it does not fit in an int.
  data.hero->defLvSeq = std::numeric_limits<int>::max();
  EXPECT_EQ(S::GetHeroDefense(true), BigInteger(4) * (2147483647 - 10) + 30 + 18);
}

TEST_F(StatTest, ThePreviewIsWhatWearingItGives) {
  const auto other = AddItem(8, 2);
  other->a = {3, 7, 10, 11};
  // Reads one list of stats from either the live or the preview getters. The casts to float matter
  // because the lists are compared exactly, and a double would keep digits that a float has lost.
  const auto all = [](bool preview) {
    auto pick = [&](auto now, auto then) { return static_cast<double>(preview ? then : now); };
    return std::vector<double>{
        pick(S::GetHeroAtk(false), S::GetTempHeroAtk(false)),
        pick(S::GetHeroHp(false), S::GetTempHeroHp(false)),
        pick(S::GetHeroHeal(false), S::GetTempHeroHeal(false)),
        pick(S::GetHeroDefense(false), S::GetTempHeroDefense(false)),
        pick(S::GetHeroCriticalPower(false), S::GetTempHeroCriticalPower(false)),
        pick(S::GetHeroCriticalRate(false), S::GetTempHeroCriticalRate(false)),
        pick(float(S::GetHeroAtkSpeed(1, false)), S::GetTempHeroAtkSpeed(false)),
        pick(float(S::GetHeroSuperCriticalRate(false)), S::GetTempHeroSuperCriRate(false)),
        pick(float(S::GetHeroUltraCriticalRate(false)), S::GetTempHeroUltraCriRate(false)),
        pick(float(S::GetHeroHyperCriticalRate()), S::GetTempHeroHyperCriRate()),
        pick(S::GetHeroMana(), S::GetTempHeroMana()),
        pick(S::GetSkillDamageRateByType(SkillType::DARK),
             S::GetTempSkillDamageRateByType(SkillType::DARK))};
  };
  const auto before = all(false);
  S::UpdateTempEquipData(InvenSlotType::Weapon, other);
  EXPECT_EQ(S::GetTempAttr(), 10 * 15 + 0);
  const auto preview = all(true);
  EXPECT_EQ(all(false), before);
  data.hero->weapon = 8;
  S::UpdateEquipData();
  EXPECT_EQ(all(false), preview);
  // Two items with equal stats would pass the comparison above without proving anything.
  EXPECT_NE(before, preview);
}

TEST_F(StatTest, SeasonLevelsCountInTheirModeOnly) {
  data.hero->forest_1 = 4;
  EXPECT_EQ(S::GetSpiritUpgradeStat(ForestUpgradeType::FOREST_ATK), 0);
  EXPECT_EQ(S::GetHeroAtk(false), 475);
  // Four levels at the table's 0.5 give 2, which multiplies the gear part of the attack by 1 + 2.
  // The pointer is static, so it is cleared at the end to keep later tests out of the season.
  S::season = &SeasonMode::Of(GameType::Forest);
  EXPECT_EQ(S::GetSpiritUpgradeStat(ForestUpgradeType::FOREST_ATK), 2);
  EXPECT_EQ(S::GetHeroAtk(false), 1106);  // 145 * (2.178 * 3 + 1.1), cut
  S::season = nullptr;
}

TEST_F(StatTest, OwnedSkinsAddUp) {
  auto own = [&](int id, int level) {
    data.skins.push_back(std::make_shared<SkinData>());
    data.skins.back()->id = id, data.skins.back()->level = level;
  };
  // Level 3 gives 0.05 + 2 * 0.01 = 0.07, level 1 the bare 0.2, and level 0 adds nothing.
  own(10001, 3), own(10002, 1), own(10002, 0);
  S::UpdateSkinData();
  // A second run has to start from zero, or the bonuses would double.
  S::UpdateSkinData();
  EXPECT_NEAR(S::GetSkinBonusCoinPer(), 0.07 + 0.2, 1e-6);
  EXPECT_EQ(S::GetSkinBonusExpPer(), 0);  // only while worn
  EXPECT_EQ(S::GetSkinBonusDailyMazeKeyValue(), 2);
  EXPECT_EQ(S::GetSkinBonusGrindValue(), 4);
}

}  // namespace
