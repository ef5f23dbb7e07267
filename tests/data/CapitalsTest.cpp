/*
 * Checks that capitalising reaches accented Latin and Cyrillic letters, while angle-bracket tags,
 * Hangul and a cut-off UTF-8 byte come through unchanged.
 */
#include <gtest/gtest.h>

#include "data/text/Capitals.h"

TEST(Capitals, KeepTagsAndWhatHasNone) {
  const std::pair<const char*, const char*> cases[] = {
      {"You got a reward!", "YOU GOT A REWARD!"},
      {"Есть награда! Été", "ЕСТЬ НАГРАДА! ÉTÉ"},
      {"보상을 받았어요!", "보상을 받았어요!"},
      {"a <color=#ffd66a>bright</color> one", "A <color=#ffd66a>BRIGHT</color> ONE"},
      {"cut \xC3", "CUT \xC3"}};
  for (const auto& [text, capitals] : cases) EXPECT_EQ(Capitals(text), capitals);
}
