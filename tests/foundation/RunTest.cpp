/*
 * Checks timed calls by stepping the world by hand and looking at what has run and whether the
 * schedule is done. Clock and World are shared by the whole process, so the fixture resets the
 * clock before a test and clears both after it.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "foundation/scheduling/Run.h"

namespace {

class RunTest : public testing::Test {
 protected:
  void SetUp() override { Clock::Reset(); }
  void TearDown() override {
    World::Clear();
    Clock::Reset();
  }
  static void Frames(int count, float delta = 0.25f) {
    for (int i = 0; i < count; ++i) World::Step(delta), World::EndFrame();
  }
  int calls = 0;
  std::function<void()> count = [this] { ++calls; };
};

// Frames of a quarter second: the frames (from 1; 0 is inside the call) in which the action runs,
// and the frame from which on the schedule is done.
TEST_F(RunTest, EveryFollowsItsTable) {
  // Times of zero or more are seconds, negative ones are frames cut to a whole number: -2.5 waits
  // 2 frames, -0.5 none. An interval of 0 still takes a frame. The schedule ends one interval
  // after its last call, so three calls a second apart are done in frame 12.
  struct Case {
    float initial, interval;
    int count;
    std::vector<int> frames;
    int done;
  } cases[] = {
      {0, 1, 3, {0, 4, 8}, 12},    {-2, -1, 2, {2, 3}, 4}, {-0.5f, 0, 4, {0, 1, 2, 3}, 4},
      {0.5f, -2.5f, 2, {2, 4}, 6}, {0, 1, -1, {}, 0},
  };
  for (auto& c : cases) {
    calls = 0;
    int frame = 0;
    std::vector<int> frames;
    auto run = Run::Every(c.initial, c.interval, c.count, [&] { frames.push_back(frame); });
    while (!run->IsDone() && frame < 50) {
      ++frame;
      Frames(1);
    }
    EXPECT_EQ(frames, c.frames) << c.initial << " " << c.interval;
    EXPECT_EQ(frame, c.done) << c.initial << " " << c.interval;
  }
}

TEST_F(RunTest, AfterWaitsAtLeastAFrameAndAnAbortOnlySilences) {
  auto now = Run::After(0, count);
  EXPECT_EQ(calls, 0);
  Frames(1);
  EXPECT_EQ(calls, 1);
  EXPECT_TRUE(now->IsDone());

  auto aborted = Run::After(1, count);
  aborted->Abort();
  Frames(3);
  EXPECT_FALSE(aborted->IsDone());
  Frames(1);
  EXPECT_TRUE(aborted->IsDone());
  EXPECT_EQ(calls, 1);
  // On a schedule that is done already the callback runs at once, aborted or not.
  aborted->ExecuteWhenDone(count);
  EXPECT_EQ(calls, 2);
}

TEST_F(RunTest, RealTimeGoesOnWhileTheGameStandsStill) {
  Clock::scale = 0;
  int real = 0;
  Run::After(0.25f, count);
  Run::AfterRealtime(0.25f, [&] { ++real; });
  Frames(4);
  EXPECT_EQ(calls, 0);
  EXPECT_EQ(real, 1);
  Clock::scale = 1;
  Frames(1);
  EXPECT_EQ(calls, 1);
}

TEST_F(RunTest, LerpEndsAtOneEvenWithoutADuration) {
  std::vector<float> seen;
  auto run = Run::Lerp(0, [&](float t) { seen.push_back(t); });
  EXPECT_EQ(seen, std::vector<float>{1});
  Frames(1);
  EXPECT_TRUE(run->IsDone());

  seen.clear();
  World::Step(0.4f);
  Run::Lerp(1, [&](float t) { seen.push_back(t); });
  Frames(5, 0.4f);
  // At 0.4 a step the second value is 0.8; the next would be 1.2 and is capped at 1, after which
  // no more values come.
  ASSERT_EQ(seen.size(), 3u);
  EXPECT_FLOAT_EQ(seen[1], 0.8f);
  EXPECT_EQ(seen[2], 1);
}

TEST_F(RunTest, AFailingActionEndsItsOwnScheduleOnly) {
  SetLogHook([](LogLevel, const std::string&) {});
  auto failing = Run::After(0, [] { throw std::runtime_error("x"); });
  Run::After(0, count);
  Frames(2);
  // The hook is global and has to go before the next test.
  SetLogHook({});
  EXPECT_FALSE(failing->IsDone());
  EXPECT_EQ(calls, 1);
}

}  // namespace
