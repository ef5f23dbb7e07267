/*
 * Drives the world of objects, components and routines frame by frame and checks what runs when.
 * World::Step runs the hooks and moves routines on; World::EndFrame resumes those waiting for the
 * end of the frame and frees what Destroy has marked, so several tests look at the state between
 * the two. World, Clock and the log hook are global, which is why the fixture resets the first two
 * before each test and a test that sets the hook takes it back.
 */
#include <gtest/gtest.h>

#include "engine/app/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Event.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

std::string trace;

class Tracer : public Component {
 public:
  void Awake() override { trace += "A"; }
  void OnEnable() override { trace += "E"; }
  void Start() override { trace += "S"; }
  void Tick() override { trace += "T"; }
  void OnDisable() override { trace += "D"; }
  void OnDestroy() override { trace += "X"; }
};

class Host : public Component {};

class SceneTest : public testing::Test {
 protected:
  void SetUp() override {
    World::Clear();
    Clock::Reset();
    // Comes last, so hooks that World::Clear may call leave no letters behind.
    trace.clear();
  }
  void TearDown() override { World::Clear(); }
  static void Frame(float delta = 0.1f) {
    World::Step(delta);
    World::EndFrame();
  }
};

TEST_F(SceneTest, HooksRunInOrder) {
  auto* parent = GameObject::Create("parent", nullptr, false);
  auto* child = GameObject::Create("child", parent);
  child->Add<Tracer>();
  EXPECT_EQ(trace, "");  // quiet until the tree is activated
  parent->SetActive(true);
  Frame();
  parent->SetActive(false);
  Frame();
  parent->SetActive(true);
  Frame();
  Destroy(parent);
  // A and E come first, S once before the first T. Switching off and on adds D and E but no second
  // A or S, and Destroy has added nothing yet.
  EXPECT_EQ(trace, "AESTDET");
  World::EndFrame();
  EXPECT_EQ(trace, "AESTDETDX");
}

TEST_F(SceneTest, RefsAreFalseOnceTheObjectIsGone) {
  auto* object = GameObject::Create("thing");
  Ref<GameObject> ref = object;
  Ref<Host> host = object->Add<Host>();
  auto copy = host;
  Destroy(object);
  EXPECT_TRUE(ref);  // until the end of the frame
  World::EndFrame();
  EXPECT_FALSE(ref);
  EXPECT_FALSE(copy);
  EXPECT_EQ(host.get(), nullptr);
}

TEST_F(SceneTest, AnObjectDestroyedByAnotherOfTheSameFrameIsFreedOnce) {
  auto* parent = GameObject::Create("parent");
  // The child is marked by itself and again as part of its parent's tree.
  Destroy(GameObject::Create("child", parent));
  Destroy(parent);
  World::EndFrame();
  EXPECT_TRUE(World::Roots().empty());
}

class Breaker : public Component {
 public:
  void OnDestroy() override { throw std::runtime_error("on purpose"); }
};

TEST_F(SceneTest, AFailureAtTheEndOfAComponentKeepsNothingAlive) {
  SetLogHook([](LogLevel, const std::string&) {});
  auto* object = GameObject::Create("thing");
  Ref<Breaker> breaker = object->Add<Breaker>();
  Ref<Host> host = object->Add<Host>();
  // Both wait for the same end of frame, so the throw of one must not keep the other from being
  // freed.
  Destroy(breaker.get());
  Destroy(host.get());
  EXPECT_NO_THROW(World::EndFrame());
  SetLogHook({});
  EXPECT_FALSE(breaker || host);
}

TEST_F(SceneTest, KeepsTheWorldPlaceUnderANewParent) {
  auto* a = GameObject::Create("a");
  a->SetLocalPlace({1, 2, 3}, glm::angleAxis(0.5f, glm::vec3(0, 1, 0)), {2, 2, 2});
  auto* b = GameObject::Create("b");
  b->SetLocalPosition({5, 0, 0});
  // The place in the world stays, so b gets local values that undo a's turn and scale of 2; moving
  // a by 1 then moves b from 5 to 6.
  b->SetParent(a);
  EXPECT_NEAR(b->Position().x, 5, 1e-5);
  a->SetLocalPosition({2, 2, 3});
  EXPECT_NEAR(b->Position().x, 6, 1e-5);
}

