/*
 * Follows the registered instance of a singleton component while objects that carry it come and
 * go. The first one stays registered when a second is added, which just logs a line, and its place
 * is free again once it is destroyed.
 */
#include <gtest/gtest.h>

#include "foundation/core/GameObjectSingleton.h"

namespace {

class TestManager : public GameObjectSingleton<TestManager> {};

TEST(GameObjectSingleton, OneInstanceUntilItIsDestroyed) {
  std::vector<std::string> log;
  SetLogHook([&](LogLevel, const std::string& line) { log.push_back(line); });

  auto* first = GameObject::Create("first")->Add<TestManager>();
  auto* second = GameObject::Create("second")->Add<TestManager>();
  EXPECT_EQ(TestManager::Instance(), first);
  ASSERT_EQ(log.size(), 1u);
  EXPECT_TRUE(log[0].ends_with("TestManager is already attached")) << log[0];

  World::DestroyNow(second->object);
  EXPECT_TRUE(TestManager::Loaded());
  World::DestroyNow(first->object);
  EXPECT_EQ(TestManager::Instance(), nullptr);
  EXPECT_FALSE(TestManager::Loaded());

  auto* third = GameObject::Create("third")->Add<TestManager>();
  EXPECT_EQ(TestManager::Instance(), third);
  World::Clear();
  // The hook holds a reference to the local log, so it must be removed before the test returns.
  SetLogHook({});
}

}  // namespace
