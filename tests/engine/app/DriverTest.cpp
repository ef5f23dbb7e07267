/*
 * Runs short scripts in a headless App, one after another in one process, and checks the status
 * App::Run gives back: 0 when the script got through to its end with no failed line, 1 otherwise.
 */
#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/app/Driver.h"
#include "engine/app/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

using namespace engine;

// A script passes only when all of its lines held, whoever ends the game.
TEST(DriverTest, TheStatusTellsWhetherEveryLineHeld) {
  SetLogHook([](LogLevel, const std::string&) {});
  Driver::AddCommand("quit", [](const Driver::Words&) {
    App::Quit();
    return std::string();
  });
  // try forgives a failed line. A quit with lines still to come gives 1, even if just a wait is
  // left.
  const std::pair<const char*, int> cases[] = {{"wait 1\nexpect fps >= 0", 0},
                                               {"wait 1\nexpect fps < 0\nwait 1", 1},
                                               {"try expect fps < 0\nwait 1", 0},
                                               {"quit\nwait 1\nexpect fps >= 0", 1},
                                               {"quit\nwait 1", 1},
                                               {"wait 1\nquit", 0}};
  for (const auto& [script, status] : cases) {
    ASSERT_TRUE(App::Start({.headless = true}));
    Driver::LoadText("test", script);
    EXPECT_EQ(App::Run(), status) << script;
  }
  SetLogHook({});
  World::Clear();
  Clock::Reset();
}
