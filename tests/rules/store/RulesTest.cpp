/*
 * Checks DataManager's rules for money, levels, stages, purchases, inventory, presets, companions,
 * shops and rankings. A test loads small tables into its own TestStores, sets the few player
 * fields a rule depends on and calls the manager directly, with no server reply in between. Where
 * a rule needs more, such as skills, settings or collections, the test creates it first. The skin
 * bonus in StatCalculator and the server clock are static, so the tests that move them put them
 * back.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../data/TestStores.h"
#include "data/records/RewardData.h"
#include "data/records/UpgradeItemData.h"
#include "foundation/core/ServerTime.h"
#include "rules/StatCalculator.h"

namespace {

using testing::ElementsAre;
using enum CurrencyLocation;

int64_t Now() { return static_cast<int64_t>(ServerTime::NowSeconds()); }

// The id has to be set before UpdateSpecData, since it is what leads the record to its table row.
template <class T>
std::shared_ptr<T> WithId(int id) {
  auto record = std::make_shared<T>();
  record->id = id;
  record->UpdateSpecData();
  return record;
}

TEST(Wallet, EachCurrencyHasItsOwnBalance) {
  TestStores stores;
  DataManager& data = *stores.data;
  using Change = void (DataManager::*)(int64_t, CurrencyLocation);
  // Member pointers let one loop drive all these currencies. gained and used stay null where no
  // lifetime counter is checked.
  const struct {
    RewardType type;
    Change add, use;
    int64_t UserData::*gained = nullptr;
    int64_t UserData::*used = nullptr;
  } cases[] = {
      {RewardType::JEWEL, &DataManager::AddJewel, &DataManager::UseJewel, &UserData::accGetJewel,
       &UserData::accUseJewel},
      {RewardType::MIMIC_KEY, &DataManager::AddMimicKey, &DataManager::UseMimicKey,
       &UserData::accGetMimicKey, &UserData::accUseMimicKey},
      {RewardType::HEROES_KEY, &DataManager::AddHeroesKey, &DataManager::UseHeroesKey,
       &UserData::accGetHeroesKey, &UserData::accUseHeroesKey},
      {RewardType::MAZE_KEY, &DataManager::AddMazeKey, &DataManager::UseMazeKey,
       &UserData::accGetMazeKey, &UserData::accUseMazeKey},
      {RewardType::SOUL_STONE, &DataManager::AddSoulStone, &DataManager::UseSoulStone},
      {RewardType::SWEEP_KEY, &DataManager::AddSweep, &DataManager::UseSweep},
      {RewardType::SKILLBOOK, &DataManager::AddSkillBook, &DataManager::UseSkillBook},
      {RewardType::TEAR, &DataManager::AddTear, &DataManager::UseTear},
      {RewardType::RUNE_PIECE, &DataManager::AddRunePiece, &DataManager::UseRunePiece},
      {RewardType::PICK, &DataManager::AddPick, &DataManager::UsePick},
      {RewardType::EGG_RED, &DataManager::AddRedEgg, &DataManager::UseRedEgg},
      {RewardType::EGG_GREEN, &DataManager::AddGreenEgg, &DataManager::UseGreenEgg},
      {RewardType::EGG_BLUE, &DataManager::AddBlueEgg, &DataManager::UseBlueEgg},
      {RewardType::EGG_GOLD, &DataManager::AddGoldEgg, &DataManager::UseGoldEgg},
      {RewardType::SPIRIT, &DataManager::AddSpirit, &DataManager::UseSprit, &UserData::accSpirit},
      {RewardType::FROZEN_SPIRIT, &DataManager::AddFrozenSpirit, &DataManager::UseFrozenSprit,
       &UserData::frozenAccSpirit},
      {RewardType::SPRING_SPIRIT, &DataManager::AddSpringSpirit, &DataManager::UseSpringSprit,
       &UserData::springAccSpirit},
      {RewardType::RAID_TOKEN, &DataManager::AddRaidToken, &DataManager::UseRaidToken,
       &UserData::raidAccToken}};
  data.user->pick = 0;
  // The amount depends on the type, so a method that books to another currency's balance tends to
  // show up as a different number.
  for (const auto& c : cases) (data.*c.add)(100 + ToInt(c.type) % 97, SHOP);
  for (const auto& c : cases) (data.*c.use)(30, SHOP);
  for (const auto& c : cases) {
    const int64_t gain = 100 + ToInt(c.type) % 97;
    EXPECT_EQ(data.GetLongRewardInfoAmount(c.type), gain - 30) << EnumName(c.type);
    if (c.gained) {
      // The lifetime counter keeps the full gain; spending 30 does not lower it.
      EXPECT_EQ((*data.user).*c.gained, gain) << EnumName(c.type);
    }
    if (c.used) {
      EXPECT_EQ((*data.user).*c.used, 30) << EnumName(c.type);
    }
  }

  data.AddElixir(CurrencyType::ElixirBlue, 7, SHOP);
  data.AddElixir(CurrencyType::JEWEL, 7, SHOP);  // none
  data.UseElixir(CurrencyType::ElixirBlue, 2, SHOP);
  EXPECT_EQ(data.ElixirBlue(), 5);
  EXPECT_EQ(data.user->accElxB, 7);
  EXPECT_EQ(data.GetLongRewardInfoAmount(RewardType::ELIXIR_GRAY), 0);
}

TEST(Wallet, PurseHoldsWhatTheLevelAllows) {
  TestStores stores(R"({"Membership":[{"id":1,"vp_last":0,"vpoint":10},
                                      {"id":2,"vp_last":10,"vpoint":30,"gold_cap":500}]})");
  DataManager& data = *stores.data;
  data.user->coinN = 0;
  struct Case {
    int level;
    int points;
    bool boost;
    float skins;
    int64_t capacity;
  };
  // Level 90 still has the base of 2,000,000,000. Level 100 has a tenth more, and a running boost
  // adds another tenth of the base. Ten membership points reach the second row and its 500, and 99
  // points still use that last row. A skin bonus of 0.5 adds half the base.
  for (const Case& c : {Case{1, 0, false, 0, 2000000000},
                        {90, 9, false, 0, 2000000000},
                        {100, 0, false, 0, 2200000000},
                        {100, 0, true, 0, 2400000000},
                        {1, 10, false, 0, 2000000500},
                        {1, 99, false, 0, 2000000500},
                        {1, 0, false, 0.5f, 3000000000}}) {
    data.user->level = c.level, data.user->vPoint = c.points;
    data.time->nRGT = c.boost ? Now() + 60 : 0;
    StatCalculator::possessedSkinCoinCapacityBonus = c.skins;
    EXPECT_EQ(data.GetCoinCapacity(), c.capacity) << c.level << " " << c.points;
  }
  // Left at 0.5, this static would raise the capacity for the coins below and for later tests.
  StatCalculator::possessedSkinCoinCapacityBonus = 0;

  BigInteger told = 0;
  data.CoinValueChanged.Add([&](const BigInteger& balance, const BigInteger&) { told = balance; });
  data.user->vPoint = 0;
  data.user->coinN = 1999999999;
  // The capacity is checked before the gain and does not clip it: one coin short of 2,000,000,000,
  // the purse takes the whole 1,000,000,000,000.
  data.AddCoin(1000000000000, MONSTER, false);
  EXPECT_EQ(data.Coin(), 1001999999999);
  EXPECT_EQ(told, data.Coin());
  EXPECT_EQ(data.AccMonsterCoinTemp, 1000000000000);
  // The purse is now over its limit and refuses the gain. With the last argument true, as for the
  // mail below, the 5 coins get through.
  data.AddCoin(5, SHOP_COIN, false);
  EXPECT_EQ(data.Coin(), 1001999999999);
  data.AddCoin(5, MAIL, true);
  EXPECT_EQ(data.Coin(), 1002000000004);
}

TEST(Levels, OneGainCrossesSeveral) {
  TestStores stores(R"({
      "LevelExp":[{"lv":9,"exp":100},{"lv":10,"exp":200},{"lv":11,"exp":300},{"lv":12,"exp":400}],
      "Skill":[{"id":10002,"unlock_lv":10},{"id":10003,"unlock_lv":10},{"id":10004,"unlock_lv":11}]})");
  DataManager& data = *stores.data;
  data.skills = data.CreateSkillData();
  data.hero = data.CreateHeroData();
  data.user->level = 9;
  data.user->masteryPt = {0, 0, 0, 0, 0};
  EXPECT_FALSE(data.AddExp(99));
  // Exp is a running total that a level-up does not reduce. 99 + 101 = 200 meets the 100 of level
  // 9 and the 200 of level 10, so one call climbs two levels.
  EXPECT_TRUE(data.AddExp(101));
  EXPECT_EQ(data.user->level, 11);
  // Rewards are paid per level climbed and not per call: two levels at 50 jewels, 5 skill books
  // and 3 mastery points for each preset.
  EXPECT_EQ(data.Jewel(), 100);
  EXPECT_EQ(data.SkillBook(), 10);
  EXPECT_THAT(data.user->masteryPt, ElementsAre(6, 6, 6, 6, 6));
  EXPECT_EQ(data.RaidStamina(), 11);
  // Skills 10002 and 10003 both unlock at level 10, but just the first of them is put into a slot.
  EXPECT_THAT(data.hero->sS1, ElementsAre(10001, 10002, 10004, 0, 0, 0));
  EXPECT_TRUE(data.AddExp(1000));
  EXPECT_EQ(data.user->level, 12);  // the last
  // No row follows level 12, so there is nothing to climb to, yet the exp is still added.
  EXPECT_FALSE(data.AddExp(1000));
  EXPECT_EQ(data.Exp(), 2200);
}

TEST(Stages, AreCountedInWorldsAndDifficulties) {
  TestStores stores(R"({"Stage":[{"id":1,"name_key":1,"stage_min":0,"stage_max":1000}]})",
                    R"([{"id":1,"desc":"Marsh"}])");
  DataManager& data = *stores.data;
  struct Case {
    int stage, difficulty, world, number;
    bool first, last;
  };
  // Stages count from 0, the other numbers from 1, with 10 stages to a world and 100 to a
  // difficulty. For 1234 that is 1234 / 100 + 1 = 13, then 34 / 10 + 1 = 4 and 34 % 10 + 1 = 5.
  for (const Case& c : {Case{0, 1, 1, 1, true, false},
                        {9, 1, 1, 10, false, false},
                        {10, 1, 2, 1, false, false},
                        {99, 1, 10, 10, false, true},
                        {100, 2, 1, 1, true, false},
                        {1234, 13, 4, 5, false, false}}) {
    data.user->currentStage = c.stage;
    EXPECT_EQ(data.GetDifficultyNumber(c.stage), c.difficulty) << c.stage;
    EXPECT_EQ(data.GetWorldNumber(c.stage), c.world) << c.stage;
    EXPECT_EQ(data.GetStageNumber(c.stage), c.number) << c.stage;
    EXPECT_EQ(data.IsFirstStage(), c.first) << c.stage;
    EXPECT_EQ(data.IsFinalBossStage(), c.last) << c.stage;
  }
  EXPECT_EQ(data.GetStageText(99, true), "<color=\"#FFFF00\">100 - Marsh</color>");
  EXPECT_EQ(data.GetStageText(99, true, false, true), "<color=\"#AAAAAA\">100 - Marsh</color>");
  EXPECT_EQ(data.GetStageText(99, true, true, true, true), "<color=\"#7B7399\">100\nMarsh</color>");
  // No table row covers stage 2000, so the name is empty while the number is still shown.
  EXPECT_EQ(data.GetStageText(2000, true, false, true), "<color=\"#AAAAAA\">2001 - </color>");
}

TEST(Purchases, CountByTheirPeriod) {
  TestStores stores;
  DataManager& data = *stores.data;
  using enum PurchaseProductID;
  // The clock offset is shared by the whole process, so it is kept here and restored at the end.
  const int64_t gap = ServerTime::gapSecond;
  auto at = [](int year, int month, int day, int hour) {
    ServerTime::SetServerTime(DateTime::Of(year, month, day, hour).UnixSeconds());
  };
  at(2024, 3, 13, 12);  // a Wednesday
  // The record is stamped with the current server time, so the clock has to be set first.
  data.AddPurchaseRecord("gm_jewel_1")->v = 1;
  struct Case {
    int year, month, day;
    bool sameDay, sameWeek, sameMonth, sameYear;
  };
  // Weeks run from Monday to Sunday: the 17th is still in the purchase's week, the 18th is not.
  // The last two dates repeat the day number 13, so comparing days without month and year would
  // take them for the same day.
  for (const Case& c : {Case{2024, 3, 13, true, true, true, true},
                        {2024, 3, 17, false, true, true, true},
                        {2024, 3, 18, false, false, true, true},
                        {2024, 4, 13, false, false, false, true},
                        {2025, 3, 13, false, false, false, false}}) {
    at(c.year, c.month, c.day, 13);
    EXPECT_EQ(data.HasPurchaseRecordToday(gm_jewel_1, 1), c.sameDay) << c.month << c.day;
    EXPECT_EQ(data.HasPurchaseRecordThisWeek(gm_jewel_1, 1), c.sameWeek) << c.month << c.day;
    EXPECT_EQ(data.HasPurchaseRecordThisMonth(gm_jewel_1, 1), c.sameMonth) << c.month << c.day;
    EXPECT_EQ(data.HasPurchaseRecordThisYear("gm_jewel_1", 1), c.sameYear) << c.month << c.day;
  }
  at(2024, 3, 13, 13);
  EXPECT_FALSE(data.HasPurchaseRecordToday(gm_jewel_1, 2));
  EXPECT_TRUE(data.HasPurchaseRecordThisWeek(none, 0));
  // A time that cannot be read matches no period, though the purchase itself still counts.
  data.purchases[0]->time = "13. März";
  EXPECT_FALSE(data.HasPurchaseRecordThisYear("gm_jewel_1", 1));
  EXPECT_EQ(data.GetPurchaseCount(gm_jewel_1), 1);
  ServerTime::gapSecond = gap;
}

TEST(Config, UnreadableNumbersGiveTheDefault) {
  TestStores stores(R"({"GameConfig":[{"key":"maze_free_cnt","value":"7"},
      {"key":"forest_stat_atk","value":" 0.25 "},{"key":"frozen_ranker_cnt","value":"3x"}]})");
  EXPECT_EQ(stores.data->GetIntGameConfig(ConfigType::maze_free_cnt, 1), 7);
  EXPECT_EQ(stores.data->GetFloatGameConfig(ConfigType::forest_stat_atk, 1), 0.25f);
  // A trailing letter spoils the whole number, so the result is the default 4 and not 3. Spaces
  // around a number, as above, do no harm.
  EXPECT_EQ(stores.data->GetIntGameConfig(ConfigType::frozen_ranker_cnt, 4), 4);
  EXPECT_EQ(stores.data->GetLongGameConfig(ConfigType::default_ad_coin, 9), 9);
}

TEST(Inventory, ItemsComeAndGo) {
  TestStores stores(R"({
      "EquipmentNew":[{"id":1,"type":"WEAPON","grade":1,"set_id":7},
                      {"id":2,"type":"ACC","index":1,"grade":4,"set_id":7,"package_id":5}],
      "EquipCollection":[{"id":70,"set_id":7}],"EquipmentSet":[{"set_id":7},{"set_id":8}],
      "Shop":[{"id":5,"show":true}]})");
  DataManager& data = *stores.data;
  data.settingData = data.CreateSettingData();
  data.collections = data.CreateCollections();
  auto add = [&](int id) {
    auto item = std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(id));
    data.AddEquipment(item, true, false, MAIL);
    return item;
  };
  // The eIds run from 1 in the order of adding, which makes the ring's 5.
  const auto worn = add(1), locked = add(1), target = add(1), spare = add(1), ring = add(2);
  EXPECT_EQ(ring->eId, 5);
  add(2);
  EXPECT_EQ(data.time->tp.size(), 1u);  // one offer for two finds
  data.hero->weapon = worn->eId;
  data.hero->acc2 = ring->eId;
  EXPECT_TRUE(data.IsCurrentEquipItem(worn) && data.IsCurrentEquipItem(ring));
  EXPECT_FALSE(data.IsCurrentEquipItem(spare));
  locked->l = true;

  // Material is neither what it is for, nor worn, nor locked.
  data.RemoveEquipment(UpgradeItemData(spare, 5, true), target->eId);
  // Five were asked for, but three of the four weapons are ruled out. Just the spare goes, and six
  // items become five.
  EXPECT_EQ(data.equipments.size(), 5u);
  EXPECT_FALSE(data.RemoveEquipment(spare));
  EXPECT_TRUE(data.RemoveEquipment(data.equipments.back()));
  EXPECT_TRUE(data.RemoveEquipment(ring));
  // A new eId goes above those in the inventory and in the hero's slots. The items left end at 3,
  // but acc2 still holds 5 because removing the ring did not clear it, so 6 follows. Handing out 5
  // again would leave that slot pointing at another item.
  EXPECT_EQ(add(1)->eId, 6);  // the place still names the ring

  data.settingData->SetAutoCollectEquipmentSet(7, true);
  data.settingData->SetAutoCollectEquipmentItem(2, true);
  auto second = std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(2));
  second->e = 2;
  EXPECT_TRUE(data.AddEquipment(second, false, false, MAIL));
  // The item goes into the collection and not into the inventory, which stays at 4. With e at 2 it
  // adds 3 and not 1.
  EXPECT_EQ(data.collections[0]->a2, 3);
  EXPECT_EQ(data.equipments.size(), 4u);

  EXPECT_FALSE(data.HasCollectionBonus());
  CollectionData& book = *data.collections[0];
  // With a2 filled above, all eight counts are now over zero, which completes set 7. Set 8 has no
  // collection row and gives no bonus.
  book.w = book.s = book.h = book.b = book.g = book.ss = book.a1 = 1;
  EXPECT_TRUE(data.HasCollectionBonus());
  EXPECT_FALSE(data.HasCollectionBonus(8));
}

TEST(Inventory, TheBookTakesWhatTheHeroHasOutgrown) {
  TestStores stores(R"({
      "EquipmentNew":[{"id":1,"type":"WEAPON","grade":3,"set_id":7},
                      {"id":2,"type":"WEAPON","grade":4,"set_id":7},
                      {"id":3,"type":"WEAPON","grade":4,"set_id":7},
                      {"id":4,"type":"WEAPON","grade":5,"set_id":7},
                      {"id":5,"type":"SHOE","grade":4,"set_id":7}],
      "EquipCollection":[{"id":70,"set_id":7}],"EquipmentSet":[{"set_id":7}]})");
  DataManager& data = *stores.data;
  data.settingData = data.CreateSettingData();
  data.collections = data.CreateCollections();
  auto add = [&](int id) {
    auto item = std::make_shared<EquipmentData>(stores.spec->GetEquipmentMetaData(id));
    data.AddEquipment(item, false, false, MAIL);
    return item;
  };
  for (const int id : {1, 3, 4, 5}) add(id);  // plain, a twin, a better one, nothing worn there
  // Three copies of one row: the first is plain, one gets locked and one gets exp. The last two
  // have to be kept.
  const auto outgrown = add(2), locked = add(2), fed = add(2);
  locked->l = true;
  fed->exp = 5;
  data.hero->weapon = add(3)->eId;
  // The worn weapon is the yardstick, so its slot has to be set first. What remains is of its type
  // and grade 4, but has another id, no lock and no exp.
  EXPECT_THAT(data.OutgrownLegends(), ElementsAre(outgrown));
  data.Register(data.OutgrownLegends());
  EXPECT_EQ(data.equipments.size(), 7u);
  EXPECT_EQ(data.collections[0]->w, 1);
}

TEST(Inventory, RunesAndSkillsRise) {
  TestStores stores(
      R"({"Rune":[{"id":20001,"need_exp":2,"grade":1},{"id":20002,"need_exp":2,"grade":2}],
                        "Skill":[{"id":10001,"need_exp":10}]})");
  DataManager& data = *stores.data;
  data.runes = {WithId<RuneData>(20001), WithId<RuneData>(20002)};
  data.skills = {WithId<SkillData>(10001)};
  EXPECT_TRUE(data.AddRune(20001, 1));
  EXPECT_EQ(data.runes[0]->lv, 1);
  EXPECT_FALSE(data.AddRune(20001, 0));
  int tooMany = 0;
  for (const auto& rune : data.runes) rune->lv = 15;
  // At level 15 the two runes part ways. The grade 1 rune hands its 3 to the callback, while the
  // grade 2 rune stores them as exp, so tooMany ends at 3 and not 6.
  data.AddRune(20001, 3, [&](int count) { tooMany += count; });
  data.AddRune(20002, 3, [&](int count) { tooMany += count; });
  EXPECT_EQ(tooMany, 3);
  EXPECT_EQ(data.runes[1]->exp, 3);
  data.skills[0]->lv = 1;
  EXPECT_TRUE(data.AddSkillExp(10001, 35));
  EXPECT_EQ(data.skills[0]->lv, 2);
  EXPECT_EQ(data.skills[0]->exp, 25);
}

TEST(Presets, HoldEachCompanionOnce) {
  TestStores stores;
  DataManager& data = *stores.data;
  data.hero = data.CreateHeroData();
  data.hero->hS1 = {7, 0, 3, 0, 0, 9};
  // Putting 7 into slot 2 replaces the 3 there and empties slot 0, so one companion does not stand
  // in the same preset twice.
  data.SetHeroes(2, 7);
  EXPECT_THAT(data.hero->hS1, ElementsAre(0, 0, 7, 0, 0, 9));
  EXPECT_EQ(data.GetCurrentHeroes(5), 0);  // locked
  EXPECT_FALSE(data.IsUsingHeroes(9));
  // A locked sixth slot keeps what is stored in it. Reads of the current line-up give 0 there,
  // GetHeroes still returns the 9, and extSlot makes it count again.
  EXPECT_THAT(data.GetCurrentHeroesList(), ElementsAre(0, 0, 7, 0, 0, 0));
  EXPECT_EQ(data.GetHeroes(1, 5), 9);
  data.heroesMasteryStatus.extSlot = 1;
  EXPECT_TRUE(data.IsUsingHeroes(9));

  data.hero->rSlot = 2;
  data.GetCurrentRuneList()[1] = 20001;
  EXPECT_EQ(data.GetRune(2, 1), 20001);
  EXPECT_TRUE(data.IsUsingRune(20001));
  // Presets count from 1 and slots from 0. There is no preset 0, so the write has no effect, and a
  // slot out of range reads as 0.
  data.hero->sSlot = 0;
  data.SetSkill(0, 5);
  EXPECT_EQ(data.GetCurrentSkill(0), 0);
  EXPECT_EQ(data.GetSkill(1, 99), 0);
}

TEST(Companions, RiseWithTheirBonds) {
  TestStores stores(R"({"Heroes":[{"id":1,"grade":1},{"id":2,"grade":1}],
      "HeroesUpgrade":[{"grade":1,"enhance":2,"exp":30}],
      "HeroesFriendship":[{"id":1,"show":true,"hero1":1,"hero2":2,"stat_key":"atk","base_rate":0.5},
                          {"id":2,"show":true,"hero1":1},{"id":3,"hero1":1}]})");
  DataManager& data = *stores.data;
  data.heroes = data.CreateHeroesData();
  data.heroesFriendship = data.CreateHeroesFriendshipData();
  for (const auto& bond : data.heroesFriendship) bond->lv = 2;
  data.heroes[0]->enhance = data.heroes[1]->enhance = 2;
  data.heroes[0]->exp = 40;
  std::vector<int> risen;
  // The table asks 30 exp for the step from 2, so 40 leaves 10. A bond is reported once all its
  // companions have passed its level: bond 2 has one companion and comes at once, bond 1 waits for
  // the second, and bond 3 lacks the show flag and does not come.
  data.EnhanceHeroes(data.heroes[0], [&](const auto& bond) { risen.push_back(bond->id); });
  EXPECT_EQ(data.heroes[0]->enhance, 3);
  EXPECT_EQ(data.heroes[0]->exp, 10);
  EXPECT_THAT(risen, ElementsAre(2));
  data.EnhanceHeroes(data.heroes[1], [&](const auto& bond) { risen.push_back(bond->id); });
  EXPECT_THAT(risen, ElementsAre(2, 1));
  EXPECT_EQ(data.GetHeroesFriendshipStat(StatKey::atk), 1);
}

TEST(RebirthShop, OffersAtMostOneItem) {
  TestStores stores(R"({"RebirthShop":[
      {"id":1,"price_type":"FREE","reward_type":"JEWEL","weight":1},
      {"id":2,"price_type":"JEWEL","difficulty":"Hell","reward_type":"PICK","weight":1},
      {"id":3,"price_type":"STONE","difficulty":"Hell","reward_type":"EQUIP","price":9,"weight":50},
      {"id":4,"price_type":"STONE","difficulty":"Normal","reward_type":"RUNE","price":3,
       "reward_amount":2,"weight":1}]})");
  DataManager& data = *stores.data;
  // The draw is random, so it is repeated. Offer 3 has weight 50 against 1 and would soon turn up
  // twice in one shop if nothing held it to one.
  for (int i = 0; i < 50; ++i) {
    int items = 0;
    data.CreateRebirthShop(4);
    ASSERT_EQ(data.rebirthShop->items.size(), 6u);
    for (const auto& offer : data.rebirthShop->items) {
      items += offer->id == 3;
      if (offer->id == 4) {
        // Amount and price grow with the number passed in: 2 * 4 and 3 * 4.
        EXPECT_TRUE(offer->amount == 8 && offer->price == 12);
      }
    }
    EXPECT_LE(items, 1);
  }
  data.CreateRebirthShop(5);  // no offer for jewels there
  EXPECT_EQ(data.rebirthShop->items.size(), 5u);
}

TEST(Rankings, BoardsAndRewards) {
  TestStores stores(R"({"RankingGroup":[
        {"mode_id":1001,"ranking_min":1,"ranking_max":10,"ranking_group":1},
        {"mode_id":10001,"ranking_min":1,"ranking_max":5,"ranking_group":2}],
      "RankingReward":[{"mode_id":1001,"group_key":1,"reward_amount":11},
                       {"mode_id":10001,"group_key":2,"reward_amount":22}]})");
  DataManager& data = *stores.data;
  // The lookup takes two steps: rank 4 finds group 1 in RankingGroup, then the mode id and that
  // group find the reward.
  EXPECT_EQ(data.GetChallengeRewardData(1001, 4)->reward_amount, 11);
  EXPECT_EQ(data.GetPVPRewardData(4)->reward_amount, 22);
  // An argument of 5 already falls outside the row with ranking_max 5. The result is null, as it
  // is for a mode without rows, so callers have to check it.
  EXPECT_EQ(data.GetPVPRewardData(5), nullptr);
  EXPECT_EQ(data.GetForestRewardData(1), nullptr);

  UserData& user = *data.user;
  user.forestWeekIndex = 3, user.forestRoomIndex = 12;
  EXPECT_EQ(data.GetForestKey(), "Forest_S3_12");
  user.forestLastRank = 7;
  // Once a last rank is set it joins the key, so the same room then gives a different text.
  EXPECT_EQ(data.GetForestKey(), "Forest_S3_12_7");
  user.springWeekIndex = 15, user.springRoomIndex = 2;
  EXPECT_EQ(data.GetSpringKey(), "Spring_S15_2");
  user.springWeekIndex = 16;
  EXPECT_EQ(data.GetSpringKey(), "Spring_S16_0_2_16");
}

}  // namespace
