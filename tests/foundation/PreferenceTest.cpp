/*
 * Checks under which keys and in which form preferences are stored, using a settings folder of its
 * own. Settings are closed before each change of folder, so that nothing open carries over from
 * one to the other.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "foundation/settings/Preference.h"

namespace {

TEST(Preference, KeysAndKinds) {
  std::string old = engine::Files::DataFolder();
  std::string folder = testing::TempDir() + "preference_test" + std::to_string(getpid());
  std::filesystem::remove_all(folder);
  engine::Settings::Close();
  engine::Files::SetDataFolder(folder);

  EXPECT_EQ(engine::ToInt(Pref::SPRING_FIRST_ENTER), 98);
  // Slot 1 uses the bare name, other slots put their number in front.
  EXPECT_EQ(Preference::Key(Pref::CHAT_BAN, 1), "CHAT_BAN");
  EXPECT_EQ(Preference::Key(Pref::CHAT_BAN, 10), "10CHAT_BAN");

  Preference::SavePreference(Pref::AUTO_BOSS, true);
  EXPECT_EQ(engine::Settings::GetInt("AUTO_BOSS"), 1);
  Preference::SavePreference(Pref::AUTO_BOSS, -1);
  // A stored -1 reads as false, although it isn't zero and the fallback is true.
  EXPECT_FALSE(Preference::LoadPreference(Pref::AUTO_BOSS, true));
  Preference::SavePreference(Pref::BGM_V, 0.5);
  EXPECT_EQ(Preference::LoadPreference(Pref::BGM_V, 0.8), 0.5f);

  const std::vector<int> fallback = {1};
  EXPECT_EQ(Preference::LoadPreference(Pref::CHAT_BAN, fallback, 2), fallback);
  Preference::SavePreference(Pref::CHAT_BAN, std::vector<int>{5, 17}, 2);
  EXPECT_EQ(engine::Settings::GetString("2CHAT_BAN"), R"({"items":[5,17]})");
  Preference::SavePreference(Pref::CHAT_BAN, std::vector<int>{}, 2);
  // A saved empty list is a value of its own and doesn't bring back the fallback. Text that can't
  // be parsed does.
  EXPECT_TRUE(Preference::LoadPreference(Pref::CHAT_BAN, fallback, 2).empty());
  Preference::SavePreference(Pref::CHAT_BAN, "{oops", 2);
  EXPECT_EQ(Preference::LoadPreference(Pref::CHAT_BAN, fallback, 2), fallback);

  Preference::SavePreference(Pref::FRIEND_HISTORY_DATA, "{}");
  // Valid JSON without items reads as an empty list.
  EXPECT_TRUE(Preference::LoadListPreference<std::string>(Pref::FRIEND_HISTORY_DATA).empty());

  engine::Settings::Close();
  engine::Files::SetDataFolder(old);
  std::filesystem::remove_all(folder);
}

}  // namespace
