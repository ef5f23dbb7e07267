/*
 * Checks how DataManager turns a server reply into a player's data: filling in what is absent,
 * upgrading older saves and leaving current ones as they are. A test writes user data as JSON,
 * Install parses it into a LobbyInfo and passes it to SetServerData, and the test reads the
 * stores. Saved goes the other way, so feeding its text back to Install shows whether a second
 * load changes anything. Dates in the tables are counted from today, which keeps each pass event
 * running, past or still to come whenever the tests run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../data/TestStores.h"
#include "foundation/core/ServerTime.h"
#include "network/records/LoginRecords.h"

namespace {

using testing::ElementsAre;

std::string Day(int days) { return "\"" + ServerTime::UtcNow().AddDays(days).Text() + "\""; }

std::string Tables() {
  return R"({
    "GameConfig":[{"id":1,"key":"maze_free_cnt","value":"3"}],
    "Membership":[{"id":1,"vp_last":0,"vpoint":100,"rebirth_stone":0.25}],
    "GuideMission":[{"id":1,"value":1},{"id":2,"value":5},{"id":4,"value":5}],
    "EquipmentNew":[{"id":13003,"type":"WEAPON","grade":1},{"id":13203,"type":"BODY","grade":1},
                    {"id":13403,"type":"GLOVE","grade":1},{"id":13503,"type":"SHOE","grade":1}],
    "EquipExp":[{"id":1,"lv":1,"last":0,"exp":10},{"id":2,"lv":2,"last":10,"exp":30}],
    "Quest":[{"id":1,"value":5},{"id":2,"value":5}],
    "Achievement":[{"id":1,"value":5}],
    "Skill":[{"id":10002,"unlock_lv":25},{"id":10001,"unlock_lv":1},{"id":10003,"unlock_lv":26}],
    "Mastery":[{"id":10101},{"id":50101,"type":"COMMANDER"}],
    "Rune":[{"id":20101,"unlock_lv":5},{"id":20001,"unlock_lv":1}],
    "Challenge":[{"id":1001}],
    "EquipCollection":[{"id":1,"set_id":7}],
    "Npc":[{"id":1,"type":"REBIRTH"}],
    "Heroes":[{"id":30002},{"id":30001}],
    "HeroesFriendship":[{"id":1}],
    "PassEvent":[{"id":1,"type":4001,"set_id":5,"start":)" +
         Day(-2) + ",\"end\":" + Day(2) + R"(},
                 {"id":2,"type":4002,"set_id":6,"remove_expired":1,"start":)" +
         Day(-3) + ",\"end\":" + Day(-1) + R"(},
                 {"id":3,"type":4003,"set_id":6,"start":)" +
         Day(-3) + ",\"end\":" + Day(-1) + R"(},
                 {"id":4,"type":4003,"set_id":6,"start":)" +
         Day(1) + ",\"end\":" + Day(2) + R"(}],
    "PassReward":[{"id":51,"set_id":5,"value":10},{"id":52,"set_id":5,"value":20},
                  {"id":61,"set_id":6,"value":10}]})";
}

class InstallTest : public testing::Test {
 protected:
  InstallTest() : stores(Tables()), data(*stores.data) {}
  // Installing sets this static from the player's settings. It would outlast the test and leave
  // later ones on another preset.
  ~InstallTest() override { MasteryData::presetId = 0; }

  void Install(const std::string& userData) {
    auto lobby = std::make_shared<LobbyInfo>();
    const auto error = FromJson("{\"UserData\":" + userData + "}", *lobby);
    // A failed ASSERT leaves just this helper; the calling test runs on without the new data.
    ASSERT_FALSE(error) << error.Text();
    data.SetServerData(lobby);
  }
  // As the server would hand it out after everything was saved.
  std::string Saved() {
    UserServerData save;
    // Runs before ToJson so that the text holds the hero as changed in memory. A new store has to
    // be added to the list below, or the round trip cannot notice its loss.
    data.hero->SaveData();
    save.user = data.user, save.time = data.time, save.hero = data.hero;
    save.quests = data.quests, save.purchases = data.purchases, save.equipments = data.equipments;
    save.skills = data.skills, save.masteries = data.masteries, save.runes = data.runes;
    save.challenges = data.challenges, save.achievements = data.achievements;
    save.collections = data.collections, save.rebirthshop = data.rebirthShop, save.npc = data.npc;
    save.passEvents = data.passEvents, save.heroes = data.heroes;
    save.heroesFriendship = data.heroesFriendship, save.skins = data.skins;
    save.setting = data.settingData, save.comeback = data.comebackEvent;
    return ToJson(save);
  }

  TestStores stores;
  DataManager& data;
};

template <class T>
std::vector<int> Ids(const std::vector<std::shared_ptr<T>>& records) {
  std::vector<int> ids;
  for (const auto& record : records) ids.push_back(record->id);
  return ids;
}

TEST_F(InstallTest, APaidQuestStaysDoneWhenItsTargetRises) {
  Install(R"({"user":{},"quests":[{"id":1,"cur":3,"rewarded":true},{"id":2,"cur":3}]})");
  // Both quests stand at 3 of 5, so the paid flag alone makes the first one done.
  EXPECT_TRUE(data.quests[0]->IsDone());
  EXPECT_FALSE(data.quests[1]->IsDone());
}

TEST_F(InstallTest, NewPlayerIsReadyToPlay) {
  EXPECT_FALSE(data.IsDataLoaded());
  Install(R"({"user":null})");
  EXPECT_TRUE(data.IsDataLoaded());
  EXPECT_EQ(data.Coin(), 0);
  EXPECT_EQ(data.Pick(), 15);
  EXPECT_EQ(data.MazeKey(), 3);
  EXPECT_TRUE(data.HasExtractionSmall(EquipmentType::WEAPON));
  EXPECT_THAT(data.user->masteryPt, ElementsAre(0, 0, 0, 0, 0));
  EXPECT_EQ(data.equipments.size(), 4u);
  for (const auto& item : data.equipments) EXPECT_TRUE(data.IsCurrentEquipItem(item)) << item->id;
  EXPECT_TRUE(data.IsUsingSkill(10001));
  EXPECT_THAT(Ids(data.skills), ElementsAre(10001, 10002, 10003));
  // Of the four pass events only the first is running: two ended yesterday and one starts
  // tomorrow.
  EXPECT_THAT(Ids(data.passEvents), ElementsAre(1));
  EXPECT_TRUE(data.HasSkin(data.GetCurrentSkin()));
}

TEST_F(InstallTest, PlayerComesBackUnchanged) {
  Install("{}");
  data.user->level = 12;  // has 15 points, spends them differently in each preset
  data.user->masteryPt = {15, 9, 0, 15, 15};
  // Points left and levels spent add up to 15 in each preset, 9 + 6 and 0 + 15, so the load finds
  // nothing to correct.
  data.masteries[0]->level = {0, 6, 15, 0, 0};
  data.user->bestStage = 120;
  data.user->coinN = BigInteger("123456789012345678901234567890");
  data.hero->atkLvSeq = 40;
  data.hero->hS3 = {30001, 0, 0, 0, 0, 30002};
  data.AddPurchaseRecord("gm_jewel_1")->v = 2;
  data.passEvents[0]->passRewards[0]->vR = true;
  data.settingData->masteryPresetId = 1;
  const std::string before = Saved();
  Install(before);
  EXPECT_EQ(Saved(), before);
  EXPECT_EQ(MasteryData::presetId, 1);
  EXPECT_EQ(data.MasteryPoint(), 9);
}

TEST_F(InstallTest, OldSaveIsBroughtUpToDate) {
  Install(R"({
    "user":{"level":25,"coin":70,"obtainStone":10,"mazeKey":-999,"masteryPoint":30,"bestStage":99,
            "currentStage":-1,"guideMission":{"id":3,"c":2}},
    "hero":{"hS1":[1,2,3,4,5],"atkLv":9},
    "equipments":[{"id":13003,"eId":4,"exp":12,"a1":5},{"id":999,"eId":5}],
    "quests":[{"id":9,"cur":1},{"id":2,"cur":3}],
    "skills":[{"id":10002},{"id":10001,"lv":4,"exp":2}],
    "masteries":[{"id":10101,"lv":2}],
    "runes":[{"id":20001,"lv":15,"exp":7}],
    "npc":[{"id":1,"targetStage":0}],
    "challenges":[{"id":77}],
    "passEvents":[{"id":1,"point":8,"passRewards":[{"id":51,"nR":true}]},{"id":2},{"id":3}],
    "heroes":[{"id":30002,"exp":6}],
    "skins":[{"id":10005,"level":2}]})");
  EXPECT_EQ(data.Coin(), 70);
  EXPECT_EQ(data.Stone(), 32);  // 10, 4 of the rate, 2 of the membership, twice
  EXPECT_EQ(data.MazeKey(), 3);
  EXPECT_EQ(data.user->currentStage, 0);
  // Guide mission 3 is not in the tables, so the next id that is there takes its place.
  EXPECT_EQ(data.user->guideMission->id, 4);
  // The old save has one pool of 30 points and 2 levels spent. Both go to the first preset, and
  // the others start with the full 30 + 2.
  EXPECT_EQ(data.user->masteryPt, (std::vector{30, 32, 32, 32, 32}));
  EXPECT_EQ(data.masteries[0]->level[0], 2);
  EXPECT_THAT(data.hero->hS1, ElementsAre(1, 2, 3, 4, 5, 0));
  EXPECT_EQ(data.hero->atkLvSeq, 9);
  EXPECT_THAT(Ids(data.equipments), ElementsAre(13003));
  // Exp 12 lies past the 10 where level 2 begins. The other item was dropped because no row has
  // the id 999.
  EXPECT_EQ(data.equipments[0]->lv, 2);
  EXPECT_THAT(data.equipments[0]->a, ElementsAre(5));
  // Known quests keep the save's order and absent ones follow. Quest 9 is in no table and is
  // dropped.
  EXPECT_THAT(Ids(data.quests), ElementsAre(2, 1));
  EXPECT_EQ(data.quests[0]->cur, 3);
  EXPECT_THAT(Ids(data.skills), ElementsAre(10001, 10002, 10003));
  EXPECT_EQ(data.skills[0]->lv, 4);
  // Saved without a level, but the player's level 25 unlocks it. The next skill needs 26 and stays
  // at 0.
  EXPECT_EQ(data.skills[1]->lv, 1);
  EXPECT_EQ(data.skills[2]->lv, 0);
  EXPECT_EQ(data.RunePiece(), 7);
  EXPECT_EQ(data.npc[0]->targetStage, 31);
  // Unlike a quest, a challenge that the tables do not list is kept.
  EXPECT_THAT(Ids(data.challenges), ElementsAre(77, 1001));
  // Events 2 and 3 have both ended, but remove_expired is set on 2 alone.
  EXPECT_THAT(Ids(data.passEvents), ElementsAre(1, 3));
  ASSERT_EQ(data.passEvents[0]->passRewards.size(), 2u);
  EXPECT_TRUE(data.passEvents[0]->passRewards[0]->nR);
  EXPECT_THAT(Ids(data.heroes), ElementsAre(30001, 30002));
  EXPECT_EQ(data.heroes[1]->exp, 6);
  EXPECT_TRUE(data.HasSkin(10005) && data.HasSkin(10001));
  EXPECT_TRUE(data.settingData && data.comebackEvent && data.rebirthShop && data.time);

  const std::string once = Saved();
  Install(once);
  // An upgrade step that ran again on its own result, such as doubling the stones, would show
  // here.
  EXPECT_EQ(Saved(), once);
}

TEST_F(InstallTest, MasteryPointsFollowTheLevel) {
  Install("{}");
  data.user->level = 25;
  data.user->masteryPt = {32, 27, 26, 32, 32};
  data.masteries[0]->level = {0, 5, 5, 0, 0};
  EXPECT_TRUE(data.CheckValidationMasteryPoint());
  // Level 25 is worth 32 points. The second preset has 27 + 5 and stays; the third has 26 + 5, one
  // short, so its levels are cleared and it gets all 32 back.
  EXPECT_THAT(data.user->masteryPt, ElementsAre(32, 27, 32, 32, 32));
  EXPECT_THAT(data.masteries[0]->level, ElementsAre(0, 5, 0, 0, 0));
  EXPECT_FALSE(data.CheckValidationMasteryPoint());

  data.masteries[1]->level[0] = 3;  // a commander
  data.user->masteryPt[0] = 29;
  data.user->bestStage = 99;
  // At bestStage 99 the 3 commander levels stay. At 98 they are given back, and 29 + 3 makes 32
  // again.
  EXPECT_FALSE(data.ValidationMasteryCommanderPoint());
  data.user->bestStage = 98;
  EXPECT_TRUE(data.ValidationMasteryCommanderPoint());
  EXPECT_EQ(data.MasteryPoint(), 32);
}

TEST_F(InstallTest, NoReplyMakesNoPlayer) {
  data.user->jewel = 5;
  // A null reply is ignored as a whole, and the balances already held stay.
  data.SetServerData(nullptr);
  EXPECT_FALSE(data.IsDataLoaded());
  EXPECT_EQ(data.Jewel(), 5);
}

}  // namespace
