/*
 * Checks that a video's title is taken from the player's JSON, whether it comes percent-encoded
 * inside a form or is assigned to a variable in a page.
 */
#include <gtest/gtest.h>

#include "dialogs/shop/YoutubeThumbnailDownloader.h"

namespace {

TEST(VideoTitleTest, AVideoThatAsksForALoginTellsItsTitleInAForm) {
  const auto title = YoutubeThumbnailDownloader::TitleOfInfo;
  EXPECT_EQ(title("status=ok&player_response=%7B%22videoDetails%22%3A%7B%22title%22%3A"
                  "%22Salt+%26+bones%2C+100%25%22%7D%7D"),
            "Salt & bones, 100%");
  EXPECT_EQ(title("status=fail&reason=gone"), "");
}

TEST(VideoTitleTest, ThePlayersDataMayHaveBlanksAroundIt) {
  // The page's own title tag says more than Salt, which tells the two sources apart.
  const std::string data = R"({"videoDetails":{"title":"Salt"}})";
  for (const std::string& page :
       {"<title>Salt - Videos</title>ytInitialPlayerResponse = " + data + ";",
        "<title>Salt - Videos</title>ytInitialPlayerResponse=" + data + " ;"})
    EXPECT_EQ(YoutubeThumbnailDownloader::TitleOf(page), "Salt") << page;
}

}  // namespace
