/*
 * Runs the main screen on top of a live BattleWorld and checks what a player sees and presses
 * there: layout, buttons, missions, skills, flying gains, videos and the damage meter. The fixture
 * builds the world, then the managers, then the screen, and waits until the screen has faded in.
 * Tests change the player's records directly, refresh the screen or let frames pass, and read the
 * widgets. Server addresses, the event sink and the video service are static, so a test that
 * replaces one has to leave a usable one behind.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <thread>

#include "../ingame/BattleWorld.h"
#include "battle/hero/Hero.h"
#include "data/records/SkillData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/BlackOutPop.h"
#include "engine/app/Device.h"
#include "engine/net/Http.h"
#include "engine/ui/ui.h"
#include "foundation/ui/PopupLayer.h"
#include "foundation/ui/UEPopupBackground.h"
#include "hud/ButtonUI.h"
#include "hud/FlyIcon.h"
#include "hud/GameUI.h"
#include "hud/GuideMissionUI.h"
#include "hud/MainScreen.h"
#include "hud/SkillUIItem.h"
#include "hud/UserUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "network/NetworkManager.h"
#include "rules/MissionManager.h"

namespace {

using M = GuideMissionType;

// The screen is built in the constructor, where ASSERT macros can't be used, so the outcome is
// kept in started and SetUp fails the test from it. world comes first among the members because
// the constructor's body already needs its stores.
struct MainScreenTest : testing::Test {
  MainScreenTest() {
    Data().user->nickName = "Ann";
    world.stores->object->Add<MissionManager>();
    NetworkManager::host = "http://127.0.0.1:1";  // nobody answers there
    world.stores->object->Add<NetworkManager>();
    GameManager::Instance()->isRefreshing = true;  // no changes of the day
    // Otherwise skills could be cast before a test asks for it.
    Preference::SavePreference(Pref::AUTO_SKILL, false);
    screen = BuildMainScreen();
    started =
        BattleWorld::Until([&] { return world.Ready() && screen->bodyCanvasGroup->alpha > 0; });
  }
  static DataManager& Data() { return *DataManager::Instance(); }
  // Makes the first mission of this type the current one, without passing through those before it.
  // FAIL only leaves this function; the calling test goes on with its old mission.
  static void Reach(M type) {
    for (const auto& row : SpecDataManager::Instance()->GuideMissions())
      if (row.type == type) {
        Data().user->guideMission = std::make_shared<GuideMissionData>(&row);
        return;
      }
    FAIL() << "no mission " << EnumName(type);
  }
  void SetUp() override { ASSERT_TRUE(started); }

  BattleWorld world;
  GameUI* screen;
  bool started;
};

TEST_F(MainScreenTest, KeepsOffWhatTheDeviceCovers) {
  // Measured anew at each call, since the rectangle changes with the safe area.
  auto body = [&] { return RectTransform::Of(screen->bodyCanvasGroup->object)->WorldRect(); };
  const float height = body().Height();
  // The corners are fractions of the screen: 5% is kept free at the bottom and 10% at the top.
  SetSafeArea({{0, 0.05f}, {1, 0.9f}});
  BattleWorld::Until([&] { return body().Height() < height; });
  EXPECT_NEAR(body().min.y, height * 0.05f, 1);
  EXPECT_NEAR(body().max.y, height * 0.9f, 1);
  SetSafeArea({{0, 0}, {1, 1}});
}

TEST_F(MainScreenTest, ABlackOutClearsByItself) {
  BlackOutPop::ShowPopup();
  const auto* shown = BlackOutPop::instance.get();
  ASSERT_TRUE(shown);
  // A second call while one is up must keep it and not start another.
  BlackOutPop::ShowPopup();
  EXPECT_EQ(BlackOutPop::instance.get(), shown);
  const double start = Clock::time;
  // shown may be used only while the popup lives, so full darkness is awaited first and its
  // disappearance afterwards through instance.
  EXPECT_TRUE(
      BattleWorld::Until([&] { return shown->darkBackground->Get<CanvasGroup>()->alpha == 1; }));
  EXPECT_TRUE(BattleWorld::Until([] { return !BlackOutPop::instance; }));
  EXPECT_NEAR(Clock::time - start, 2.5, 0.2);
  BlackOutPop::ShowPopup();
  // Hiding by hand takes effect at once, without a single frame.
  BlackOutPop::HidePopup();
  EXPECT_FALSE(BlackOutPop::instance);
}

TEST_F(MainScreenTest, ContentsOpenWithTheirMissionsAndStages) {
  auto& buttons = *screen->buttonUI;
  // The rows at 98 and 99 stand on both sides of the stage that opens the forest. The last row
  // differs from the one before it only in its stage, so the stage alone unlocks the arena.
  const struct {
    M mission;
    int bestStage;
    bool mastery, chest, collection, forest, arenaLocked;
  } cases[] = {
      {M::UPGRADE_STATS, 0, false, false, false, false, true},
      {M::OPEN_CHEST, 0, false, true, false, false, true},
      {M::CHECK_COLLECTION, 98, true, true, true, false, true},
      {M::CHECK_COLLECTION, 99, true, true, true, true, true},
      {M::CHECK_COLLECTION, 299, true, true, true, true, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(EnumName(c.mission)) + " " + std::to_string(c.bestStage));
    Reach(c.mission);
    Data().user->bestStage = c.bestStage;
    // The buttons are compared right after this call, so Refresh itself has to bring them up to
    // date.
    screen->Refresh();
    EXPECT_EQ(buttons.masteryBtnObj->ActiveSelf(), c.mastery);
    EXPECT_EQ(buttons.chestBtnObj->ActiveSelf(), c.chest);
    EXPECT_EQ(buttons.collectionBtnObj->ActiveSelf(), c.collection);
    EXPECT_EQ(buttons.forestBtnObj->ActiveSelf(), c.forest);
    EXPECT_EQ(buttons.pvpLockedObj->ActiveSelf(), c.arenaLocked);
  }
}

TEST_F(MainScreenTest, AMissionPaysOnceAndTheNextOneFollows) {
  // A reference to the player's pointer, not a copy of it: after the payment it shows the mission
  // that follows. The old number and reward are therefore copied first.
  auto& mission = Data().user->guideMission;
  const int first = mission->id;
  const int64_t jewels = Data().Jewel();
  const int pay = mission->metaData->reward_count;
  ASSERT_EQ(mission->metaData->reward_type, RewardType::JEWEL);
  auto& banner = *screen->guideMissionUI;
  banner.OnClickGet();  // not done yet
  EXPECT_EQ(mission->id, first);
  MissionManager::ReportMission(mission->metaData->type, mission->metaData->value);
  EXPECT_TRUE(banner.getBtnobj->ActiveSelf());
  banner.OnClickGet();
  // By now the next mission is the current one and isn't done, so this second press pays nothing.
  banner.OnClickGet();
  EXPECT_EQ(Data().Jewel(), jewels + pay);
  EXPECT_EQ(mission->id, first + 1);
  EXPECT_FALSE(banner.getBtnobj->ActiveSelf());
}

TEST_F(MainScreenTest, MissionsCanBeReadWholeInEveryLanguage) {
  auto* language = world.stores->object->Add<LanguageManager>();
  const auto& banner = *screen->guideMissionUI;
  for (const auto& [member, value] : EnumMembers<Language>()) {
    const std::string name(member);
    const auto now = static_cast<Language>(value);
    if (now == Language::NONE) continue;
    std::vector<LanguageMetaData> rows;
    ASSERT_FALSE(FromJson(
        *Files::Read(Files::FindAboveProgram("build/baked") + "/texts/" + name + ".json"), rows));
    // The texts have to be in place before the language is switched. The files are named after the
    // enum's members, so a new language needs its file here too.
    world.stores->spec->SetServerLanguageData(std::move(rows));
    language->SetLanguage(now);
    for (const auto& row : SpecDataManager::Instance()->GuideMissions()) {
      Data().user->guideMission = std::make_shared<GuideMissionData>(&row);
      // Each mission is drawn in each language, because a text's length depends on both.
      screen->guideMissionUI->Refresh();
      EXPECT_FALSE(banner.descText->IsCut())
          << name << " " << row.id << ": " << banner.descText->text;
      EXPECT_FALSE(banner.titleText->IsCut())
          << name << " " << row.id << ": " << banner.titleText->text;
    }
  }
  language->SetLanguage(Language::EN);
}

TEST_F(MainScreenTest, StagesThatFollowWithinSecondsShareASave) {
  httplib::Server server;
  server.set_keep_alive_max_count(1);  // a kept connection would hold up the end
  // Counted on the server's thread and read on the test's.
  std::atomic<int> saves = 0;
  server.Post(".*", [&](const httplib::Request& request, httplib::Response& reply) {
    // The comparison adds 1 for a body that begins with the quests and 0 for other requests, which
    // get an answer but aren't counted.
    saves += request.body.starts_with(R"({"data_list":[{"category":"quests")");
    reply.set_content(R"({"code":200})", "application/json");
  });
  NetworkManager::host = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
  std::thread listening([&] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();
  // Set to now, or the game's own periodic save would be counted as well.
  world.game->lastStageSaveTime = ServerTime::NowSeconds();  // its own save isn't due
  const auto pass = [](double seconds) {
    BattleWorld::Run(seconds);
    // Frames alone don't wait for the network; this gives requests under way the time to finish
    // before the count is read.
    Http::PollUntilIdle(0.1);
  };
  for (int stage = 0; stage < 3; ++stage) {
    world.game->MoveToNextStage(1);
    pass(1);
  }
  EXPECT_EQ(saves, 0);
  // A paused fight clears no further stage, so nothing new can join or delay the save during the
  // 12 seconds.
  world.game->isPause = true;
  pass(12);
  EXPECT_EQ(saves, 1);
  // Changed before the server stops, so that later requests don't go to it. The thread must be
  // joined before it is destroyed, or the program would be terminated.
  NetworkManager::host = "http://127.0.0.1:1";
  server.stop();
  listening.join();
}

TEST_F(MainScreenTest, SkillsAreCastByHandOrByThemselves) {
  auto& bar = *screen->skillUI;
  auto& item = *bar.item1;
  ASSERT_TRUE(item.Data());
  const auto ready = [&] {
    return item.IsReady() && !world.game->hero->IsPlayingSkill && world.game->CanUseSkillBtn();
  };
  ASSERT_TRUE(BattleWorld::Until(ready));
  BattleWorld::Run(2);
  EXPECT_EQ(item.Data()->Cool, 0) << "nobody asked for it";
  // A tap may come at a moment when the skill can't be used, so it is repeated each frame until
  // the cooldown shows a cast.
  ASSERT_TRUE(BattleWorld::Until([&] {
    item.OnClickUse();
    return item.Data()->Cool > 0;
  }));

  Reach(M::USE_AUTO_SKILL);
  // Cleared by hand, so that a later cast can be told from the one just made.
  item.Data()->Cool = 0;
  screen->Refresh();
  bar.OnClickAuto();
  ASSERT_TRUE(bar.IsAuto());
  // Now a tap only takes it out of the automatic casts, or back. Between two fights it does
  // nothing.
  const auto tapTo = [&](bool isOn) {
    return BattleWorld::Until([&] {
      // A tap switches over, so it is made only while the state is wrong; tapping regardless would
      // undo the tap before. Until asks before its first frame, so an accepted tap can come ahead
      // of an automatic cast.
      if (item.IsAuto() != isOn) item.OnClickUse();
      return item.IsAuto() == isOn;
    });
  };
  ASSERT_TRUE(tapTo(false));
  BattleWorld::Run(3);
  EXPECT_EQ(item.Data()->Cool, 0);
  ASSERT_TRUE(tapTo(true));
  EXPECT_TRUE(BattleWorld::Until([&] { return item.Data()->Cool > 0; }));
}

TEST_F(MainScreenTest, GainsFlyToTheirCounterAndGoBackToThePool) {
  int landed = 0;
  screen->userUI->CoinUpdated.Add([&] { ++landed; });
  // Icons fly in two places, the screen's own layer and the popup layer for gains, and both are
  // added to one list.
  const auto flying = [&] {
    std::vector<FlyIcon*> icons;
    screen->flyLayer->CollectInChildren(icons);
    PopupLayer::Of(PopupLayer::Gains)->CollectInChildren(icons);
    return icons.size();
  };
  // Icons left from building the screen would spoil the exact counts below.
  ASSERT_TRUE(BattleWorld::Until([&] { return flying() == 0; }));
  screen->ShowJewelAddFx(25, {100, 100, 0}, false);
  EXPECT_EQ(flying(), 10u) << "never more, whatever the amount";
  // Three more beside the ten still flying. The limit holds for each call, not for all icons
  // together.
  screen->ShowUICoinAddFx({100, 100, 0}, screen->CoinPosition(), 3);
  EXPECT_EQ(flying(), 13u);
  BattleWorld::Run(0.7);
  EXPECT_GE(landed, 1);
  EXPECT_TRUE(BattleWorld::Until([&] { return flying() == 0; }, 10));
}

// What it pays, and the day's count of it, belong to the day on which it began.
TEST_F(MainScreenTest, ANewDayWaitsForTheEndOfAVideo) {
  // A video service that is always ready and hands its closing callback to the test, which so
  // decides when the video ends. The callback is held by reference because the service itself is
  // given away to the manager.
  struct Endless : VideoService {
    Answer& end;
    explicit Endless(Answer& end) : end(end) {}
    void Load(Answer) override {}
    bool IsReady() const override { return true; }
    void Show(bool, Answer onClosed) override { end = std::move(onClosed); }
  };
  AppEventManager::sink = [](const std::string&, const JsonValue&) {};
  world.stores->object->Add<AppEventManager>();
  VideoService::Answer end;
  MaxMediationManager::SetService(std::make_unique<Endless>(end));
  const int yesterday = Data().time->latLogin = NetworkManager::UtcNow().AddDays(-1).DateNumber();
  // The fixture had blocked the change of day; from here on it may happen.
  GameManager::Instance()->isRefreshing = false;
  NetworkManager::Instance()->isTimeRefreshing = false;
  MaxMediationManager::PlayReward(RewardVideoType::QUEST, [](bool) {});
  // The old date has to hold during the whole video, although the day is already over.
  BattleWorld::Run(55);
  EXPECT_EQ(Data().time->latLogin, yesterday);
  // Closed without a reward, yet the day may change within the next few frames.
  end(false);
  BattleWorld::Run(0.1);
  EXPECT_EQ(Data().time->latLogin, NetworkManager::DateNumber());

  // A service may also forget to answer.
  GameManager::Instance()->isRefreshing = false;
  Data().time->latLogin = yesterday;
  MaxMediationManager::PlayReward(RewardVideoType::QUEST, [](bool) {});
  // This time the callback isn't called, so the wait has to end by itself within 400 seconds.
  EXPECT_TRUE(BattleWorld::Until([&] { return Data().time->latLogin != yesterday; }, 400));
  // The replaced service refers to the local end and mustn't outlive this test.
  MaxMediationManager::SetService(MakeTrialVideos());
  AppEventManager::sink = nullptr;
}

TEST_F(MainScreenTest, TheMeterSharesOutWhatEachDid) {
  auto& meter = *screen->dpsUI;
  meter.AccHeroDamage(1000);  // it is off
  meter.PlayDpsCheck(true);
  world.game->isPause = true;  // no hits but these
  // Far above what 64 bits hold, so it shows whether the meter keeps big numbers throughout.
  meter.AccHeroDamage(BigInteger("300000000000000000000"));
  meter.AccHeroesDamage(4711, 5);  // nobody of the party
  world.game->isPause = false;
  ASSERT_TRUE(BattleWorld::Until([&] { return meter.TotalDps() > 0; }));
  EXPECT_GE(meter.TotalDps(), BigInteger("300000000000000000000"));
  // The stranger's damage makes no entry, so the hero is alone in the list and his bar is full.
  EXPECT_EQ(meter.DpsItemCount(), 1);
  EXPECT_FLOAT_EQ(meter.DpsItems()[0]->GuageRate(), 1);
}

}  // namespace
