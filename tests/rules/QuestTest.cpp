/*
 * Feeds progress to quests, achievements and guide missions and reads back their counts. A report
 * to QuestManager reaches the records whose qid matches and whose conditions hold, and a quest
 * that gets done counts in turn for quests about done quests. MissionManager follows the one guide
 * mission of the user. All of it changes the data in stores, so each step of a test builds on the
 * one before.
 */
#include <gtest/gtest.h>

#include <limits>

#include "../data/TestStores.h"
#include "foundation/core/ServerTime.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"

namespace {

using Q = QuestManager;
using enum QuestID;

// The dates are set around the present, so the pass event is running whenever the test runs.
std::string Tables() {
  const auto day = [](int days) { return "\"" + ServerTime::UtcNow().AddDays(days).Text() + "\""; };
  return R"({"Quest":[
    {"id":1,"term":"DAILY","type":"QUEST","qid":"KILL_BOSS","value":10},
    {"id":2,"term":"DAILY","type":"QUEST","qid":"USE_SKILL","value":1},
    {"id":3,"term":"DAILY","type":"REWARD","qid":"QUEST_DAILY_DONE_1","value":2},
    {"id":4,"term":"WEEKLY","type":"QUEST","qid":"DAILY_QUEST_DONE","value":5},
    {"id":5,"term":"EVENT","qid":"KILL_BOSS","value":10,"set_id":2002,"target_key":3},
    {"id":6,"term":"EVENT","qid":"KILL_BOSS","value":10,"set_id":2002,"target_key":4},
    {"id":7,"term":"EVENT","qid":"KILL_BOSS","value":10,"set_id":9,"step_key":1},
    {"id":8,"term":"EVENT","qid":"KILL_BOSS","value":10,"set_id":9,"step_key":2},
    {"id":9,"term":"ONCE","qid":"REACH_STAGE","value":200}],
   "Achievement":[{"id":1,"qid":"KILL_BOSS","value":100},{"id":2,"qid":"REACH_STAGE","value":300}],
   "ComebackEvent":[{"id":1,"quest_set_id":9}],
   "GuideMission":[{"id":1,"type":"OPEN_CHEST","value":10},{"id":2,"type":"REACH_REBIRTH_STAGE","value":100},
                   {"id":3,"type":"CHECK_COLLECTION","value":1}],
   "PassEvent":[{"id":1,"type":2002,"start":)" +
         day(-2) + ",\"end\":" + day(5) + "}]}";
}

class QuestTest : public testing::Test {
 protected:
  QuestTest() : stores(Tables()), data(*stores.data) {
    const auto& spec = *stores.spec;
    for (const auto& row : spec.Quests()) data.quests.push_back(std::make_shared<QuestData>(&row));
    for (const auto& row : spec.Achievements())
      data.achievements.push_back(std::make_shared<AchievementData>(&row));
    data.passEvents = {std::make_shared<PassEventData>(&spec.PassEvents()[0])};
    data.user->guideMission = std::make_shared<GuideMissionData>(&spec.GuideMissions()[0]);
    missions = stores.object->Add<MissionManager>();
    missions->OnMissionUpdated.Add([this] { ++updates; });
  }
  // Finds a quest by its place, so the Quest rows must keep the ids 1, 2, 3 and so on in order.
  int64_t At(int id) const { return data.quests[size_t(id - 1)]->cur; }
  GuideMissionData& Mission() { return *data.user->guideMission; }

