/*
 * Checks how a skill id leads to its school: 20150 gives 10100, 10399 gives 10300, negatives give
 * 10000, 0 and 10450 stay.
 */
#include <gtest/gtest.h>

#include "data/ImageManager.h"

namespace {

TEST(ImageManagerTest, SkillsShowTheSignOfTheirSchool) {
  const std::pair<int, int> cases[] = {{0, 0},         {20150, 10100}, {10450, 10450},
                                       {10099, 10000}, {10399, 10300}, {-5, 10000},
                                       {-150, 10000}};
  for (const auto& [id, school] : cases) EXPECT_EQ(ImageManager::School(id), school) << id;
}

}  // namespace