Routine Steps(std::string* out) {
  *out += "a";
  co_await NextFrame();
  *out += "b";
  co_await WaitSeconds{1};
  *out += "c";
  co_await WaitEndOfFrame{};
  *out += "d";
}

Routine Outer(std::string* out) {
  // Goes on in the same EndFrame in which Steps ends, hence d and ! together.
  co_await Steps(out);
  *out += "!";
}

TEST_F(SceneTest, RoutinesStepThroughFrames) {
  auto* host = GameObject::Create("host")->Add<Host>();
  std::string out;
  auto routine = host->StartRoutine(Outer(&out));
  EXPECT_EQ(out, "a");  // the first step runs inside the call
  World::Step(0.1f);
  EXPECT_EQ(out, "ab");
  Clock::scale = 0;
  // The wait of a second began in the first Step. With scale 0 these frames add nothing to it; the
  // next nine bring 0.9 and the Step of 0.2 ends it.
  for (int i = 0; i < 20; ++i) Frame();
  EXPECT_EQ(out, "ab");  // game time stands still
  Clock::scale = 1;
  for (int i = 0; i < 9; ++i) Frame();
  EXPECT_EQ(out, "ab");
  World::Step(0.2f);
  EXPECT_EQ(out, "abc");
  World::EndFrame();
  EXPECT_EQ(out, "abcd!");
  EXPECT_TRUE(routine->done);
}

Routine StopsItself(Component* host, int* steps) {
  ++*steps;
  co_await NextFrame();
  ++*steps;
  // The routine is running while it is stopped: it goes on to its next co_await and isn't resumed
  // from there.
  host->StopAllRoutines();
  co_await NextFrame();
  ++*steps;
}

TEST_F(SceneTest, ARoutineMayStopItselfAndDiesWithItsObject) {
  auto* host = GameObject::Create("host")->Add<Host>();
  int stopped = 0, orphaned = 0;
  host->StartRoutine(StopsItself(host, &stopped));
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_EQ(stopped, 2);

  auto* other = GameObject::Create("other")->Add<Host>();
  other->StartRoutine(StopsItself(other, &orphaned));
  other->object->SetActive(false);
  for (int i = 0; i < 4; ++i) Frame();
  // Switching the object off ends the routine before its second step.
  EXPECT_EQ(orphaned, 1);
  EXPECT_EQ(Routines::Count(), 0u);
}

Routine Throws() {
  co_await NextFrame();
  throw std::runtime_error("on purpose");
}

TEST_F(SceneTest, AnExceptionEndsOnlyItsOwnRoutine) {
  std::string log, out;
  SetLogHook([&](LogLevel, const std::string& line) { log += line; });
  auto* host = GameObject::Create("host")->Add<Host>();
  auto bad = host->StartRoutine(Throws());
  host->StartRoutine(Steps(&out));
  Frame();
  SetLogHook({});
  EXPECT_EQ(out, "ab");
  // A routine that threw doesn't count as done.
  EXPECT_FALSE(bad->done);
  EXPECT_NE(log.find("on purpose"), log.npos);
}

TEST_F(SceneTest, EventsSkipCallbacksWhoseOwnerIsGone) {
  Event<int> event;
  int sum = 0;
  auto* host = GameObject::Create("host")->Add<Host>();
  event.Add(host, [&](int n) { sum += n; });
  event.Add([&](int n) { sum += 10 * n; });
  event(1);
  World::DestroyNow(host->object);
  event(1);
  // The first call adds 1 and 10, the second 10 alone.
  EXPECT_EQ(sum, 21);
}

TEST_F(SceneTest, LoadingASceneKeepsPersistentObjects) {
  World::Register("first", [] { GameObject::Create("one"); });
  World::Register("second", [] { GameObject::Create("two"); });
  GameObject::Create("root")->persistent = true;
  World::Load("first");
  Frame();
  World::Load("second");
  Frame();
  ASSERT_EQ(World::Roots().size(), 2u);
  EXPECT_TRUE(World::Find("root"));
  EXPECT_TRUE(World::Find("two"));
}

}  // namespace
