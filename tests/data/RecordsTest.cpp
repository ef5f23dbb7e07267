/*
 * Pins down how the player's records are written and read as JSON, how old layouts are converted,
 * and which numbers and texts they derive from table rows. Tests that need tables build a
 * TestStores: its spec supplies the rows and its data holds the player's lists that the records
 * look into. The other tests work on bare records. MasteryData::presetId is static and so shared
 * by every mastery record in the process.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TestStores.h"
#include "data/records/EquipmentExtractData.h"
#include "data/records/InventoryData.h"
#include "data/records/RemoteHeroData.h"
#include "data/records/progress/RaidRewardData.h"
#include "foundation/core/ServerTime.h"

namespace {

using testing::ElementsAre;

TEST(Records, AreWrittenByteForByte) {
  // Whole strings are compared, so the order of the keys and the spelling of null, false and 0.0
  // belong to the format too.
  EXPECT_EQ(ToJson(HeroesData()), R"({"id":0,"enhance":0,"leaderLevel":0,"exp":0})");
  EXPECT_EQ(ToJson(InvenItem(RewardType::COIN, 2, 3)), R"({"k":2,"c":3,"n":false,"T":1000})");
  EXPECT_EQ(ToJson(PurchaseData()), R"({"id":null,"time":null,"v":0})");
  EXPECT_EQ(ToJson(ChallengeData()),
            R"({"id":0,"dateNumber":0,"ticket":3,"adC":0,"jewelC":0,"cRecords":null,)"
            R"("bestRecord":0,"bestReward":0,"bQuest":0,"bestT":0})");
  EXPECT_EQ(ToJson(EquipmentData()),
            R"({"id":0,"eId":0,"lv":1,"exp":0,"ext":0.0,"e":0,"ef":0,"a1":0,"a2":0,"a3":0,"a4":0,)"
            R"("a5":0,"a6":0,"version":0,"a":[],"b":[],"c":[],"presetId":0,"l":false,"ls":[],)"
            R"("ls2":[],"ls3":[]})");

  // A season's pass is written with what it adds before the pass itself.
  UserServerData save;
  auto pass = std::make_shared<ForestPassData>();
  pass->passRewards = {};
  save.passEvents = {pass};
  // Only the front of the entry is compared: amount comes from the derived record and must stand
  // before id, even though the list is the one for all passes.
  EXPECT_NE(
      ToJson(save).find(R"("passEvents":[{"amount":0,"id":0,"point":0,"vip":false,"vvip":false,)"),
      std::string::npos);
  EXPECT_THAT(ToJson(save),
              testing::StartsWith(R"({"user":null,"time":null,"hero":null,"quests")"));
}

TEST(Records, KeepTheirDefaultsForMissingKeys) {
  UserServerData save;
  // FromJson returns an error that tests as true, so ASSERT_FALSE means the text was read. The
  // unknown key "new" must not count as an error.
  ASSERT_FALSE(
      FromJson(R"({"user":{"uid":5,"coin":70},"time":{},"quests":[{"id":3}],"new":1})", save));
  // The user object names only uid and coin. Its other fields keep the values they were
  // constructed with, which are not always zero.
  EXPECT_EQ(save.user->coinN, -1);
  EXPECT_EQ(save.user->pick, -999);
  EXPECT_EQ(save.user->reviewC, 10);
  EXPECT_TRUE(save.user->runeLock3 && save.user->bUp && !save.user->runeLock2);
  EXPECT_EQ(save.time->dVip, -1);
  EXPECT_EQ(save.time->forestAuto, 5);
  // A list tells null from present: quests was in the text, skills was not and stays null.
  EXPECT_FALSE(save.quests.IsNull());
  EXPECT_TRUE(save.skills.IsNull());
  UserServerData again;
  // A second trip through JSON must give the same text, so nulls and defaults survive repeated
  // saving.
  ASSERT_FALSE(FromJson(ToJson(save), again));
  EXPECT_EQ(ToJson(again), ToJson(save));
}

TEST(Records, OldLayoutsConvertWithoutLosingAnything) {
  EquipmentData item;
  // a2 stays 0 between them, and zeros are skipped, so the list becomes 5, 7 without a gap. The
  // second call finds nothing left to convert and returns false.
  item.a1 = 5, item.a3 = 7;
  EXPECT_TRUE(item.TryConvertNewVertion());
  EXPECT_THAT(item.a, ElementsAre(5, 7));
  EXPECT_FALSE(item.TryConvertNewVertion());
  EquipmentData mixed;
  // A list that already has entries wins: the 5 in a1 is not merged in, yet the call still reports
  // a change.
  mixed.a = {9}, mixed.a1 = 5;
  EXPECT_TRUE(mixed.TryConvertNewVertion());
  EXPECT_THAT(mixed.a, ElementsAre(9));

  struct Case {
    int version;
    std::vector<int> before;
    bool changed;
    std::vector<int> after;
  };
  // Versions 0 and 1 start the list over from the single old total: 12 goes into the first of five
  // slots, whatever the list held. Version 7 keeps the list and only fits its length to five,
  // adding a zero or cutting the sixth entry. With five entries already there, nothing changes and
  // the result is false.
  for (const Case& c : {Case{0, {}, true, {12, 0, 0, 0, 0}},
                        {0, {1, 2, 3, 4, 5}, true, {12, 0, 0, 0, 0}},
                        {1, {}, true, {12, 0, 0, 0, 0}},
                        {7, {1, 2, 3, 4}, true, {1, 2, 3, 4, 0}},
                        {7, {1, 2, 3, 4, 5, 6}, true, {1, 2, 3, 4, 5}},
                        {7, {1, 2, 3, 4, 5}, false, {1, 2, 3, 4, 5}}}) {
    MasteryData mastery;
    mastery.version = c.version, mastery.lv = 12, mastery.level = c.before;
    EXPECT_EQ(mastery.TryConvertNewVertion(), c.changed);
    EXPECT_EQ(mastery.level, c.after);
    // UserData follows the same rules with masteryPoint and masteryPt, so one table of cases
    // serves both records.
    UserData user;
    user.version = c.version, user.masteryPoint = 12, user.masteryPt = c.before;
    EXPECT_EQ(user.TryMasteryPointNewVertion(), c.changed);
    EXPECT_EQ(user.masteryPt, c.after);
    // The version may not remain 0, because 0 makes the next call start the list over.
    EXPECT_NE(user.version, 0);
  }
}

TEST(Records, EquipmentScalesWithEnhancementAndLevel) {
  EquipmentNewMetaData row;
  row.atk = 100, row.cri_rate = 0.05f, row.mana = 5, row.grade = 3;
  EquipmentData item(&row);
  EXPECT_NE(item.version, 0);
  // Level 0 without enhancement gives the bare value of the row, the baseline for the steps below.
  item.lv = 0;
  EXPECT_EQ(item.Atk(), 100);
  item.e = 1;
  EXPECT_EQ(item.Mana(), 6);
  item.e = 5, item.lv = 10;
  EXPECT_EQ(item.Atk(), 400);
  item.e = 3, item.lv = 4;
  // The rate grows far more slowly than attack does, from 0.05 to 0.06 here, and is compared
  // exactly as a float.
  EXPECT_EQ(item.CriRate(), 0.06f);
  item.lv = 3;
  EXPECT_EQ(item.GetRequiredLvUpCoin(), 9000);

  // This test creates no stores, so MetaData() has to answer from the grade and the equipment type
  // instead of a loaded table.
  EquipmentExtractData essence(4, ExtractGrade::Small, EquipmentType::HEAD);
  EXPECT_EQ(essence.MetaData()->asset_id, "ui_icon_Equipment_Element_Helm_Small");
  EXPECT_EQ(essence.GetExtractExp(), 25);
}

TEST(Records, HeroLevelsTravelThroughTheirWorkingCopies) {
  HeroInfoData hero;
  ASSERT_FALSE(FromJson(R"({"atkLv":7,"forest_2":3})", hero));
  // Fills the Seq copies from the stored fields, so it has to run after loading and before the
  // copies are changed.
  hero.SetSeqData();
  EXPECT_EQ(hero.atkLvSeq, 7);
  hero.atkLvSeq = 9;
  hero.forest_2 = 4;
  // The two fields travel in opposite directions: atkLvSeq is written back to atkLv, while
  // forest_2 is the master and overwrites forest_2Seq.
  hero.SaveData();
  EXPECT_EQ(hero.atkLv, 9);
  EXPECT_EQ(hero.forest_2, 4);
  EXPECT_EQ(hero.forest_2Seq, 4);
}

TEST(Records, ChallengesKeepTheRecordsOfTheirKind) {
  ChallengeMetaData boss, treasure;
  boss.mode_type = ChallengeType::BOSS;
  treasure.mode_type = ChallengeType::TREASURE;
  ChallengeData challenge(&boss);
  // A boss challenge keeps its three highest records in falling order: 30 pushes out 20, and 10
  // never gets in. The record is their sum, 80 + 50 + 30 = 160.
  for (int record : {50, 80, 20, 30, 10}) challenge.AddRecord(record);
  EXPECT_THAT(challenge.cRecords, ElementsAre(80, 50, 30));
  EXPECT_EQ(challenge.GetRecord(), 160);
  challenge.jewelC = 3;
  EXPECT_EQ(challenge.JewelPrice(), 1600);
  ChallengeData latest(&treasure);
  // A challenge without any record yet answers 0.
  EXPECT_EQ(latest.GetRecord(), 0);
  // For treasure the latest record counts, even when it is lower than the one before.
  latest.AddRecord(70), latest.AddRecord(40);
  EXPECT_EQ(latest.GetRecord(), 40);
}

TEST(Records, MasteryLevelsBelongToTheActivePreset) {
  MasteryData mastery;
  mastery.level = {4, 1, 0, 0, 0};
  // presetId is a zero-based index into level, so 2 means the third slot.
  MasteryData::presetId = 2;
  mastery.AddLevel(3);
  EXPECT_THAT(mastery.level, ElementsAre(4, 1, 3, 0, 0));
  // Returns the levels held by the active preset alone, not the 8 of all presets together.
  EXPECT_EQ(mastery.ResetLevel(), 3);
  // Index 5 lies past the five slots: adding has no visible effect and the level reads as 0.
  MasteryData::presetId = 5;
  mastery.AddLevel(3);
  EXPECT_EQ(mastery.GetLevel(), 0);
  // Put back because the static value would otherwise carry over into later tests.
  MasteryData::presetId = 0;
}

TEST(Records, TextsShowRatesAsTheirKindAsks) {
  TestStores stores(
      R"({
      "Skill":[{"id":20003,"desc_key":1,"col_desc_key":2,"base_rate":0.125,"inc_rate":0.5,
                "value_type":"PERCENT","col_base_rate":3.5,"col_value_type":"TIME"},
               {"id":10004,"desc_key":3,"base_rate":1,"value_type":"PERCENT","ex_val1":0.5}],
      "Rune":[{"id":20001,"desc_key":1,"base_rate":0.1234,"value_type":"PERCENT"}],
      "Heroes":[{"id":1,"skill_desc_key":2,"skill_base_rate":0.125,"skill_value_type":"PERCENT",
                 "skill_base_rate_2":3.9,"skill_value_type_2":"NUMBER"}]})",
      R"([{"id":1,"desc":"{0}%"},{"id":2,"desc":"{0}/{1}"},{"id":3,"desc":"{0} {1} {2}"}])");
  // Skills show whole numbers: 0.125 as PERCENT becomes 12, and the collection rate 3.5 becomes 4.
  // As a collection skill, the record switches to col_desc_key and its id gains "_c".
  SkillData skill(stores.spec->GetSkillMetaData(20003));
  EXPECT_EQ(skill.GetSkillDesc(), "12%");
  skill.isCollectionSkill = true;
  EXPECT_EQ(skill.GetSkillDesc(), "12/4");
  EXPECT_EQ(skill.GetObjectID(), "20003_c");
  // ex_val1 fills {2} as a percentage, and {1} shows 0 because the row has no collection rate.
  EXPECT_EQ(SkillData(stores.spec->GetSkillMetaData(10004)).GetSkillDesc(), "100 0 50");
  // Runes and heroes keep one decimal of a percentage, unlike skills, while a NUMBER loses its
  // fraction: 3.9 shows as 3.
  EXPECT_EQ(RuneData(stores.spec->GetRuneMetaData(20001)).GetRuneDesc(), "12.3%");
  EXPECT_EQ(HeroesData(stores.spec->GetHeroesMetaData(1)).GetSkillDesc(), "12.5/3");
}

TEST(Records, PassCountsClaimedQuestsAndDropsWithdrawnSteps) {
  TestStores stores(R"({"PassEvent":[{"id":1,"set_id":5,"quest_point":10,"vip_point":50}],
                        "PassReward":[{"id":11},{"id":13}],
                        "Quest":[{"id":1,"set_id":5},{"id":2,"set_id":6}]})");
  for (int id : {1, 1, 1, 2}) {
    auto quest = std::make_shared<QuestData>(stores.spec->GetQuestData(id));
    quest->rewarded = true;
    stores.data->quests.push_back(quest);
  }
  PassEventData pass;
  ASSERT_FALSE(
      FromJson(R"({"id":1,"vip":true,"passRewards":[{"id":11},{"id":12},{"id":13}]})", pass));
  pass.UpdateSpecData();
  // Step 12 has no PassReward row any more, so it is removed and step 13 moves up to index 1.
  ASSERT_EQ(pass.passRewards.size(), 2u);
  EXPECT_EQ(pass.passRewards[1]->id, 13);
  pass.UpdatePoint();
  // Three claimed quests of set 5 give 3 * 10, and vip adds 50. The quest of set 6 does not count.
  EXPECT_EQ(pass.point, 80);
}

TEST(Records, ComebackRunsFromTheFirstLoginThatSawIt) {
  TestStores stores(R"({"ComebackEvent":[{"id":1,"duration":7,"buff_duration":3,"quest_set_id":5}],
      "Quest":[{"id":21,"set_id":5,"term":"EVENT","type":"QUEST","step_key":1,"value":2},
               {"id":22,"set_id":5,"term":"EVENT","type":"QUEST","step_key":2,"value":2}]})");
  for (int id : {21, 22})
    stores.data->quests.push_back(std::make_shared<QuestData>(stores.spec->GetQuestData(id)));
  ComebackEventData event;
  event.id = 1;
  event.startTime = static_cast<int64_t>(ServerTime::NowSeconds()) - 3600;
  event.UpdateSpecData();
  // The clock is read again inside UpdateSpecData, hence the tolerance of one second.
  EXPECT_NEAR(event.passTimeGap, 3600, 1);
  // The hour that had already passed is added on top, so the full seven days still lie ahead.
  EXPECT_EQ(event.endTime, event.startTime + event.passTimeGap + 7 * 86400);
  EXPECT_EQ(event.buffEndTime, event.startTime + 3 * 86400);  // the boost runs from its start
  EXPECT_EQ(event.curQuestData, stores.data->quests[0]);
  // Moves on from step 1 to step 2. There is no third step, so the next call returns false.
  EXPECT_TRUE(event.NextComebackQuest());
  EXPECT_FALSE(event.NextComebackQuest());
  // The entries are null, so the completion check has to manage without reading them.
  event.passRewards = {nullptr, nullptr};
  // Step 1 lies behind the current quest and counts as done. Step 2 is the current one and needs
  // cur to reach its value of 2.
  EXPECT_TRUE(event.IsCompleteQuestByID(1));
  EXPECT_FALSE(event.IsCompleteQuestByID(2));
  event.curQuestData->cur = 2;
  EXPECT_TRUE(event.IsCompleteQuestByID(2));
}

TEST(Records, RaidChestPaysTheShareTaken) {
  TestStores stores(
      R"({"RaidReward":[{"id":4,"token_max":9,"essence_w":5,"essence_b":7,"essence_h":1}]})");
  const RaidRewardData raid(4);
  // The number runs against the payment: 1 pays nothing and 0.5 pays half.
  EXPECT_TRUE(raid.OpenChestRaidRewards(RaidRewardType::NORMAL, 1).empty());
  const auto half = raid.OpenChestRaidRewards(RaidRewardType::NORMAL, 0.5f);
  ASSERT_EQ(half.size(), 2u);  // half a head essence rounds to none
  // Halves go to the even neighbour: 2.5 pays 2, 3.5 pays 4 and 0.5 pays nothing, which leaves two
  // rewards out of three.
  EXPECT_EQ(half[0]->reward_amount, 2);
  EXPECT_EQ(half[1]->reward_key, 1004);
  EXPECT_EQ(half[1]->reward_amount, 4);
  const auto best = raid.OpenChestRaidRewards(RaidRewardType::MAXDMG, 0);
  // The reward's key is the raid's id 4, and its amount is the whole token_max of 9.
  EXPECT_EQ(
      ToJson(*best.at(0)),
      R"({"reward_type":100204,"reward_key":4,"reward_amount":9,"reward_amount_biginteger":0,)"
      R"("equipment":null,"isLvUp":false,"isComplete":false,"fromIAP":false,)"
      R"("isSkinBonus":false,"isLucky":false})");
}

TEST(Records, SnapshotCopiesWhatTheDefencePresetsHold) {
  TestStores stores(R"({"Skill":[{"id":10001,"cool":4}],"Rune":[{"id":20001}]})");
  auto skill = std::make_shared<SkillData>(stores.spec->GetSkillMetaData(10001));
  skill->lv = 3;
  stores.data->skills = {skill};
  stores.data->runes = {std::make_shared<RuneData>(stores.spec->GetRuneMetaData(20001))};
  stores.data->hero->sS2 = {10001, 0, 0};
  // Selects sS2 as the defence preset. Its zeros, like the -1 in rS1, are empty slots and add
  // nothing to the snapshot.
  stores.data->hero->dsSlot = 2;
  stores.data->hero->rS1 = {-1, 20001};
  auto sword = std::make_shared<EquipmentData>();
  sword->id = 13003, sword->eId = 8;
  stores.data->equipments = {sword};
  // The hero refers to the item by its eId 8, but the snapshot stores the table id 13003. With no
  // helmet worn, h is 0.
  stores.data->hero->weapon = 8;
  RemoteHeroData hero;
  hero.Copy();
  EXPECT_EQ(hero.w, 13003);
  EXPECT_EQ(hero.h, 0);
  ASSERT_EQ(hero.skills.size(), 1u);
  // A different object with the same level: later changes to the player's skill must not reach the
  // snapshot.
  EXPECT_NE(hero.skills[0], skill);
  EXPECT_EQ(hero.skills[0]->lv, 3);
  EXPECT_EQ(hero.runes.size(), 1u);
}

}  // namespace
