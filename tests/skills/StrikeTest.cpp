#include <gtest/gtest.h>

#include "../battle/Arena.h"
#include "../data/TestStores.h"
#include "data/records/SkillData.h"
#include "skills/EffectTemplates.h"
#include "skills/InGameSkillEffect.h"

TEST(StrikeTest, HitsAllInItsAreaAsOftenAsToldAndEnds) {
  struct Case {
    const char* effect;
    float reach;    // hits stop here
    double damage;  // of the whole cast, as a share of the skill's
    float time;     // by when it's gone
  };
  for (const Case& c : {Case{"10001", 6, 1, 3}, Case{"10003", 10, 2, 3}, Case{"10203", 20, 1, 7},
                        Case{"10304", 12, 1, 4}}) {
    SCOPED_TRACE(c.effect);
    Arena arena;
    auto* hero = arena.PutHero(1000);
    TestStores stores;
    hero->isForceMove = true;  // everybody stands still
    std::vector<Monster*> inside, outside;
    for (const float side : {-1.0f, 1.0f}) {
      inside.push_back(arena.PutMonster({0, 0, side * (c.reach - 1.5f)}, 0, 1000000));
      outside.push_back(arena.PutMonster({0, 0, side * (c.reach + 9)}, 0, 1000000));
    }
    for (auto& monster : arena.map->monsters) {
      monster->isShowing = false;
      monster->data->immuneKnockback = monster->data->immuneSturn = true;
      monster->data->speed = 0;
    }
    arena.Run(1);  // until all have appeared
    SkillMetaData row;
    row.id = std::atoi(c.effect);
    row.base_rate = 2;
    auto skill = std::make_shared<SkillData>(&row);
    auto* effect = CreateEffect<InGameSkillEffect>(
        std::string("InGame/SkillEffect/Skill_") + c.effect, arena.map->object, {0, 0, 0});
    ASSERT_TRUE(effect);
    const Ref<InGameSkillEffect> running = effect;
    int ended = 0;
    effect->Init(false, hero, nullptr, hero->heroData, skill);
    effect->FinishDelegate = [&ended](InGameSkillEffect*) { ++ended; };
    arena.Run(c.time);
    for (auto* monster : inside)
      EXPECT_NEAR(double(1000000 - monster->data->curHp), 2000 * c.damage, 20);
    for (auto* monster : outside) EXPECT_EQ(monster->data->curHp, 1000000);
    EXPECT_FALSE(running);
    EXPECT_EQ(ended, 1);
  }
}
