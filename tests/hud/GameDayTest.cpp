// A new day, and coming back after a while.
#include "../ingame/BattleWorld.h"
#include "data/spec/StageRows.h"
#include "dialogs/road/RestRewardPop.h"
#include "foundation/ui/UEPopup.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "network/NetworkManager.h"
#include "rules/PromotionManager.h"

namespace {

// Each test starts as if the player had logged in today and been seen a moment ago, then shifts
// one of the saved times and calls CheckDaily. player and time refer into the stores that world
// owns, so world has to stay the first member.
struct GameDayTest : testing::Test {
  BattleWorld world;
  DataManager& player = *world.stores->data;
  TimeData& time = *player.time;

  void SetUp() override {
    NetworkManager::host = "http://127.0.0.1:9";  // nobody answers
    AppEventManager::sink = [](const std::string&, const JsonValue&) {};
    world.stores->object->Add<NetworkManager>();
    world.stores->object->Add<PromotionManager>();
    world.stores->object->Add<AppEventManager>();
    time.latLogin = NetworkManager::DateNumber();
    time.restRewardT = Now();
  }
  void TearDown() override { AppEventManager::sink = nullptr; }
  static std::int64_t Now() { return static_cast<std::int64_t>(NetworkManager::NowSeconds()); }
  // Null when no such dialog is open, which is how the tests see that nothing was offered.
  static RestRewardPop* Reward() {
    const auto open = World::FindAll<RestRewardPop>();
    return open.empty() ? nullptr : open.front();
  }
};

TEST_F(GameDayTest, AnAbsenceIsPaidOnceWhenItsDialogCloses) {
  time.restRewardT -= 600 * 60;  // more than counts
  GameManager::CheckDaily(false);
  ASSERT_TRUE(Reward());
  EXPECT_EQ(time.restTotalMin, 480);  // a stop now loses nothing
  EXPECT_EQ(player.Coin(), 0);
  // The 600 minutes away were cut to 480; closing the dialog turns those into coins and sets them
  // back to 0.
  Reward()->Hide();
  EXPECT_GT(player.Coin(), 0);
  EXPECT_EQ(time.restTotalMin, 0);
  const BigInteger paid = player.Coin();
  world.Run(1);
  UEPopup::HideAllForReset();
  world.Run(0.1);
  // The first check used the absence up, so this one has nothing to offer. The fight ran on in
  // between, hence at least the paid sum and not exactly that.
  GameManager::CheckDaily(false);
  EXPECT_FALSE(Reward());
  EXPECT_GE(player.Coin(), paid);
}

TEST_F(GameDayTest, AWatchedVideoPaysThoughItsDialogIsGone) {
  MaxMediationManager::CheckRewardBasedVideo();
  world.Run(2);
  time.restRewardT -= 3600;
  GameManager::CheckDaily(false);
  ASSERT_TRUE(Reward());
  Reward()->OnClickAd();
  // Closing pays the plain reward at once, while the video has still to end. Its end must bring
  // the total to three times that sum without the dialog.
  Reward()->Hide();
  const BigInteger paid = player.Coin();
  ASSERT_GT(paid, 0);
  world.Run(2);
  EXPECT_GE(player.Coin(), paid * 3);  // and what the fight yields
}

TEST_F(GameDayTest, ShortBreaksAndOtherModesPayNothing) {
  // 100 seconds are too short for a reward, yet the saved time moves up to now, so short breaks
  // don't add up to a long one.
  time.restRewardT -= 100;
  GameManager::CheckDaily(false);
  EXPECT_FALSE(Reward());
  EXPECT_GE(time.restRewardT, Now() - 1);

  time.restRewardT = Now() - 3600;
  world.game->mode.isHome = false;
  GameManager::CheckDaily(false);
  EXPECT_FALSE(Reward());
  EXPECT_LE(time.restRewardT, Now() - 3600);  // counts once home again
}

TEST_F(GameDayTest, ANewDayResetsTheDaysCounters) {
  time.latLogin -= 1;
  time.accLogin = 3;
  time.pvpT = 0, time.dVip = 4, time.fCC = 2, time.forestAuto = 1;
  player.user->drc = 3;
  GameManager::CheckDaily(false);
  EXPECT_EQ(time.latLogin, NetworkManager::DateNumber());
  EXPECT_EQ(time.accLogin, 4);
  EXPECT_GT(time.pvpT, 0);
  EXPECT_EQ(time.dVip, -1);
  EXPECT_EQ(time.fCC, 0);
  EXPECT_EQ(time.forestAuto, 6);
  EXPECT_EQ(player.user->drc, 0);
  GameManager::CheckDaily(false);
  EXPECT_EQ(time.accLogin, 4);
}

// One session on a machine whose clock is ahead doesn't end all days until then.
TEST_F(GameDayTest, DaysGoOnAfterAClockThatWasAhead) {
  const int today = NetworkManager::DateNumber();
  time.latLogin = today + 10000;
  time.nextCoinDGT = Now() + 365 * 86400;
  GameManager::CheckDaily(false);
  EXPECT_EQ(time.latLogin, today);
  EXPECT_LE(time.nextCoinDGT, Now() + 600);
}

// A level costs what it stands at; the levels rise together as far as the spirits last.
TEST_F(GameDayTest, SeasonLevelsBuyThemselves) {
  HeroInfoData& hero = *player.hero;
  hero.forest_1 = hero.forest_2 = 3;
  player.user->spirit = 10;
  Preference::SavePreference(Pref::FOREST_AUTO_ATK, true);
  GameManager::CheckAutoForestUpgrade();
  // From level 3 the steps cost 3 and 4, so 10 spirits leave 3, too few for the 5 of a third step.
  // forest_2 stays, though 3 spirits would still pay for it: the one preference saved here is
  // FOREST_AUTO_ATK.
  EXPECT_EQ(hero.forest_1, 5);
  EXPECT_EQ(hero.forest_2, 3);
  EXPECT_EQ(player.Spirit(), 3);
}

}  // namespace
