/*
 * Takes objects from the pools and gives them back, driving the world by hand in frames of half a
 * second. One pool may grow beyond its single copy and the other may not, and the log shows which
 * refusals count as mistakes.
 */
#include <gtest/gtest.h>

#include "foundation/core/ObjectPoolManager.h"

namespace {

TEST(ObjectPool, TakesGrowsAndGivesBack) {
  Clock::Reset();
  std::vector<std::string> log;
  SetLogHook([&](LogLevel, const std::string& line) { log.push_back(line); });
  auto frame = [] { World::Step(0.5f), World::EndFrame(); };
  auto make = [] { return GameObject::Create("copy"); };

  auto* pools = GameObject::Create("pools")->Add<ObjectPoolManager>();
  // Set before the first frame, in which the pools get ready.
  pools->poolInfo = {{PoolObjectType::game_show_damage, make, 1, false}};
  pools->uiPoolInfo = {{UIPoolObjectType::ui_coin_fx, make, 1, true}};
  EXPECT_FALSE(pools->IsPoolReady());
  frame();
  ASSERT_TRUE(pools->IsPoolReady());

  auto take = [&] { return pools->GetObjectFromPool(PoolObjectType::game_show_damage, {1, 2, 3}); };
  GameObject* first = take();
  GameObject* grown = take();
  ASSERT_TRUE(first && grown && first != grown);
  EXPECT_EQ(first->Position(), glm::vec3(1, 2, 3));

  // Twice given back is once in the pool, and a copy that was destroyed meanwhile is passed over.
  pools->ReturnObjectToPool(first);
  pools->ReturnObjectToPool(first);
  EXPECT_FALSE(first->Active());
  pools->ReturnObjectToPool(grown);
  World::DestroyNow(grown);
  EXPECT_EQ(take(), first);
  // Were first in the pool twice, it would come out again here.
  EXPECT_NE(take(), first);

  // Two frames of 0.5 make up the delay: still active after one, back after the second.
  pools->ReturnObjectToPool(first, 1.0f);
  frame();
  EXPECT_TRUE(first->Active());
  frame();
  EXPECT_FALSE(first->Active());

  EXPECT_TRUE(pools->GetObjectFromPool(UIPoolObjectType::ui_coin_fx, {}));
  // An empty pool that may not grow gives null silently, while a type without a pool also logs a
  // line.
  EXPECT_FALSE(pools->GetObjectFromPool(UIPoolObjectType::ui_coin_fx, {}));
  EXPECT_TRUE(log.empty());
  EXPECT_FALSE(pools->GetObjectFromPool(UIPoolObjectType::ui_time_fx, {}));
  ASSERT_EQ(log.size(), 1u);
  EXPECT_TRUE(log[0].ends_with("ui_time_fx"));

  World::Clear();
  // Clock and hook are global, and the hook refers to the local log.
  Clock::Reset();
  SetLogHook({});
}

}  // namespace