  TestStores stores;
  DataManager& data;
  MissionManager* missions;
  int updates = 0;
};

TEST_F(QuestTest, AmountsStopAtTheTargetAndBestValuesStand) {
  // True as the last argument adds: 8 + 5 stops at quest 1's target of 10, while the achievement
  // with a target of 100 goes on to 13. False keeps the highest value, so 120 after 150 changes
  // nothing.
  Q::ReportQuest(KILL_BOSS, 8, false, true);
  Q::ReportQuest(KILL_BOSS, 5, false, true);
  EXPECT_EQ(At(1), 10);
  EXPECT_EQ(data.achievements[0]->current, 13);
  Q::ReportQuest(REACH_STAGE, 150, false, false);
  Q::ReportQuest(REACH_STAGE, 120, false, false);
  EXPECT_EQ(At(9), 150);
  EXPECT_EQ(data.achievements[1]->current, 150);  // not the sum
}

TEST_F(QuestTest, DoneQuestsCountForTheOthers) {
  Q::ReportQuest(USE_SKILL, 1, false, true);
  EXPECT_EQ(At(3), 1);
  EXPECT_EQ(At(4), 1);
  // Quest 2 was done at 1 already, so this report must not count it a second time.
  Q::ReportQuest(USE_SKILL, 1, false, true);
  EXPECT_EQ(At(4), 1);
  Q::ReportQuest(KILL_BOSS, 10, false, true);
  EXPECT_EQ(At(3), 2);
  // One that was paid stays as it is: its target may have risen since.
  data.quests[2]->rewarded = true;
  // 5 lies above the row's value of 2, so limiting the count again would show as a drop.
  data.quests[2]->cur = 5;
  Q::ReportQuest(KILL_BOSS, 1, false, true);
  EXPECT_EQ(At(3), 5);
  Q::ResetQuests(QuestTerm::DAILY);
  EXPECT_EQ(At(1) + At(3), 0);
  // Quests 2 and 1 got done, and the daily reset leaves this weekly count alone.
  EXPECT_EQ(At(4), 2);
}

TEST_F(QuestTest, EventQuestsCountInTheirTime) {
  Q::ReportQuest(KILL_BOSS, 1, false, true);
  EXPECT_EQ(At(5), 1);  // today is the third day
  EXPECT_EQ(At(6), 0);
  EXPECT_EQ(At(7), 0);  // nobody returned
  const auto event = data.comebackEvent = std::make_shared<ComebackEventData>();
  event->metaData = &stores.spec->ComebackEvent()[0];
  // The end lies as far off as int64_t allows, so the event cannot run out during the test.
  event->endTime = std::numeric_limits<int64_t>::max();
  // Row 7 is step 1 of set 9. Row 8 is step 2 of the same set and must stay at 0 while step 1 is
  // current.
  event->curQuestData = std::make_shared<QuestData>(&stores.spec->Quests()[6]);
  Q::ReportQuest(KILL_BOSS, 1, false, true);
  EXPECT_EQ(At(7), 0);  // the guide isn't there yet
  data.user->guideMission = std::make_shared<GuideMissionData>(&stores.spec->GuideMissions()[2]);
  Q::ReportQuest(KILL_BOSS, 1, false, true);
  EXPECT_EQ(At(7), 1);
  EXPECT_EQ(At(8), 0);
  // Clears set 2002 and leaves the progress of set 9.
  Q::ResetEventQuests(2002);
  EXPECT_EQ(At(5), 0);
  EXPECT_EQ(At(7), 1);
}

TEST_F(QuestTest, GuideMissionsOpenContentsOneByOne) {
  using enum GuideMissionType;
  EXPECT_TRUE(MissionManager::CanUseContents(OPEN_CHEST));
  EXPECT_FALSE(MissionManager::CanUseContents(CHECK_COLLECTION));
  MissionManager::ReportMission(USE_SKILL, 3);
  // A report of another type leaves c alone, although an update has been announced by now.
  EXPECT_EQ(Mission().c, 0);
  EXPECT_EQ(updates, 1);
  MissionManager::ShowMissionGuide();
  EXPECT_EQ(missions->CurGuideMission, OPEN_CHEST);
  MissionManager::ReportMission(OPEN_CHEST, 15);
  // Unlike the count of a quest, c is not held at its target of 10.
  EXPECT_EQ(Mission().c, 15);
  EXPECT_EQ(missions->CurGuideMission, GuideMissionType::NONE);

  MissionManager::ChangeToNextMission();
  // This mission gets no report: Tick measures bestStage against its value of 100, so 99 falls
  // short by one.
  data.user->bestStage = 99;
  missions->Tick();
  EXPECT_FALSE(Mission().IsDone());
  data.user->bestStage = 100;
  missions->Tick();
  missions->Tick();
  EXPECT_TRUE(Mission().IsDone());
  EXPECT_EQ(updates, 4);

  MissionManager::ChangeToNextMission();
  MissionManager::ChangeToNextMission();  // the last one stays
  EXPECT_EQ(Mission().id, 3);
  EXPECT_TRUE(MissionManager::CanUseContents(CHECK_COLLECTION));
}

}  // namespace
