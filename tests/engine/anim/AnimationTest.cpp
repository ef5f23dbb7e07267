/*
 * Checks when clip events fire, what state the Animator reports, when particle effects tell their
 * end and how curves blend. A Listener on the same object collects the names of called events in a
 * string, while the tests move time by hand with Advance, or through World::Step where the clock
 * matters. The fixture builds a new figure with three clips for each of its tests.
 */
#include <gtest/gtest.h>

#include "engine/anim/AnimationCurve.h"
#include "engine/anim/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

class Listener : public Component, public ClipListener {
 public:
  std::string heard;
  // Runs inside the event call, so it can change or destroy the animator in the midst of Advance.
  std::function<void()> answer;
  bool OnClipEvent(std::string_view call) override {
    heard += call;
    if (answer) answer();
    return true;
  }
};

class AnimationTest : public testing::Test {
 protected:
  void SetUp() override {
    World::Clear();
    Clock::Reset();
    object = GameObject::Create("figure");
    listener = object->Add<Listener>();
    animator = object->Add<Animator>();
    animator->clips = ClipSet::Parse(R"({"clips": {
        "IDLE": {"length": 1, "loop": true, "events": [{"time": 0, "call": "0"}, {"time": 1, "call": "1"}]},
        "ATK1": {"length": 0.5, "events": [{"time": 0.5, "call": "e"}, {"time": 0.25, "call": "h"}]},
        "SPECIAL": {"length": 1, "state": "attack_Special", "tag": "ATK2"}}})");
  }
  void TearDown() override { World::Clear(); }

  GameObject* object;
  Listener* listener;
  Animator* animator;
};

}  // namespace

TEST_F(AnimationTest, EveryEventIsCalledOnceHoweverLongTheFrames) {
  struct Case {
    const char* state;
    float seconds, speed;
    const char* heard;
  };
  // In 3.5 s IDLE calls 0 at its start and then 1 and 0 at each of three round ends: 0 10 10 10.
  // At speed 2, 1.75 s cover the same way.
  for (auto& c :
       {Case{"IDLE", 3.5f, 1, "0101010"}, Case{"IDLE", 1.75f, 2, "0101010"},
        Case{"ATK1", 0.3f, 1, "h"}, Case{"ATK1", 9, 1, "he"}, Case{"ATK1", 0.25f, 2, "he"}})
    for (float step : {0.01f, 0.13f, 10.0f}) {
      listener->heard.clear();
      animator->speed = c.speed;
      animator->Play(c.state);
      // The last step is cut to what is left, and the tiny extra carries rounded sums over events
      // that lie right on the end.
      for (float left = c.seconds; left > 1e-4f; left -= step)
        animator->Advance(std::min(step, left) + 1e-5f);
      EXPECT_EQ(listener->heard, c.heard) << c.state << " in steps of " << step;
    }
}

TEST_F(AnimationTest, ALoopEnteredBehindItsEventsCallsThemInTheNextRound) {
  animator->clips = ClipSet::Parse(
      R"({"clips": {"RUN": {"length": 1, "loop": true, "events": [{"time": 0.5, "call": "r"}]}}})");
  animator->Play("RUN", 0.8f);
  // 0.8 + 0.5 is 1.3, short of the event at 1.5; 1.4 more reach 2.7 and pass 1.5 and 2.5.
  animator->Advance(0.5f);
  EXPECT_EQ(listener->heard, "");
  animator->Advance(1.4f);
  EXPECT_EQ(listener->heard, "rr");
}

TEST_F(AnimationTest, StatesHoldAtTheirEndAndLoopsCountOn) {
  World::Step(0.1f);
  EXPECT_TRUE(animator->Current().IsName("Base Layer.IDLE"));
  animator->Advance(1.4f);
  animator->SetTrigger("IDLE");  // runs already
  animator->SetTrigger("NOTHING");
  EXPECT_NEAR(animator->Current().normalizedTime, 1.5, 1e-4);

  animator->SetTrigger("ATK1");
  EXPECT_LT(animator->Current().normalizedTime, 1);
  animator->Advance(5);
  EXPECT_EQ(animator->Current().Path(), "Base Layer.ATK1");
  EXPECT_GE(animator->Current().normalizedTime, 1);
  // Triggers go by the clip's key, while the state and tag it reports come from the clip's own
  // entries.
  animator->SetTrigger("SPECIAL");
  EXPECT_TRUE(animator->Current().IsName("Base Layer.attack_Special"));
  EXPECT_TRUE(animator->Current().IsTag("ATK2"));

  object->SetActive(false);  // a pooled figure comes back at rest
  object->SetActive(true);
  EXPECT_TRUE(animator->Current().IsName("IDLE"));
}

TEST_F(AnimationTest, AnEventMayStartAnotherClipOrDestroyTheFigure) {
  listener->answer = [&] {
    if (listener->heard == "h") animator->SetTrigger("SPECIAL");
  };
  animator->Play("ATK1");
  animator->Advance(5);
  EXPECT_EQ(listener->heard, "h");
  // What was left of the 5 s isn't handed on to the new clip, and e of the old one isn't called.
  EXPECT_EQ(animator->Current().normalizedTime, 0);

  listener->answer = [&] { World::DestroyNow(object); };
  animator->Play("ATK1");
  // Advance must return without touching the animator, which its event has just destroyed.
  animator->Advance(5);
}

TEST_F(AnimationTest, EffectsTellTheirEndWithNothingDrawn) {
  auto recipe = std::make_shared<ParticleRecipe>();
  recipe->layers.resize(2);
  recipe->layers[0].duration = 0.5f;
  recipe->layers[0].life = {0.2f, 1.0f};
  recipe->layers[1].duration = 0.1f;
  auto* effect = object->Add<ParticleSystem>();
  int stops = 0;
  effect->onStopped.Add([&] { ++stops; });
  effect->recipe = recipe;
  effect->Play();
  effect->Advance(1.4f);
  // The first layer emits for 0.5 s and its particles live up to 1 s, so the end comes at 1.5 s.
  EXPECT_EQ(stops, 0);
  effect->Advance(0.2f);
  effect->Advance(5);
  EXPECT_EQ(stops, 1);
  EXPECT_FALSE(effect->Playing());

  recipe->layers[1].loop = true;
  effect->Play();
  effect->Advance(100);
  EXPECT_TRUE(effect->Playing());
  effect->Stop();
  effect->Advance(0.9f);
  EXPECT_TRUE(effect->Playing());
  effect->Advance(0.2f);
  EXPECT_EQ(stops, 2);

  effect->unscaledTime = true;
  recipe->layers[1].loop = false;
  effect->Play();
  Clock::scale = 0;
  for (int i = 0; i < 20; ++i) World::Step(0.1f);
  EXPECT_EQ(stops, 3);
}

TEST(AnimationCurveTest, GoesThroughItsKeysAndStandsOutsideThem) {
  const AnimationCurve curve({{1, 2}, {3, 6}});
  // Between keys the curve eases: at 1.5 a quarter of the way gives 3/16 - 2/64 = 0.15625, and 2 +
  // 4 * 0.15625 is 2.625.
  for (auto [time, value] :
       {std::pair{0.f, 2.f}, {1.f, 2.f}, {1.5f, 2.625f}, {2.f, 4.f}, {9.f, 6.f}})
    EXPECT_NEAR(curve.Evaluate(time), value, 1e-5);
  EXPECT_NEAR(AnimationCurve::Linear(0, 0, 2, 1).Evaluate(0.5f), 0.25f, 1e-6);
}
