/*
 * Tests the manager of rewarded videos with a service whose answers are given by hand. SlowVideos
 * puts the callbacks of Load and Show into static lists, where a test can still reach them after
 * the manager has taken over the service. Calling an entry plays the part of a video that has
 * loaded, failed or closed. The fixture empties the lists and installs the service before each
 * test, and puts the trial videos back afterwards.
 */
#include <gtest/gtest.h>

#include "../data/TestStores.h"
#include "engine/engine.h"
#include "engine/json/JsonValue.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"

namespace {

// Answers when the test says so.
struct SlowVideos : VideoService {
  static inline std::vector<Answer> loads, shows;
  static inline bool ready = false;
  void Load(Answer onLoaded) override { loads.push_back(std::move(onLoaded)); }
  bool IsReady() const override { return ready; }
  void Show(bool, Answer onClosed) override { shows.push_back(std::move(onClosed)); }
};

class VideoTest : public testing::Test {
 protected:
  VideoTest() {
    // The lists are static and would otherwise keep the callbacks of the test before.
    SlowVideos::loads.clear();
    SlowVideos::shows.clear();
    SlowVideos::ready = false;
    MaxMediationManager::SetService(std::make_unique<SlowVideos>());
  }
  ~VideoTest() override {
    MaxMediationManager::SetService(MakeTrialVideos());
    World::Clear();
  }
};

TEST_F(VideoTest, LoadsAgainAfterEverLongerPauses) {
  EXPECT_FALSE(MaxMediationManager::CheckRewardBasedVideo());
  // The first question has started a load that is still open, so the second may not start another.
  EXPECT_FALSE(MaxMediationManager::CheckRewardBasedVideo());
  ASSERT_EQ(SlowVideos::loads.size(), 1u) << "one at a time";
  for (const auto& [seconds, failures] : {std::pair(2, 1u), std::pair(4, 2u), std::pair(8, 3u)}) {
    SlowVideos::loads.back()(false);
    // Stops two steps before the pause is over, and the next loop goes two steps past it. For 2
    // seconds that is 18 steps, or 1.8 seconds, and then 2.2. The margin absorbs the rounding of
    // added 0.1f steps.
    for (int i = 0; i < seconds * 10 - 2; ++i) World::Step(0.1f);
    EXPECT_EQ(SlowVideos::loads.size(), failures);
    for (int i = 0; i < 4; ++i) World::Step(0.1f);
    EXPECT_EQ(SlowVideos::loads.size(), failures + 1);
  }
}

TEST_F(VideoTest, EveryCallIsAnsweredOnce) {
  std::string answers;
  const auto play = [&](const char* name) {
    MaxMediationManager::PlayReward(RewardVideoType::MIMIC, [&answers, name](bool earned) {
      answers += name + std::string(earned ? "+ " : "- ");
    });
  };
  play("a");
  play("b");
  // The second call displaces the first, which is answered at once with false.
  EXPECT_EQ(answers, "a- ");
  SlowVideos::shows[0](true);  // too late
  SlowVideos::shows[1](true);
  // A repeated answer for the same video must not reach the caller again.
  SlowVideos::shows[1](false);
  EXPECT_EQ(answers, "a- b+ ");
}

TEST_F(VideoTest, NobodyIsAnsweredWhoWentWithARestart) {
  std::string answers;
  const auto play = [&] {
    MaxMediationManager::PlayReward(RewardVideoType::MIMIC,
                                    [&](bool earned) { answers += earned ? "+" : "-"; });
  };
  {
    // Leaving the block destroys these stores while the video is still open, which stands for a
    // restart of the game.
    const TestStores before;
    play();
  }
  const TestStores after;
  EXPECT_FALSE(MaxMediationManager::IsPlaying());
  play();
  EXPECT_EQ(answers, "");
  // Entry 0 belongs to the play before the restart, entry 1 to the one after it.
  SlowVideos::shows[1](true);
  EXPECT_EQ(answers, "+");
}

TEST_F(VideoTest, EarningsAreReported) {
  std::string reported;
  AppEventManager::sink = [&](const std::string& event, const JsonValue& values) {
    reported += event + values.Write();
  };
  auto videos = std::make_unique<SlowVideos>();
  // Taken before the move. Moving a unique_ptr changes the owner and not the object, so the
  // reference stays good while the manager keeps the service.
  const VideoService& service = *videos;
  MaxMediationManager::SetService(std::move(videos));
  service.OnRevenuePaid({.amount = 0.25, .network = "n", .unit = "u", .placement = "p"});
  // The sink refers to a local string, so it has to go before the test ends.
  AppEventManager::sink = {};
  EXPECT_EQ(reported, R"(ad_revenue{"revenue":0.25,"currency":"USD","network":"n","ad_unit":"u",)"
                      R"("placement":"p"})");
}

}  // namespace
