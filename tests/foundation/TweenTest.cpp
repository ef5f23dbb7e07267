/*
 * Checks the easing curves at three points and the tweener that runs on them. Time passes just
 * through Update, and the end is noticed in Completed: that call, not the last Update, runs the
 * callback. A test therefore has to ask before it can expect the callback's effect.
 */
#include <gtest/gtest.h>

#include "foundation/tween/SimpleTweener.h"

namespace {

struct EasingCase {
  // Values for a move from 0 to 1. The exponential curves miss their ends by 2^-10, or half of
  // that in the version that eases on both sides; the Back curves overshoot, hence -0.088 and its
  // mirror image 1.088.
  EasingType type;
  float start, half, end;
};

TEST(Easing, ValuesAtStartHalfAndEnd) {
  using enum EasingType;
  const EasingCase cases[] = {
      {LinearEasing, 0, 0.5f, 1},
      {LinearEasingInOut, 0, 1, 0},
      {QuadEasingIn, 0, 0.25f, 1},
      {QuadEasingOut, 0, 0.75f, 1},
      {QuadEasingInOut, 0, 0.5f, 1},
      {CircEasingIn, 0, 0.13397461f, 1},
      {CircEasingOut, 0, 0.8660254f, 1},
      {CircEasingInOut, 0, 0.5f, 1},
      {ExpoEasingIn, 0.0009765625f, 0.03125f, 1},
      {ExpoEasingOut, 0, 0.96875f, 0.9990234375f},
      {ExpoEasingInOut, 0.00048828125f, 0.5f, 0.99951171875f},
      {ElasticEasginInOut, 0, 0.5f, 1},
      {BackEasginIn, 0, -0.08769751f, 1},
      {BackEasginOut, 0, 1.0876975f, 1},
      {BackEasginInOut, 0, 0.5f, 1},
      {BounceEasingIn, 0, 0.234375f, 1},
      {BounceEasingOut, 0, 0.765625f, 1},
      {BounceEasingInOut, 0, 0.5f, 1},
      {static_cast<EasingType>(20), 0, 0.5f, 1},
  };
  for (auto& c : cases) {
    auto ease = EasingOf(c.type);
    auto p = EasingObject::DEF_PARAM(ease);
    // The duration is 3, so 1.5 is the half. Amplitude and period come from the defaults that
    // belong to the curve.
    auto at = [&](float t) { return ease(0, 1, t, 3, p.overshootAmplitude, p.period); };
    EXPECT_FLOAT_EQ(at(0), c.start) << engine::EnumName(c.type);
    EXPECT_NEAR(at(1.5f), c.half, 1e-6) << engine::EnumName(c.type);
    EXPECT_FLOAT_EQ(at(3), c.end) << engine::EnumName(c.type);
  }
}

TEST(Tweener, CompletesOnceInTheFirstQuestionAfterItsEnd) {
  int done = 0;
  SimpleTweenerEx tweener;
  EXPECT_TRUE(tweener.Completed());
  tweener.Reset(0.5f, EasingObject::LinearEasing, [&] { ++done; });
  tweener.Update(0.2f);
  EXPECT_FLOAT_EQ(tweener.lastLerp, 0.4f);
  tweener.Update(0.5f);
  EXPECT_EQ(tweener.lastLerp, 1);
  // 0.7 of 0.5 seconds have passed and the value is capped at 1, but until Completed is asked the
  // tween counts as playing.
  EXPECT_TRUE(tweener.Playing());
  EXPECT_EQ(done, 0);
  EXPECT_TRUE(tweener.Completed());
  EXPECT_TRUE(tweener.Completed());
  EXPECT_EQ(done, 1);
  // Forcing the end runs the callback again, even though the tween had completed.
  tweener.ForceComplete();
  EXPECT_EQ(done, 2);
}

TEST(Tweener, ACallbackMayStartTheNextTween) {
  SimpleTweenerEx tweener;
  int second = 0;
  tweener.Reset(0.1f, EasingObject::LinearEasing,
                [&] { tweener.Reset(0.5f, EasingObject::LinearEasing, [&] { ++second; }); });
  tweener.Update(1);
  // The callback has restarted the tweener inside this very call, so the answer must be about the
  // new tween. Clearing the state after the callback would lose it.
  EXPECT_FALSE(tweener.Completed());
  tweener.Update(1);
  EXPECT_TRUE(tweener.Completed());
  EXPECT_EQ(second, 1);
}

TEST(Tweener, DelayLoopsAndValues) {
  SimpleTweener tweener;
  tweener.Reset(1, EasingObject::LinearEasing);
  tweener.Delay(0.25f);
  tweener.LoopType(SimpleTweener::TweenLoopType::Yoyo, 2);
  auto value = tweener.CreateTween(10, 20);
  std::vector<int> seen;
  // Nine quarters are the delay of one, four forward and four back, as the two loops of a yoyo are
  // one trip each way. The int value is cut: 12.5 reads 12.
  for (int i = 0; i < 9; ++i) {
    tweener.Update(0.25f);
    seen.push_back(value.Value());
  }
  EXPECT_TRUE(tweener.Completed());
  EXPECT_EQ(seen, (std::vector<int>{10, 12, 15, 17, 20, 17, 15, 12, 10}));

  tweener.Reset(1, EasingObject::LinearEasing);
  // A loop count of 0 goes on without end. What exceeds the end of a round is dropped: after 1.3
  // and 0.25 seconds the tween stands at 0.25, not at 0.55.
  tweener.LoopType(SimpleTweener::TweenLoopType::Default, 0);
  tweener.Update(1.3f);
  tweener.Update(0.25f);
  EXPECT_FLOAT_EQ(tweener.lastLerp, 0.25f);

  tweener.Shake(1, 0.1f, 0.12f);
  // The value was made two restarts ago and still follows the tweener: the shake begins at its
  // upper end and has died down to the lower one after a second.
  EXPECT_EQ(value.Value(), 20);
  tweener.Update(1);
  EXPECT_EQ(value.Value(), 10);
}

}  // namespace
