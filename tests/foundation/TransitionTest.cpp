/*
 * Starts a second level change while the first is still fading, with the game's clock at a
 * standstill, and checks that just the second one is carried out.
 */
#include <gtest/gtest.h>

#include "foundation/core/Transition.h"

namespace {

TEST(Transition, ANewRequestTakesOverAndTheFadeRunsWhileTheGameStands) {
  Clock::Reset();
  Clock::scale = 0;
  std::vector<std::string> built;
  for (const char* name : {"first", "second"})
    World::Register(name, [&built, name] { built.push_back(name); });
  auto frames = [](int count) {
    for (int i = 0; i < count; ++i) World::Step(0.02f), World::EndFrame();
  };
  int covered = 0;
  Transition::LoadLevel("first", 0.2f, {}, [&] { covered += 10; });
  // That is 0.06 of the 0.2 seconds, so nothing has been built yet.
  frames(3);
  EXPECT_TRUE(built.empty());
  Transition::LoadLevel("second", 0.2f, {}, [&] { ++covered; });
  frames(20);
  EXPECT_EQ(built, std::vector<std::string>{"second"});
  // Had the callback of the first request run as well, this would be 11.
  EXPECT_EQ(covered, 1);
  EXPECT_FALSE(Transition::IsRunning());
  World::Clear();
  Clock::Reset();
}

}  // namespace
